export const comments = {
  title: 'Comments',
  lede: 'Everything you have written on titles and episodes.',
  empty:
    'No comments yet. Leave a note on a title, or import your TV Time comments from Profile → Import from TV Time.',
  importCta: 'Import from TV Time',
  loadError: 'Could not load your comments.',
};
