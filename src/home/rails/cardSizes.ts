/** The pictures of Home's cards; a card is as wide as its picture. */
export const WIDE_PICTURE = { width: 200, height: 112 };
export const UP_NEXT_POSTER = { width: 140, height: 200 };
export const RELEASE_POSTER = { width: 108, height: 154 };

export const ACTIVITY_CARD_WIDTH = 158;
