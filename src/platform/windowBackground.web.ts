/** Colours the page behind the app; the browser's own controls and dialogs follow its scheme. */
export function setWindowBackground(color: string, dark: boolean): void {
  document.body.style.backgroundColor = color;
  document.documentElement.style.colorScheme = dark ? 'dark' : 'light';
}
