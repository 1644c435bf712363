const MONTHS = [
  'ژانویه',
  'فوریه',
  'مارس',
  'آوریل',
  'مه',
  'ژوئن',
  'ژوئیه',
  'اوت',
  'سپتامبر',
  'اکتبر',
  'نوامبر',
  'دسامبر',
];

/**
 * The Gregorian month of a date in Persian. For that language, Hermes on Android formats dates only
 * by the Persian calendar, also when asked for another.
 */
export const gregorianMonthInPersian = (date: Date): string => MONTHS[date.getMonth()] ?? '';
