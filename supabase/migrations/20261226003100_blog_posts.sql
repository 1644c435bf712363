-- Blog posts about titles.

create table public.blog_posts (
  id uuid primary key default gen_random_uuid(),
  slug text not null unique,
  title text not null,
  excerpt text,
  body_md text not null,
  cover_url text,
  locale text not null check (locale in ('fa', 'en')),
  audiences text[] not null check (audiences <@ '{ir,com}'),
  -- keys such as tv:1399
  titles text[] not null,
  -- null: a draft
  published_at timestamptz
);
create index on public.blog_posts using gin (titles);
alter table public.blog_posts enable row level security;
revoke all on public.blog_posts from authenticated;

create function public.blog_for_title(
  p_audience text, p_media_type text, p_tmdb_id integer, p_limit integer default 5, p_offset integer default 0
) returns jsonb
language sql stable security definer set search_path = '' as $$
  select coalesce(jsonb_agg(to_jsonb(post) order by post.published_at desc, post.id), '[]')
  from (
    select id, slug, title, excerpt, body_md, cover_url, published_at, locale
    from public.blog_posts
    where titles @> array[p_media_type || ':' || p_tmdb_id]
      and audiences @> array[p_audience]
      and published_at <= now()
    order by published_at desc, id
    limit greatest(p_limit, 0) offset greatest(p_offset, 0)
  ) post
$$;
