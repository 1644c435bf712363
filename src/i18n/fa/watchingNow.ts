import type { StringDictionary } from '@/i18n/textKeys';

export const watchingNow: StringDictionary['watchingNow'] = {
  heading: 'همین حالا در حال تماشا',
  seeAll: 'دیدن همه',
  seeAllTitle: 'در حال تماشا · {{count}}',
  close: 'بستن',
  openUser: 'باز کردن پروفایل \u2068{{name}}\u2069',
  seeEveryone: 'دیدن همهٔ کسانی که در حال تماشا هستند',
  someone: 'یک نفر',
  untitled: 'بدون عنوان',
  finishing: 'رو به پایان',
  minutesLeft: '{{count}} دقیقه مانده',
  hoursLeft: '{{count}} ساعت مانده',
  hoursMinutesLeft: '{{hours}} ساعت و {{minutes}} دقیقه مانده',
  namesPair: '{{first}} و {{second}}',
  namesOverflow: '{{first}} و {{count}} نفر دیگر',
  watchingNow: 'در حال تماشا',
  watchingNowCount: '{{count}} نفر در حال تماشا',
  together: '{{count}} نفر با هم',
  a11yCard_one: '{{who}} در حال تماشای \u2068{{title}}\u2069 است، {{meta}}',
  a11yCard_other: '{{who}} در حال تماشای \u2068{{title}}\u2069 هستند، {{meta}}',
};
