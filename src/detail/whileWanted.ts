/** Starts work for an effect; the work can ask whether its answer still counts. */
export function whileWanted(start: (isWanted: () => boolean) => void): () => void {
  let isWanted = true;
  start(() => isWanted);
  return () => {
    isWanted = false;
  };
}
