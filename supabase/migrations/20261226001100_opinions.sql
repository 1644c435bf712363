-- What members think of titles: feedback on episodes and whole titles, comments, and reviews with scores.

-- Feedback ----------------------------------------------------------------------------------------

create table public.episode_activity (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null default 'tv' check (media_type in ('tv', 'movie')),
  -- season 0 with episode 0: the whole title
  season_number integer not null default 0,
  episode_number integer not null default 0,
  watched_at timestamptz check (watched_at between '0001-01-01' and '9999-12-31'),
  rating integer check (rating between 1 and 10),
  favorite_character_id integer,
  favorite_character_name text,
  emotions text[],
  comment text,
  contains_spoilers boolean not null default false,
  share_to_feed boolean not null default true,
  -- No foreign key: a comment that was taken down must not be published again by the next edit.
  public_comment_id uuid,
  created_at timestamptz not null default now() check (created_at between '0001-01-01' and '9999-12-31'),
  updated_at timestamptz not null default now() check (updated_at between '0001-01-01' and '9999-12-31'),
  unique (user_id, tmdb_id, media_type, season_number, episode_number),
  constraint episode_activity_limits check (
    private.is_short_list(emotions) and char_length(comment) <= 10000 and char_length(favorite_character_name) <= 2000
  )
);
create index on public.episode_activity (tmdb_id, media_type, season_number, episode_number);
create index on public.episode_activity (updated_at);

alter table public.episode_activity enable row level security;
create policy "members keep their own feedback" on public.episode_activity to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

-- The time of the vote, by this clock; marking as watched does not change it.
create trigger stamp_episode_feedback before update on public.episode_activity
  for each row when (
    (new.rating, new.emotions, new.comment, new.contains_spoilers, new.favorite_character_id,
     new.favorite_character_name, new.updated_at)
    is distinct from
    (old.rating, old.emotions, old.comment, old.contains_spoilers, old.favorite_character_id,
     old.favorite_character_name, old.updated_at)
  ) execute function private.stamp_time('updated_at');

create trigger cap_updated_at before insert or update on public.episode_activity
  for each row when (new.updated_at > now() + interval '1 day') execute function private.stamp_time('updated_at');
create trigger limit_daily_rows after insert on public.episode_activity referencing new table as added
  for each statement execute function private.limit_daily_rows(60000);

-- Comments ----------------------------------------------------------------------------------------

create table public.comments (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  -- both null: the whole title; episode null: a whole season
  season integer,
  episode integer,
  parent_id uuid references public.comments (id) on delete cascade,
  body text not null check (char_length(body) <= 10000),
  created_at timestamptz not null default now() check (created_at between '0001-01-01' and '9999-12-31')
);
create index on public.comments (tmdb_id, media_type, season, episode, created_at desc);
create index on public.comments (tmdb_id, media_type, created_at desc);
create index on public.comments (parent_id, created_at);
create index on public.comments (user_id, created_at desc);
create index on public.comments (created_at);

alter table public.comments enable row level security;
create policy "members read all comments" on public.comments for select to authenticated using (true);
create policy "members write their own comments" on public.comments for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "members change their own comments" on public.comments for update to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
create policy "members delete their own comments" on public.comments for delete to authenticated
  using (user_id = (select auth.uid()));

create trigger cap_created_at before insert or update of created_at on public.comments
  for each row execute function private.cap_created_at();
create trigger limit_daily_rows after insert on public.comments referencing new table as added
  for each statement execute function private.limit_daily_rows(20000);

create table public.comment_likes (
  comment_id uuid not null references public.comments (id) on delete cascade,
  user_id uuid not null references private.profiles (id) on delete cascade,
  primary key (comment_id, user_id)
);
create index on public.comment_likes (user_id);

alter table public.comment_likes enable row level security;
create policy "members read all likes" on public.comment_likes for select to authenticated using (true);
create policy "members like for themselves" on public.comment_likes for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "members take back their own likes" on public.comment_likes for delete to authenticated
  using (user_id = (select auth.uid()));
revoke update on public.comment_likes from authenticated;

-- Reviews -----------------------------------------------------------------------------------------

create table public.reviews (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  title text,
  poster_path text,
  -- empty: a score without a written review
  body text not null default '',
  score integer check (score between 1 and 10),
  share_to_feed boolean,
  created_at timestamptz not null default now() check (created_at between '0001-01-01' and '9999-12-31'),
  -- the time of the last change, which the device sends
  updated_at timestamptz not null default now() check (updated_at between '0001-01-01' and '9999-12-31'),
  unique (user_id, tmdb_id, media_type),
  constraint reviews_size check (
    char_length(body) <= 10000 and char_length(title) <= 2000 and char_length(poster_path) <= 2000
  )
);
create index on public.reviews (tmdb_id, media_type, created_at desc);
create index on public.reviews (tmdb_id, media_type, created_at desc) where body <> '';
create index on public.reviews (tmdb_id, media_type) include (score);
create index on public.reviews (updated_at);

alter table public.reviews enable row level security;
create policy "members read all reviews" on public.reviews for select to authenticated using (true);
create policy "members write their own reviews" on public.reviews for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "members change their own reviews" on public.reviews for update to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
create policy "members delete their own reviews" on public.reviews for delete to authenticated
  using (user_id = (select auth.uid()));

create trigger cap_created_at before insert or update of created_at on public.reviews
  for each row execute function private.cap_created_at();
create trigger cap_updated_at before insert or update on public.reviews
  for each row when (new.updated_at > now() + interval '1 day') execute function private.stamp_time('updated_at');
create trigger limit_daily_rows after insert on public.reviews referencing new table as added
  for each statement execute function private.limit_daily_rows(20000);

-- A film's feedback has copies of the score and the text of its review. They follow what is changed or deleted there.
create function private.sync_film_feedback() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  feedback public.episode_activity;
begin
  -- The app is saving the feedback itself, and the review is the copy.
  if nullif(current_setting('request.headers', true), '')::json ->> 'x-feedback' = '1' then
    return null;
  end if;
  select * into feedback from public.episode_activity
  where (user_id, tmdb_id, media_type, season_number, episode_number)
    = (coalesce(new.user_id, old.user_id), coalesce(new.tmdb_id, old.tmdb_id), 'movie', 0, 0)
  for update;
  if new.score is distinct from old.score then
    feedback.rating := new.score;
  end if;
  if feedback.comment = old.body then
    -- A text too long for feedback is a review alone.
    feedback.comment := case when char_length(new.body) <= 500 then nullif(new.body, '') end;
    if feedback.comment is null then
      delete from public.comments where (id, user_id) = (feedback.public_comment_id, feedback.user_id);
      feedback.public_comment_id := null;
    else
      update public.comments set body = feedback.comment
      where (id, user_id) = (feedback.public_comment_id, feedback.user_id);
    end if;
  end if;
  update public.episode_activity set (rating, comment, public_comment_id)
    = (feedback.rating, feedback.comment, feedback.public_comment_id)
  where id = feedback.id;
  return null;
end $$;

create trigger sync_film_feedback after insert or update of score, body on public.reviews
  for each row when (new.media_type = 'movie') execute function private.sync_film_feedback();
create trigger sync_feedback_of_deleted_review after delete on public.reviews
  for each row when (old.media_type = 'movie') execute function private.sync_film_feedback();

-- Scores ------------------------------------------------------------------------------------------

-- One score per title: its review's, else the rating of the whole title.
create function private.title_scores(p_user_id uuid) returns table (tmdb_id integer, media_type text, score integer)
language sql stable set search_path = '' as $$
  select distinct on (tmdb_id, media_type) tmdb_id, media_type, score
  from (
    select tmdb_id, media_type, score, 1 as priority from public.reviews where user_id = p_user_id
    union all
    select tmdb_id, media_type, rating, 2 from public.episode_activity
    where user_id = p_user_id and season_number = 0 and episode_number = 0
  ) scores
  where score is not null
  order by tmdb_id, media_type, priority
$$;

-- A film's rating is stored with its feedback and copied to its review. It is one vote.
create function private.vote_count(p_user_id uuid) returns bigint
language sql stable set search_path = '' as $$
  select (select count(*) from public.reviews where user_id = p_user_id and score is not null)
    + (
      select count(*) from public.episode_activity
      where user_id = p_user_id and media_type = 'tv' and rating is not null
    )
$$;

-- A film's feedback is stored in both tables, so a member may have two rows for one title.
create view private.shared_ratings as
select user_id, tmdb_id, media_type, season_number, episode_number, rating, updated_at as rated_at
from public.episode_activity where rating is not null and share_to_feed
union all
select user_id, tmdb_id, media_type, 0, 0, score, updated_at
from public.reviews review
where score is not null and share_to_feed is not false and (
  select share_to_feed from public.episode_activity
  where (user_id, tmdb_id, media_type, season_number, episode_number)
    = (review.user_id, review.tmdb_id, review.media_type, 0, 0)
) is not false;
