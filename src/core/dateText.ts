const formats = new Map<string, Intl.DateTimeFormat>();

/**
 * A date in words, in the phone's own language unless one is named. The phone's engine takes
 * milliseconds to make a format, and lists ask for the same few again and again.
 */
export function dateText(date: Date, fields: Intl.DateTimeFormatOptions, locale?: string): string {
  if (Number.isNaN(date.getTime())) return String(date);
  // A format belongs to the time zone in which it was made, and phones travel.
  const key = JSON.stringify([locale, date.getTimezoneOffset(), fields]);
  let format = formats.get(key);
  if (!format) formats.set(key, (format = new Intl.DateTimeFormat(locale, fields)));
  return format.format(date);
}
