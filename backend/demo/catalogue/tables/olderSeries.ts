import type { SeriesRow } from './rows.ts';

type Extras = Partial<SeriesRow>;
const series = (
  name: string,
  genres: string,
  seasons: number[],
  extras: Extras = {},
): SeriesRow => ({ name, genres, seasons, ...extras });

const easy: Extras = { mood: 'calm' };
const funny: Extras = { mood: 'funny' };
const gripping: Extras = { mood: 'gripping' };
const thoughtful: Extras = { mood: 'thoughtful' };
const unusual: Extras = { mood: 'surprise' };
const anime: Extras = { language: 'ja', network: 'tori' };
const korean: Extras = { language: 'ko', network: 'hanbit' };

/** Series that began between 1960 and last year, oldest first. */
export const olderSeries: SeriesRow[] = [
  series('The Brackwater Patrol', 'western action', [13, 13]),
  series('Doctor Lindqvist Regrets', 'comedy drama', [10]),
  series('The Kettering Line', 'drama family', [12, 12, 12]),
  series('Sheriff of Nowhere Much', 'western comedy', [13, 13], funny),
  series('The Parlour at Number Six', 'drama', [8, 8]),
  series('Saturn Calling', 'scifi family', [13]),
  series('The Long Garrison', 'war drama', [10, 10]),
  series('Inspector Plume', 'crime mystery', [8, 8, 8], gripping),
  series('The Sunday Lodgers', 'comedy', [22, 22, 22, 22, 22], easy),
  series('Rooftop Rangers', 'animation family', [20, 20]),
  series('The Drowned Bell', 'mystery', [6]),
  series('Platoon of Cooks', 'war comedy', [12, 12], funny),
  series('Marigold Junction', 'family drama', [14, 14], easy),
  series('The Salvage Brothers', 'action comedy', [16, 16]),
  series('Night Trains', 'documentary', [8], thoughtful),
  series('Hollow Pine County', 'western mystery', [10], unusual),
  series('Little Robot, Big Weather', 'animation comedy', [24], {
    ...anime,
    original: '小さなロボットと大きな空',
  }),
  series('The Arbiters', 'crime drama', [10, 10, 10]),
  series('Seven Kitchens', 'documentary family', [7], easy),
  series('The Moonlit Bureau', 'scifi mystery', [10, 10], { nameFa: 'ادارهٔ مهتاب' }),
  series('Fault Lines of Paradise', 'drama', [20, 20]),
  series('The Last Regiment of Ovar', 'war', [8]),
  series('Swap Shop Royale', 'reality comedy', [10, 10], unusual),
  series('The Glasshouse Murders', 'crime mystery', [8, 8], gripping),
  series('Pocket Dragons', 'animation family', [12, 12]),
  series("The Interpreter's Table", 'drama war', [8], thoughtful),
  series('Overnight Oats', 'comedy', [8, 8, 8], funny),
  series('Gravity Works', 'scifi drama', [10, 10]),
  series('The Secret Life of Bridges', 'documentary', [6], thoughtful),
  series('Dead Letter Squad', 'crime comedy', [10, 10]),
  series('Silver Spur Hotel', 'western drama', [10]),
  series('The Weather Makers', 'scifi action', [8, 8, 8]),
  series('A House with Three Keys', 'drama mystery', [10], {
    ...unusual,
    original: 'Una casa con tres llaves',
    language: 'es',
  }),
  series('The Tea House Detectives', 'animation mystery', [12], {
    ...anime,
    original: '茶屋の探偵たち',
  }),
  series('The Second Tide', 'drama', [8, 8], thoughtful),
  series('Bake Me a Castle', 'reality family', [10, 10], easy),
  series('Coldframe', 'crime drama', [8, 8], gripping),
  series('The Moonlight Post Office', 'drama comedy', [16], {
    ...easy,
    ...korean,
    original: '달빛 우체국',
  }),
  series('Understudy Superheroes', 'action comedy', [8, 8], funny),
  series('The Cellar Parliament', 'war comedy', [6, 6], { nameFa: 'پارلمان زیرزمین' }),
  series('Signal Hill Nine', 'mystery drama', [8], gripping),
  series('Kite Season', 'animation drama', [12], { ...anime, original: '凧の季節' }),
  series('The Vanishing Point Society', 'mystery scifi', [8, 8], gripping),
  series('Half a Lighthouse', 'drama mystery', [8], { ...unusual, status: 'Canceled' }),
  series('Loud Neighbours', 'comedy', [8, 8], funny),
  series('The Long Table', 'documentary', [6], thoughtful),
  series('Operation Thimble', 'action war', [8]),
  series('The Upstairs People', 'comedy', [8], {
    ...funny,
    original: "Les Voisins d'en haut",
    language: 'fr',
  }),
  series('Frostbite Unit', 'crime action', [8, 8], gripping),
  series('The Orchard at Minus Ten', 'drama scifi', [6], thoughtful),
  series('Tall Ships, Small Crews', 'reality documentary', [8], unusual),
  series('The Puppet Ministry', 'animation comedy', [10], { ...unusual, certification: 'TV-MA' }),
  series('Mercy Street Garage', 'drama family', [10]),
  series('Last Stop Wonder', 'family scifi', [8], easy),
  series('The Cobalt Heir', 'drama crime', [8]),
  series('Bread and Lightning', 'drama comedy', [8]),
  series('Ghostwriters Anonymous', 'comedy mystery', [8]),
  series('The Chalk Quarry', 'crime', [6]),
  series('Small Town Orbit', 'scifi comedy', [8]),
  series('The Winter Gardener', 'drama', [16], {
    ...korean,
    original: '겨울 정원사',
    nameFa: 'باغبان زمستان',
  }),
  series('Dragonfly Radio', 'animation drama', [12], { ...anime, original: 'とんぼラジオ' }),
  series('The Paper Alibi', 'crime mystery', [8]),
  series('Monsoon Ward', 'drama', [10]),
  series('Border of Lanterns', 'war drama', [8]),
  series('Rust Prairie', 'western crime', [8]),
  series('The Slow Lane', 'comedy', [8]),
  series('Beacon Row', 'family', [10]),
  series('Twelve Winters in Ovar', 'drama war', [6]),
  series('The Borrowed Planet', 'scifi action', [8]),
  series('Tin Roof Serenade', 'drama', [16], { ...korean, original: '양철 지붕 세레나데' }),
];
