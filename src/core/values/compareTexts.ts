let collator: Intl.Collator | undefined;
let titleCollator: Intl.Collator | undefined;

/** Sorts texts as the device's language does. Hermes creates a collator in every call of `localeCompare`. */
export function compareTexts(one: string, other: string): number {
  collator ??= new Intl.Collator();
  return collator.compare(one, other);
}

/** Sorts titles as the database does: in the order of the Persian alphabet, whatever the device's language. */
export function compareTitles(one: string, other: string): number {
  titleCollator ??= new Intl.Collator('fa');
  return titleCollator.compare(one, other);
}

/** Sorts ISO dates, the earliest first. */
export function compareDates(one: string, other: string): number {
  return Number(one > other) - Number(one < other);
}
