const COUNTRY_SUFFIX = /\((US|UK|CA|AU|FR|DE|JP|KR)\)$/i;
const YEAR_SUFFIX = /\((\d{4})\)$/;

/** Takes a country, then a year off the end of a title such as "The Office (2005) (US)". */
export function splitNameAndYear(title: string) {
  const country = COUNTRY_SUFFIX.exec(title.trim())?.[1]?.toUpperCase() ?? null;
  const rest = title.trim().replace(COUNTRY_SUFFIX, '').trim();
  return {
    name: rest.replace(YEAR_SUFFIX, '').trim(),
    year: YEAR_SUFFIX.exec(rest)?.[1] ?? null,
    country: country === 'UK' ? 'GB' : country,
  };
}

/** A title in lower case, without a year at its end. */
export function normalizeTitle(title: string): string {
  return title.trim().replace(YEAR_SUFFIX, '').trim().toLowerCase();
}

/** A title in lower case, without year and country. */
export function bareTitle(title: string): string {
  return normalizeTitle(splitNameAndYear(title).name);
}

/** A show's name as written: "Doctor Who" and "Doctor Who (2005)" are two shows. */
export function showKey(name: string): string {
  return name.trim().toLowerCase();
}
