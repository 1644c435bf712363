-- The embedded server's auth tables. A hosted project's auth service has its own.

create table auth.sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users (id) on delete cascade,
  created_at timestamptz not null default now()
);
create index on auth.sessions (user_id);

-- Tokens and codes are kept as hashes, so that nobody who reads the table can use them.
create table auth.refresh_tokens (
  hash text primary key,
  session_id uuid not null references auth.sessions (id) on delete cascade,
  used_at timestamptz
);
create index on auth.refresh_tokens (session_id);

create table auth.codes (
  hash text primary key,
  user_id uuid not null references auth.users (id) on delete cascade,
  challenge text not null,
  challenge_method text not null,
  created_at timestamptz not null default now()
);

create table auth.mails (
  id bigint generated always as identity primary key,
  email text not null,
  subject text not null,
  link text not null,
  created_at timestamptz not null default now()
);
