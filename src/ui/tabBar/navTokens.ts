import type { ThemeMode } from '@/ui/theme/theme';

const light = {
  surface: 'rgba(255,255,255,0.82)',
  overlay: 'rgba(250,250,247,0.55)',
  border: 'rgba(20,20,22,0.08)',
  inactive: 'rgba(20,20,22,0.45)',
  accent: '#E0AC00',
  accentBorder: 'rgba(224,172,0,0.45)',
  fadeStart: 'rgba(250,250,247,0)',
  fadeMid: 'rgba(250,250,247,0.55)',
  fadeEnd: 'rgba(250,250,247,0.96)',
  fabBg: 'rgba(255,255,255,0.88)',
  fabOverlay: 'rgba(250,250,247,0.35)',
};

export type NavTokens = typeof light;

const dark: NavTokens = {
  surface: 'rgba(23,23,29,0.55)',
  overlay: 'rgba(9,9,9,0.4)',
  border: 'rgba(255,255,255,0.08)',
  inactive: 'rgba(255,255,255,0.6)',
  accent: '#F6C51C',
  accentBorder: 'rgba(246,197,28,0.5)',
  fadeStart: 'rgba(9,9,9,0)',
  fadeMid: 'rgba(9,9,9,0.5)',
  fadeEnd: 'rgba(9,9,9,0.94)',
  fabBg: 'rgba(23,23,29,0.5)',
  fabOverlay: 'rgba(9,9,9,0.3)',
};

/** The tab bar's own colours: translucent, since content scrolls beneath it. */
export function navTokens(mode: ThemeMode): NavTokens {
  return mode === 'light' ? light : dark;
}
