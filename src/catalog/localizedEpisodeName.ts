import { withWesternDigits } from '@/core/values/typedText';

const EPISODE_IN_PERSIAN = 'قسمت';
const PERSIAN_GENERIC = /^قسمت[\s·]*(\d+)$/;
const ENGLISH_GENERIC = /^episode[\s·]*(\d+)$/i;

function parseEpisodeNumber(text: string): number | null {
  const digits = /\d+/.exec(withWesternDigits(text));
  return digits && Number(digits[0]);
}

function isPersianGenericEpisodeLabel(text: string): boolean {
  if (PERSIAN_GENERIC.test(withWesternDigits(text))) return true;
  return text.includes(EPISODE_IN_PERSIAN) && !/[a-z]/i.test(text) && text.length <= 32;
}

/** A stored episode name; one that only says "episode N" is put into the interface language. */
export function localizedEpisodeName(
  name: string | null | undefined,
  { episodeNumber, language = 'en' }: { episodeNumber?: number | null; language?: string } = {},
): string | null {
  const isPersian = language.startsWith('fa');
  const text = name?.trim() ?? '';
  const isForeignGeneric = isPersian
    ? ENGLISH_GENERIC.test(text)
    : isPersianGenericEpisodeLabel(text);
  if (text && !isForeignGeneric) return text;
  const number = parseEpisodeNumber(text) ?? episodeNumber;
  if (number == null) return text || null;
  return `${isPersian ? EPISODE_IN_PERSIAN : 'Episode'} ${number}`;
}
