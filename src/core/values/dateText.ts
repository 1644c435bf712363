const formats = new Map<string, Intl.DateTimeFormat>();

/**
 * Formats a date, in the device's language unless a locale is given. Formatters are cached, because
 * Hermes takes milliseconds to create one.
 */
export function dateText(
  date: Date,
  fields: Omit<Intl.DateTimeFormatOptions, 'timeZone'>,
  locale?: string,
): string {
  if (Number.isNaN(date.getTime())) return String(date);
  const key = JSON.stringify([locale, fields]);
  let format = formats.get(key);
  if (!format) {
    format = new Intl.DateTimeFormat(locale, { ...fields, timeZone: 'UTC' });
    formats.set(key, format);
  }
  // The device's time zone can change, but not that of a formatter: it gets the local time as one in UTC.
  const [year, month, day] = [date.getFullYear(), date.getMonth(), date.getDate()];
  return format.format(Date.UTC(year, month, day, date.getHours(), date.getMinutes()));
}
