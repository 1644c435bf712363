export const exploreDetail = {
  loadError: "Couldn't load this title.",
  goBack: 'Go Back',
  untitled: 'Untitled',
  alerts: {
    alreadyAddedTitle: 'Already added',
    alreadyAddedBody: 'This title is already in your library.',
    onHoldTitle: 'Put on hold?',
    onHoldBody: '"{{title}}" will move to Paused. Your progress is kept — you can resume anytime.',
    onHoldConfirm: 'On Hold',
    stopWatchingTitle: 'Stop watching?',
    stopWatchingBody:
      '"{{title}}" will move to Dropped. Your progress is kept — you can resume anytime.',
    stopWatchingConfirm: 'Stop Watching',
  },
};
