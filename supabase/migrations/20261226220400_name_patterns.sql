-- The API compares usernames and names with ilike, which an index on lowercase names does not serve.
create index profiles_name_pattern_idx on private.profiles
using gin (username extensions.gin_trgm_ops, display_name extensions.gin_trgm_ops)
with (fastupdate = off);
