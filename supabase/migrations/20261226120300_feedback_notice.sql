-- Tells the author of a feedback thread that the team has answered.

create function private.notify_feedback_reply() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.notify(
    user_id, 'feedback_reply', 'Vondrel replied to your feedback', left(new.body, 200), 'feedback',
    jsonb_build_object('feedback_id', id)
  )
  from public.user_feedback where id = new.feedback_id;
  return null;
end $$;

create trigger notify_feedback_reply after insert on public.user_feedback_replies
  for each row when (new.author_role = 'admin' and not private.is_import_write())
  execute function private.notify_feedback_reply();
