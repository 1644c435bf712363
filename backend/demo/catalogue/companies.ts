/*
 * Defines the fixed networks, studios and streaming services of the demo. They are created once on
 * loading and shared, so titles can be matched to a network or studio by comparing objects.
 */
import type { Company, StreamingService } from './types.ts';

/**
 * The number sets both id and logo path: network 1 is 5000001 with /l-5000001-1.jpg. Studios do
 * the same from 4000000, which keeps the two ranges apart.
 */
const network = (number: number, name: string, country: string): Company => ({
  id: 5_000_000 + number,
  name,
  country,
  logoPath: `/l-${5_000_000 + number}-1.jpg`,
});

const studio = (number: number, name: string, country: string): Company => ({
  id: 4_000_000 + number,
  name,
  country,
  // Paper Crane has no logo, so one card shows the fallback.
  logoPath: number === 3 ? null : `/l-${4_000_000 + number}-1.jpg`,
});

/**
 * The order counts, because the catalogue test holds the first three to a minimum of titles.
 */
export const networks = {
  harbour: network(1, 'Harbour One', 'US'),
  kestrel: network(2, 'Kestrel TV', 'GB'),
  lumen: network(3, 'Lumen North', 'US'),
  tori: network(4, 'Tori TV', 'JP'),
  hanbit: network(5, 'Hanbit TV', 'KR'),
};
export type NetworkKey = keyof typeof networks;

export const studios = {
  lantern: studio(1, 'Lantern Works', 'US'),
  blueDoor: studio(2, 'Blue Door Films', 'GB'),
  paperCrane: studio(3, 'Paper Crane Animation', 'JP'),
  oldMill: studio(4, 'Old Mill Pictures', 'US'),
};

/**
 * Uses the id as given, without an offset. Id 192, YouTube, is the one service without a logo
 * path.
 */
const service = (id: number, name: string, color: string): StreamingService => ({
  id,
  name,
  color,
  logoPath: id === 192 ? null : `/l-${id}-1.jpg`,
});

/** The services that the app names, under TMDB's own ids. */
export const streamingServices = [
  service(8, 'Netflix', '#E50914'),
  service(337, 'Disney+', '#3F6BFF'),
  service(9, 'Prime Video', '#00A8E1'),
  service(350, 'Apple TV+', '#8E95A6'),
  service(1899, 'HBO Max', '#5B73F8'),
  service(15, 'Hulu', '#12B76A'),
  service(531, 'Paramount+', '#2378FF'),
  service(283, 'Crunchyroll', '#F47521'),
  service(11, 'MUBI', '#8E95A6'),
  service(192, 'YouTube', '#FF0000'),
];
