/** A `like` pattern that matches just this text: its wildcards and backslashes lose their meaning. */
export const literalPattern = (text: string) => text.replace(/[%_\\]/g, '\\$&');

/** A `like` pattern that matches whatever contains this text. */
export const containsPattern = (text: string) => `%${literalPattern(text)}%`;
