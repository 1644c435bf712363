-- Avatars: readable by everyone through their public URL; a member writes only to their own folder.

insert into storage.buckets (id, name, public, allowed_mime_types)
values ('avatars', 'avatars', true, '{image/png,image/jpeg}');

create policy "members read their own avatars" on storage.objects for select to authenticated
  using (bucket_id = 'avatars' and (storage.foldername(name))[1] = (select auth.uid())::text);
create policy "members upload their own avatars" on storage.objects for insert to authenticated
  with check (bucket_id = 'avatars' and (storage.foldername(name))[1] = (select auth.uid())::text);
create policy "members replace their own avatars" on storage.objects for update to authenticated
  using (bucket_id = 'avatars' and (storage.foldername(name))[1] = (select auth.uid())::text);
