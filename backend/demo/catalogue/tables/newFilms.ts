import type { FilmRow } from './rows.ts';

type Row = [name: string, genres: string, extras?: Partial<FilmRow>];
const rows = (list: Row[]): FilmRow[] =>
  list.map(([name, genres, extras]) => ({ name, genres, ...extras }));

/** In cinemas since the last 60 days. */
export const filmsInCinemas = rows([
  ["The Harbourmaster's Alibi", 'crime drama'],
  ['Kites over Carrow Row', 'family adventure'],
  ['Solar Winter', 'scifi thriller'],
  ['The Understudies', 'comedy'],
  ['A House Full of Tuesdays', 'drama comedy'],
  ['Gunpowder Lane', 'history action'],
  ['Two Sheriffs, One Horse', 'western comedy'],
  ['The Last Good Signal', 'thriller scifi'],
  ['Bellwether Hill', 'horror'],
  ['Otto and the Upside-Down River', 'animation family', { nameFa: 'اوتو و رودخانهٔ وارونه' }],
  ['Midsummer Debt', 'romance drama'],
  ['The Paper Boxer', 'drama', { original: '종이 권투 선수', language: 'ko' }],
  ['Chorus of Crows', 'music mystery'],
  ['The Third Summer', 'drama romance'],
]);

/** Out for home viewing since the last 60 days. */
export const digitalFilms = rows([
  ['The Floating Library', 'fantasy family'],
  ['Night Bus to Corrigan', 'thriller', { trending: true }],
  ['Our Lady of the Laundromat', 'comedy drama'],
  ['The Sandpiper Files', 'mystery thriller'],
  ['Cold Brew Conspiracy', 'comedy crime'],
  ['Where the Pylons End', 'drama'],
  ['Moss and Machine', 'animation scifi', { original: '苔と機械', language: 'ja' }],
  ['The Reluctant Duellist', 'history comedy', { trending: true }],
  ['Static on Channel Six', 'horror'],
  ['The Weight of a Feather Boa', 'music drama'],
  ['Half Past Yesterday', 'scifi romance'],
  ['Bad Weather Friends', 'comedy'],
  ['The Cormorant Job', 'action crime', { trending: true }],
  ['Grandfather Glacier', 'documentary'],
  ['A Minor Earthquake', 'drama family'],
  ['The Seamstress of Ovar', 'history drama', { nameFa: 'خیاط اووار' }],
  ['Lemon Tree Getaway', 'comedy romance'],
  ['Pale Horse Diner', 'western horror'],
  ['The Sleepwalkers Union', 'mystery comedy', { trending: true }],
  ['Ultraviolet Sunday', 'thriller romance'],
  ['The Man Who Sold the Tide', 'drama crime'],
  ['Little Bear, Big Stairs', 'animation family'],
  ['The Borrowed Brother', 'drama', { original: 'Le Frère prêté', language: 'fr' }],
  ['Trench Number Nine', 'war'],
  ['Red Kettle Rally', 'family comedy'],
  ['The Echo Collector', 'fantasy mystery', { trending: true }],
  ['Concrete Tulips', 'crime drama'],
  ['Long Way to the Post Office', 'comedy'],
  ['The Blue Tent', 'horror thriller'],
  ['Salt on the Vine', 'romance', { original: 'Sal en la vid', language: 'es' }],
  ['Gravity Is a Rumour', 'scifi comedy'],
  ['The Postcard Forger', 'crime history'],
  ['Three Floors of Fog', 'mystery'],
  ['The Penguin Who Stayed', 'animation documentary'],
]);

/** Opening within 90 days. */
export const comingFilms = rows([
  ['The Comet Tailors', 'fantasy adventure'],
  ['Sunken Carousel', 'mystery horror', { nameFa: 'چرخ‌وفلک غرق‌شده' }],
  ['Tigers of the Third Floor', 'comedy family'],
  ['The Long Way to Io', 'scifi adventure'],
  ['Blackout Waltz', 'thriller romance'],
  ['Finders, Keepers, Weepers', 'comedy crime'],
  ['The Ember Road', 'action adventure'],
  ['Hedgehog in the Fog Machine', 'animation comedy'],
  ['An Inventory of Goodbyes', 'drama'],
  ['The Bronze Hour', 'history war'],
  ['Wolfberry Lane', 'horror'],
  ['The Tenth Violin', 'music drama'],
  ['Outpost Marigold', 'scifi action'],
  ['The Understated Mr Finn', 'comedy romance'],
  ['Dry Season', 'western thriller'],
  ['Cloud Ferry', 'animation fantasy', { original: '雲の渡し船', language: 'ja' }],
  ['The Apricot Verdict', 'crime drama'],
  ['Last Call at the Planetarium', 'romance scifi'],
  ['Room for One More Piano', 'family music'],
]);
