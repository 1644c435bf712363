-- What a new project offers to browse: lists and services that TMDB and AniList fill as they are
-- opened, so all ids of genres and services are TMDB's. Running it again keeps later changes.

insert into public.official_lists
  (id, position, title, description, category, slug, content_provider, provider_config)
select id::uuid, position, title, description, 'genre', slug, 'tmdb', jsonb_build_object(
  'source', 'discover', 'mediaType', media_type,
  'params', jsonb_build_object('with_genres', genre) || case sort_by
    -- Without a minimum, titles with hardly any votes come first.
    when 'rating' then '{"sort_by": "vote_average.desc", "vote_count.gte": "500"}'::jsonb
    else '{"sort_by": "popularity.desc", "vote_count.gte": "100"}'
  end
)
from (values
  ('2e3f78af-031b-4619-a6a9-e0d32c555d61', 1, 'movie', '35', 'rating', null,
    'Comedies That Age Well', 'Still funny, whatever the haircuts.'),
  ('c714f1e4-b0cb-444b-8a0b-49fdeffbf2e3', 2, 'movie', '28', 'popularity', null,
    'Popular Action', 'Seat belts recommended.'),
  ('e70d73a2-7b0e-408c-bc4b-8c7fc4aeec7f', 3, 'movie', '53', 'rating', null,
    'Best Thrillers', 'Lock the door first.'),
  ('6e17e05e-9a21-43b2-844e-592a84f9dde1', 4, 'movie', '878', 'rating', null,
    'Best Science Fiction', 'Other worlds that stay with you.'),
  ('8e1b849d-a695-4e1b-8e31-d639f9cebc7e', 5, 'tv', '80', 'popularity', null,
    'Popular Crime Series', 'One more episode, then the truth.'),
  ('0a39a120-3001-4be1-8392-80fde62640af', 17, 'movie', '99', 'popularity', 'best-documentaries',
    'Best Documentaries', 'True, and better than made up.')
) lists (id, position, media_type, genre, sort_by, slug, title, description)
on conflict do nothing;

insert into public.official_lists
  (id, position, title, description, category, content_provider, provider_config)
select id::uuid, position, title, description, 'streaming', 'tmdb', jsonb_build_object(
  'source', 'discover', 'mediaType', 'movie',
  'params', jsonb_build_object(
    'with_watch_providers', service, 'watch_region', 'US',
    'with_watch_monetization_types', 'flatrate', 'sort_by', 'popularity.desc'
  )
)
from (values
  ('9e71ce2d-95d2-485e-985b-428984871a59', 6, '8',
    'Best on Netflix', 'What is worth opening it for.'),
  ('040c2629-52ae-45ca-882a-5c95657fe03f', 7, '337',
    'Best on Disney+', 'For all ages, most of the time.'),
  ('3c4f9f24-792e-4d46-80d7-0d9baa3dce3c', 8, '9',
    'Best on Prime Video', 'No parcel to wait for.'),
  ('f1b89439-1d86-41f6-b50c-d209601c4614', 9, '1899',
    'Best on HBO Max', 'For evenings without interruptions.')
) lists (id, position, service, title, description)
on conflict do nothing;

insert into public.official_lists
  (id, position, category, slug, title, description, content_provider, provider_config)
values
  ('c5619c35-ef9d-4891-9cff-f595e7c87d74', 10, 'seasonal', 'seasonal-anime',
    'Seasonal Anime', 'New this season.',
    'seasonal_feeds', '{"source": "anime_seasonal"}'),
  ('25fb1783-5ba3-4884-aff0-5b27aff9727e', 11, 'live', null,
    'Trending This Week', 'Films and series that everybody opens.',
    'tmdb', '{"source": "trending", "mediaType": "all", "window": "week"}'),
  ('d38c3a1c-36cb-4811-801a-b6712675240c', 12, 'live', null,
    'In Cinemas Now', 'Worth leaving the house for.',
    'tmdb', '{"source": "list", "mediaType": "movie", "listType": "now_playing"}'),
  ('cd36a1b6-4e8f-4d2c-b616-935d292c1fb7', 13, 'charts', null,
    'Top Rated Movies', 'The films with the highest scores.',
    'tmdb', '{"source": "list", "mediaType": "movie", "listType": "top_rated"}'),
  ('7fb0ca64-dbc6-43c8-8361-da4230e0f721', 14, 'charts', null,
    'Top Rated TV', 'The series with the highest scores.',
    'tmdb', '{"source": "list", "mediaType": "tv", "listType": "top_rated"}'),
  ('3955b051-dc4c-4c62-b6b0-74250deebe9a', 15, 'charts', 'imdb-most-popular-movies',
    'Most Popular Movies', 'What people look up right now.',
    'tmdb', '{"source": "list", "mediaType": "movie", "listType": "popular"}'),
  ('2ff09b37-c252-473e-9504-e8354b8c6a8c', 16, 'charts', 'imdb-most-popular-tv',
    'Most Popular TV', 'What people look up right now.',
    'tmdb', '{"source": "list", "mediaType": "tv", "listType": "popular"}')
on conflict do nothing;

-- Their logos are stored when TMDB first lists them.
insert into public.entities (id, position, kind, tmdb_id, title)
values
  ('de8fa7af-7889-40ef-b248-e9e61855d09e', 1, 'streaming', 8, 'Netflix'),
  ('50887226-241d-4d2f-9eec-668cf6bd208b', 2, 'streaming', 337, 'Disney+'),
  ('cdf6cc52-a463-479a-9510-ed012f9cd154', 3, 'streaming', 9, 'Prime Video'),
  ('ae0c8e94-5b48-40ed-a118-ceaf367a4fbf', 4, 'streaming', 1899, 'HBO Max'),
  ('5ea8ad95-eaa1-4012-af68-0bd74e415894', 5, 'streaming', 350, 'Apple TV+'),
  ('0a9be602-a8d3-4ea5-8aef-cb4cb87497ce', 6, 'streaming', 15, 'Hulu'),
  ('fb395c0b-8dca-4fb6-9a96-6ac2c1a28c1b', 7, 'streaming', 283, 'Crunchyroll'),
  ('2b2b99f7-b23e-4538-a6ad-1bf53478d3ff', 8, 'streaming', 11, 'MUBI')
on conflict do nothing;
