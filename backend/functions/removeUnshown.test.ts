import { removeUnshown } from '../../supabase/functions/tmdb-proxy/removeUnshown.ts';

const pictures = (count: number) => Array.from({ length: count }, (_, index) => `/${index}.jpg`);

test('answers come without what no screen shows', () => {
  const season = { episodes: [{ name: 'Tide', crew: [{}], guest_stars: [{}] }, { name: 'Ebb' }] };
  removeUnshown(season);
  expect(season).toEqual({ episodes: [{ name: 'Tide' }, { name: 'Ebb' }] });

  const cast = [{ name: 'Lead' }];
  const director = { name: 'Once', job: 'Director' };
  const film = {
    credits: { cast, crew: [{ name: 'Cutter', job: 'Editor' }, director] },
    images: { posters: pictures(200), logos: pictures(1) },
  };
  removeUnshown(film);
  expect(film).toEqual({
    credits: { cast, crew: [director] },
    images: { posters: pictures(30), logos: pictures(1) },
  });

  // All of them are offered as avatars.
  const person = { images: { profiles: pictures(200) } };
  removeUnshown(person);
  expect(person.images.profiles).toHaveLength(200);
});
