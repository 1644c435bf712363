-- A film's rating is stored with its feedback and copied to its review. It is one vote.
create or replace function private.vote_count(p_user_id uuid) returns bigint
language sql stable set search_path = '' as $$
  select (select count(*) from public.reviews where user_id = p_user_id and score is not null)
    + (
      select count(*) from public.episode_activity
      where user_id = p_user_id and media_type = 'tv' and rating is not null
    )
$$;
