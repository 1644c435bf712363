/** The data of a backend call, or null if it fails in any way. Nothing is logged. */
export async function dataOrNull(call: PromiseLike<{ data: unknown }>): Promise<unknown> {
  try {
    return (await call).data;
  } catch {
    return null;
  }
}
