export const COVER_HEIGHT = 220;
/** How far the photo reaches up into the cover. */
export const COVER_OVERLAP = 36;
