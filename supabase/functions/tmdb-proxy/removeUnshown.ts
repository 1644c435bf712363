type Details = {
  episodes?: { crew?: unknown; guest_stars?: unknown }[];
  credits?: { crew?: { job?: string }[] };
  images?: Record<string, unknown[]>;
};

/** The app offers no more of them to choose from. */
const PICTURES_SENT = 30;

/** Removes what no screen shows: nine tenths of a season, and half of a well-known title. */
export function removeUnshown({ episodes = [], credits, images = {} }: Details): void {
  // An episode's page asks for them itself.
  for (const episode of episodes) {
    delete episode.crew;
    delete episode.guest_stars;
  }
  if (!credits) return;
  credits.crew = credits.crew?.filter(({ job }) => job === 'Director');
  for (const pictures of Object.values(images)) pictures.splice(PICTURES_SENT);
}
