-- PostgreSQL may run `exists (...)` in a policy as one scan of the whole parent table. A scalar
-- subquery always looks the parent up by its key; without a row it is null, which denies access.

alter policy "readers of the feedback read its replies" on public.user_feedback_replies
  using ((select true from public.user_feedback where id = feedback_id));

alter policy "authors and admins reply" on public.user_feedback_replies
  with check (
    author_id = (select auth.uid())
    and case author_role
      when 'admin' then (select private.is_admin())
      else (select true from public.user_feedback where id = feedback_id and user_id = (select auth.uid()))
    end
  );

alter policy "titles are read with their list" on public.list_items
  using ((select true from public.lists where id = list_id));

alter policy "owners add titles" on public.list_items
  with check ((select true from public.lists where id = list_id and user_id = (select auth.uid())));

alter policy "owners change titles" on public.list_items
  using ((select true from public.lists where id = list_id and user_id = (select auth.uid())));

alter policy "owners remove titles" on public.list_items
  using ((select true from public.lists where id = list_id and user_id = (select auth.uid())));

alter policy "members read who follows public lists" on public.list_follows
  using (
    follower_id = (select auth.uid())
    or (select true from public.lists where id = list_id and is_public)
  );

alter policy "members follow public lists of others" on public.list_follows
  with check (
    follower_id = (select auth.uid())
    and (select true from public.lists where id = list_id and is_public and user_id <> follower_id)
  );

alter policy "members read follows that both sides show" on public.follows
  using (
    follower_id = (select auth.uid())
    or following_id = (select auth.uid())
    or (
      (select true from public.profiles where id = follower_id and show_following)
      and (select true from public.profiles where id = following_id and show_followers)
    )
  );

alter policy "members are read with their group" on public.group_members
  using (user_id = (select auth.uid()) or (select true from public.groups where id = group_id));

alter policy "progress is read with the group" on public.group_item_progress
  using ((select true from public.groups where id = group_id));

alter policy "active members note their progress" on public.group_item_progress
  with check (
    user_id = (select auth.uid())
    and group_id in (select private.my_groups())
    and (
      select true from public.group_items item
      where item.id = group_item_id and item.group_id = group_item_progress.group_id
    )
  );

alter policy "active members change their progress" on public.group_item_progress
  using (user_id = (select auth.uid()) and group_id in (select private.my_groups()))
  with check (
    user_id = (select auth.uid())
    and group_id in (select private.my_groups())
    and (
      select true from public.group_items item
      where item.id = group_item_id and item.group_id = group_item_progress.group_id
    )
  );

alter policy "polls are read with the group" on public.group_polls
  using ((select true from public.groups where id = group_id));

alter policy "options are read with the poll" on public.group_poll_options
  using ((select true from public.group_polls where id = poll_id));

alter policy "votes are read with the poll" on public.group_poll_votes
  using ((select true from public.group_polls where id = poll_id));

alter policy "titles are read with the group" on public.group_items
  using ((select true from public.groups where id = group_id));

alter policy "nights are read with the group" on public.group_watch_nights
  using ((select true from public.groups where id = group_id));

alter policy "answers are read with the night" on public.group_watch_night_rsvps
  using ((select true from public.group_watch_nights where id = watch_night_id));

alter policy "the log is read with the group" on public.group_activity
  using ((select true from public.groups where id = group_id));
