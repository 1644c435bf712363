export const quickFeedback = {
  sheetLabel: 'Quick Feedback',
  close: 'Close',
  thoughtPlaceholder: 'What did you think?',
  shareToFeed: 'Share to Feed',
  dontShowAgain: "Don't show again",
  sections: {
    rating: 'Your rating',
    emotions: 'How did it feel?',
    thoughts: 'Your thoughts',
  },
  rating: {
    starAria: 'Rate {{n}} out of 10',
  },
  emotions: {
    loved_it: 'Loved it',
    intense: 'Intense',
    emotional: 'Emotional',
    funny: 'Funny',
    unexpected: 'Unexpected',
    shocking: 'Shocking',
    brilliant: 'Brilliant',
  },
  actions: {
    skip: 'Skip',
    save: 'Save',
    saving: 'Saving…',
  },
};
