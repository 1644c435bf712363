import type { SeriesRow } from './rows.ts';

/** Running weekly; the n-th one has its next episode n modulo 7 days after tomorrow. */
export const runningSeries: SeriesRow[] = [
  { name: 'The Cinder Club', genres: 'crime drama', seasons: [10] },
  { name: 'Parallel Parking', genres: 'comedy', seasons: [8, 8] },
  { name: 'The Ferrymen', genres: 'mystery action', seasons: [8] },
  { name: 'Oak and Ether', genres: 'scifi', seasons: [10, 10] },
  { name: 'The Understory', genres: 'documentary', seasons: [8] },
  { name: 'Third Shift Angels', genres: 'drama comedy', seasons: [10, 10, 10] },
  { name: 'The Quarantine Choir', genres: 'comedy drama', seasons: [8] },
  { name: 'Borderline Polite', genres: 'comedy war', seasons: [8, 8] },
  { name: 'Eleven Mile Creek', genres: 'western crime', seasons: [10] },
  {
    name: 'House of Weathervanes',
    genres: 'drama',
    seasons: [10, 10],
    nameFa: 'خانهٔ بادنماها',
  },
  { name: 'Cold Harvest Unit', genres: 'crime', seasons: [10] },
  { name: 'Pilot Light', genres: 'drama family', seasons: [10, 10] },
  { name: 'The Midnight Pharmacy', genres: 'scifi comedy', seasons: [8] },
  { name: 'Runaway Bakery', genres: 'reality family', seasons: [10, 10] },
  { name: 'Lower Deck Lawyers', genres: 'comedy crime', seasons: [10] },
  { name: 'The Sixth Continent', genres: 'action scifi', seasons: [8, 8] },
];

/** TMDB's most popular series: on every day, but hardly anybody looks for them or rates them. */
export const dailySeries: SeriesRow[] = [
  { name: 'Up Late with Rosa Quill', genres: 'talk comedy', popularity: 912, votes: 278 },
  { name: 'Harbour Evening News', genres: 'news', popularity: 640, votes: 31 },
  { name: 'Hearts of Marigold Lane', genres: 'soap drama', popularity: 575, votes: 96 },
  { name: 'Nine Sisters-in-Law', genres: 'drama family', popularity: 430, votes: 4 },
].map((row) => ({ ...row, seasons: [40, 40] }));

/** Days from the start on which the premieres lie; the first and the last are outside the lists. */
export const premiereDays = [-31, -30, -26, -21, -17, -12, -8, -4, 0, 1];

/** The series have nine: the tenth is First Light Depot, placed by hand. */
export const seriesPremieres: SeriesRow[] = [
  { name: 'The Tallow Street Irregulars', genres: 'crime comedy', seasons: [8] },
  { name: 'Seventeen Bridges', genres: 'drama mystery', seasons: [8] },
  { name: 'The Glacier Shift', genres: 'scifi drama', seasons: [8] },
  { name: 'Auntie Cartel', genres: 'comedy crime', seasons: [10] },
  { name: 'Fog Line', genres: 'mystery', seasons: [6] },
  { name: 'The Lamplight Academy', genres: 'family scifi', seasons: [10] },
  { name: 'Second Wind', genres: 'drama', seasons: [8] },
  { name: 'The Quartermasters', genres: 'war action', seasons: [8] },
  { name: 'Dinner at the Border', genres: 'documentary', seasons: [6] },
];

const anime = (name: string, original: string, genres: string): SeriesRow => ({
  name,
  original,
  genres: `animation ${genres}`,
  seasons: [12],
  language: 'ja',
  network: 'tori',
});

export const animePremieres: SeriesRow[] = [
  anime('The Umbrella Samurai', '傘侍', 'action'),
  anime('Bento for Two Planets', '二つの星のお弁当', 'comedy scifi'),
  anime('Midnight Snail Express', '真夜中のかたつむり急行', 'mystery'),
  anime('The Paper Fox Inn', '紙狐の宿', 'drama'),
  { ...anime('Seaglass Academy', 'シーグラス学園', 'comedy'), nameFa: 'آکادمی شیشهٔ دریا' },
  anime('Thunder on the Abacus', 'そろばんの雷', 'action comedy'),
  anime('The Last Firefly Keeper', '最後の蛍守', 'scifi drama'),
  anime('Moss Knight Tales', '苔騎士物語', 'action scifi'),
  anime('Rooftop Koto Club', '屋上琴クラブ', 'comedy drama'),
  anime("The Cloud Mender's Cat", '雲直しの猫', 'family'),
];

const drama = (name: string, original: string, genres: string): SeriesRow => ({
  name,
  original,
  genres: `drama ${genres}`.trim(),
  seasons: [16],
  language: 'ko',
  network: 'hanbit',
});

export const koreanPremieres: SeriesRow[] = [
  drama('Borrowed Spring', '빌려온 봄', ''),
  drama('The Ferry Captain Falls in Love', '선장의 사랑', 'comedy'),
  drama('Persimmon Season', '감이 익는 계절', 'family'),
  drama('The Eleventh Verdict', '열한 번째 판결', 'crime'),
  drama('Tea for the Prosecutor', '검사에게 차 한 잔', 'comedy crime'),
  drama('Lighthouse Number Seven', '일곱 번째 등대', 'mystery'),
  drama('The Tailor of Paju', '파주의 재단사', ''),
  drama('Moon Jar', '달항아리', 'scifi'),
  drama('The Noodle Heiress', '국수집 상속녀', 'comedy'),
  drama('First Snow, Last Train', '첫눈과 막차', ''),
];
