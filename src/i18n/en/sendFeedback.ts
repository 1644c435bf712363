export const sendFeedback = {
  sheetLabel: 'Send Feedback',
  title: 'Send Feedback',
  hint: "Tell us what went wrong or what you'd like to see — we read every note.",
  fieldAria: 'Feedback message',
  success: 'Thanks! We got your feedback.',
  successAlertTitle: 'Thanks',
  successAlertMessage: 'Your feedback is in Profile → Feedback.',
  categories: {
    groupAria: 'Kind of feedback',
    bug: 'Bug',
    suggestion: 'Suggestion',
  },
  placeholders: {
    bug: 'What happened? Steps to reproduce help a lot.',
    suggestion: 'What would make Vondrel better for you?',
  },
  actions: {
    submit: 'Send Feedback',
    sending: 'Sending…',
    done: 'Done',
  },
  errors: {
    emptyNoteTitle: 'Nothing to send',
    emptyNote: 'Write a short note before sending.',
    sendFailedTitle: "Couldn't send",
    sendFailed: "Couldn't send feedback.",
  },
};
