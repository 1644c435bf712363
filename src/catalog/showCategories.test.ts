import { type ClassifiableShow, classifyShow } from './showCategories';

test.each<[string, ClassifiableShow]>([
  ['anime', { original_language: 'ja', genre_ids: [16] }],
  ['anime', { original_language: 'en', genre_ids: ['16'], origin_country: ['jp'] }],
  ['anime', { original_language: 'ja', genres: 'Animation, Comedy' }],
  ['kdrama', { original_language: 'ja', genres: 'Animated, Comedy' }],
  ['kdrama', { original_language: 'KO', genres: [{ id: 18 }] }],
  ['kdrama', { original_language: 'en', origin_country: ['HK'] }],
  ['tv', { original_language: 'th', genre_ids: [16], origin_country: ['TH'] }],
  ['tv', { original_language: 'en', genre_ids: [16], origin_country: ['US'] }],
  ['tv', {}],
])('%s: %j', (category, show) => {
  expect(classifyShow(show)).toBe(category);
});
