-- What members send for admins to read: replies keep their order, and reports have a size.

create trigger cap_created_at before insert on public.user_feedback_replies
  for each row execute function private.cap_created_at();

alter table public.performance_diagnostics add constraint performance_diagnostics_size check (
  char_length(concat(
    device_model, android_version, app_version, startup_metrics, navigation_metrics, scroll_metrics, detail_metrics,
    search_metrics, memory_metrics, cpu_metrics, stability_metrics, score, report
  )) <= 2000000
) not valid;
