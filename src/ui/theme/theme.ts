import { isIranBuild } from '@/i18n/locales';

export type ThemeMode = 'dark' | 'light';

export type ThemePalette = {
  /** Screen background. */
  bg: string;
  /** Cards and sheets. */
  card: string;
  /** Secondary surface, placeholder blocks. */
  cardAlt: string;
  /** Borders, dividers, ring tracks. */
  border: string;
  /** Main text. */
  ink: string;
  /** Secondary text and icons. */
  gray: string;
  primary: string;
  /** Text and icons on `primary`. */
  onPrimary: string;
  success: string;
  warning: string;
  danger: string;
  accent: string;
  yellow: string;
};

/** A name from the palette, or any colour value. */
export type Color = keyof ThemePalette | (string & {});

export function resolveColor(colors: ThemePalette, color: Color): string {
  return colors[color as keyof ThemePalette] ?? color;
}

/** A six-digit hex colour at an opacity between 0 and 1. Crashes on a phone when called from a worklet. */
export function withAlpha(color: string, opacity: number): string {
  const alpha = Math.round(opacity * 255);
  return color + alpha.toString(16).padStart(2, '0');
}

export const darkColors: ThemePalette = {
  bg: '#0A0A0C',
  card: '#15151B',
  cardAlt: '#1D1D25',
  border: '#26262F',
  ink: '#FFFFFF',
  gray: '#8E8E99',
  primary: '#F7C81D',
  onPrimary: '#131316',
  success: '#3DCB82',
  warning: '#FF8A3D',
  danger: '#E5484D',
  accent: '#7C6CF0',
  yellow: '#F7C81D',
};

export const lightColors: ThemePalette = {
  bg: '#FAFAF7',
  card: '#FFFFFF',
  cardAlt: '#F3F3EF',
  border: '#E9E9E3',
  ink: '#141416',
  gray: '#84848C',
  primary: '#E0AC00',
  onPrimary: '#141416',
  success: '#1F9E60',
  warning: '#E06A1F',
  danger: '#B23A46',
  accent: '#5B4B8A',
  yellow: '#E0AC00',
};

export const spacing = { xs: 4, sm: 8, md: 12, lg: 16, xl: 24 } as const;

export const radius = { sm: 10, md: 14, lg: 18, pill: 999 } as const;

/** Empty where the platform's own default font serves better, as it does for Persian. */
const fontFamily = isIranBuild() ? '' : 'sans-serif';

const family = fontFamily ? { fontFamily } : {};

export const typography = {
  title: { fontSize: 22, fontWeight: '800', ...family },
  section: { fontSize: 16, fontWeight: '800', ...family },
  body: { fontSize: 13.5, fontWeight: '500', ...family },
  caption: { fontSize: 11.5, fontWeight: '600', ...family },
} as const;
