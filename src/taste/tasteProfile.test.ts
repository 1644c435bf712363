/*
 * Follows one raw profile through normalizing and into two views.
 */
import { buildTasteView, normalizeTasteProfile } from './tasteProfile';

// 'Noir' has no colour of its own and stands at position 2, hence the third fallback colour; its
// share is 4 of 10. 'Action' and 'Crime' tie at 3 and go by name.
test('the genre view ranks by scope, and an unknown genre keeps the colour of its position', () => {
  const profile = normalizeTasteProfile({
    diversity_score: 150,
    genres: [
      { name: ' Crime ', all: 3, tv: 3 },
      { name: 'Action', all: 3, movie: 3 },
      { name: 'Noir', all: 4, movie: 4 },
      { name: 'War' },
      null,
    ],
  });
  expect(profile).toMatchObject({ diversityScore: 99, uniqueGenres: 3 });
  expect(buildTasteView(profile, 'all', { chipN: 2 })).toMatchObject({
    top: [{ name: 'Noir', pct: 40, color: '#3DCB82' }, { name: 'Action' }, { name: 'Crime' }],
    moreCount: 1,
  });
  expect(buildTasteView(profile, 'tv').top).toMatchObject([{ name: 'Crime', pct: 100 }]);
});
