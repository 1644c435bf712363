export const askAi = {
  chip: 'Ask AI',
  title: 'Ask AI about {{title}}',
  disclaimer: 'AI can make mistakes.',
  spoilerNote: 'Answers only cover what you have already watched.',
  askSomethingElse: 'Ask something else',
  helpful: 'This was helpful',
  notHelpful: 'This was not helpful',
  error: 'Could not answer that right now.',
  chipAria: 'Ask AI about {{title}}',
  disclaimerModelKnowledge:
    "Mostly the model's own memory of this title, anchored to its official synopsis. AI can make mistakes.",
  questions: {
    previous_episode: 'What happened in the last episode?',
    this_episode: 'What happened in the episode I just watched?',
    season_so_far: 'Recap the season so far',
    series_premise: 'What is this show about?',
    moment: 'What just happened here?! I did not follow!',
    film_moment: 'What just happened here?! I did not follow!',
    film_premise: 'What is this film about?',
  },
  errors: {
    unknown_question: 'Unknown question.',
    not_authenticated: 'Not authenticated.',
    no_access: 'Not available for this account.',
    not_found: 'Title not found.',
    question_not_applicable: 'That question does not apply to where you are in this title.',
    not_enough_source:
      'We do not have enough written about this to describe it without making things up.',
    ai_disabled: 'AI features are switched off right now.',
    provider_unavailable: 'The model is not reachable from this deployment yet.',
    refused:
      "You have used today's recaps for new episodes. Recaps other people have already asked for stay free.",
    bad_reply: 'The model replied in a shape we could not use. Try again.',
    failed: 'Could not write a recap right now.',
  },
  minute: {
    label: 'Minutes in',
    hint: 'Our estimate — change it if you are somewhere else.',
  },
};
