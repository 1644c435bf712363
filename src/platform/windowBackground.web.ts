/**
 * Colours the app's column, the page around it and the browser's bars; native controls and dialogs follow
 * the scheme.
 */
export function setWindowBackground(color: string, dark: boolean): void {
  document.body.style.backgroundColor = color;
  document.documentElement.style.backgroundColor = dark ? '#050506' : '#e4e4de';
  document.querySelector('meta[name=theme-color]')?.setAttribute('content', color);
  document.documentElement.style.colorScheme = dark ? 'dark' : 'light';
}
