/** Sorts texts as the device's language does. Hermes creates a collator in every call of `localeCompare`. */
export const { compare: compareTexts } = new Intl.Collator();
