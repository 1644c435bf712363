export const installPrompt = {
  title: 'Install Vondrel',
  iosBody: 'Tap Share, then Add to Home Screen.',
  androidBody: 'Add Vondrel to your home screen for a faster start.',
  install: 'Install',
  opening: 'Opening…',
  dismiss: 'Not now',
  aria: 'Install the app',
};
