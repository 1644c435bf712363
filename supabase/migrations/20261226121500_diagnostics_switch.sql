-- Admins switch a member's performance diagnostics on and off.

create function public.admin_set_performance_diagnostics_by_email(p_email text, p_enabled boolean)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  member_name text;
begin
  if not private.is_admin() then
    raise exception 'Admin access required.' using errcode = 'insufficient_privilege';
  end if;
  update private.profiles set performance_diagnostics_enabled = coalesce(p_enabled, false)
  where id in (select id from auth.users where lower(email) = lower(trim(p_email)))
  returning username into member_name;
  if not found then
    raise exception 'No member has that email address.';
  end if;
  return jsonb_build_object('username', member_name);
end $$;
