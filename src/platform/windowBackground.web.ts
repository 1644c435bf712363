/** Colours the app's column and the page around it; native controls and dialogs follow the scheme. */
export function setWindowBackground(color: string, dark: boolean): void {
  document.body.style.backgroundColor = color;
  document.documentElement.style.backgroundColor = dark ? '#050506' : '#e4e4de';
  document.documentElement.style.colorScheme = dark ? 'dark' : 'light';
}
