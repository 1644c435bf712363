import type { ThemePalette } from './theme';
import { useTheme } from './ThemeProvider';

type StyleFactory<Styles> = (colors: ThemePalette) => Styles;

const sheets = new WeakMap<StyleFactory<unknown>, Map<ThemePalette, unknown>>();

/** The styles of a screen in the current colours; built once per palette and shared. */
export function useStyles<Styles>(getStyles: StyleFactory<Styles>): Styles {
  const { colors } = useTheme();
  return sheetOf(getStyles, colors);
}

function sheetOf<Styles>(getStyles: StyleFactory<Styles>, colors: ThemePalette): Styles {
  let byPalette = sheets.get(getStyles);
  if (!byPalette) sheets.set(getStyles, (byPalette = new Map()));
  if (!byPalette.has(colors)) byPalette.set(colors, getStyles(colors));
  return byPalette.get(colors) as Styles;
}
