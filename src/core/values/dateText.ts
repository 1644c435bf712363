const formats = new Map<string, Intl.DateTimeFormat>();

/**
 * Formats a date, in the device's language unless a locale is given. Formatters are cached, because
 * Hermes takes milliseconds to create one.
 */
export function dateText(date: Date, fields: Intl.DateTimeFormatOptions, locale?: string): string {
  if (Number.isNaN(date.getTime())) return String(date);
  // A formatter is bound to the time zone in which it was created, which can change.
  const key = JSON.stringify([locale, date.getTimezoneOffset(), fields]);
  let format = formats.get(key);
  if (!format) formats.set(key, (format = new Intl.DateTimeFormat(locale, fields)));
  return format.format(date);
}
