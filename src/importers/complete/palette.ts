export const GOLD = '#F5C84C';
export const CANVAS = '#0B0B0B';
export const IMPORT_COMPLETE_RADIUS = { card: 26, row: 18, button: 22, pill: 999 } as const;
