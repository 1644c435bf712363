export const taste = {
  moods: {
    calm: {
      label: 'Something easy',
      detail: 'Lighter, shorter, nothing demanding',
    },
    funny: {
      label: 'Make me laugh',
      detail: 'Comedy first',
    },
    gripping: {
      label: 'Grip me',
      detail: 'Thriller, crime, mystery',
    },
    thoughtful: {
      label: 'Make me think',
      detail: 'Drama, history, documentary',
    },
    surprise: {
      label: 'Surprise me',
      detail: 'Deliberately outside your usual lane',
    },
  },
  home: {
    wantsToKnow: 'wants to know you more',
    gateSub: 'Two questions, and it can start picking for you.',
    moodSub: 'Help us personalize your experience.',
    letsGo: 'Let’s go',
    setMood: 'Set my mood',
    tonight: 'Tonight',
    ready: 'Your picks are ready',
    seeThem: 'See them',
    hide: 'Hide the mood check-in. You can turn it back on in Preferences.',
  },
  flow: {
    back: 'Back',
    skip: 'Skip for now',
    gateSub: 'Two questions. They decide everything you are offered after this.',
    nextMood: 'Next: your mood',
    answerThem: 'Answer them',
  },
  mood: {
    title: 'What do you want tonight?',
    sub: 'One tap. Asked once a day, never twice.',
    sameAsYesterday: 'Same as yesterday — {{mood}}',
    finding: 'Finding something…',
  },
  wizard: {
    blockerPick: 'Pick {{count}} more {{noun}}',
    blockersHead: 'Before you can finish',
    seenItAnswer: 'Answer “Seen it?” on {{count}} favourites',
    seenItAnswer_one: 'Answer “Seen it?” on {{count}} favourite',
    selected: '{{count}} selected',
    minimum: '{{count}} minimum',
    optional: 'optional',
    finish: 'Finish',
    saving: 'Saving…',
    seeReport: 'See your taste report',
    searchTitle: 'Search for a title…',
    searchActor: 'Search for an actor…',
    searchDirector: 'Search for a director…',
    findingPeople: 'Finding people…',
    findingDirectors: 'Finding directors…',
    loadMore: 'Load more',
    movies: 'Movies',
    shows: 'TV Shows',
    actors: 'Actors',
    directors: 'Directors',
    seenItLabel:
      'Seen it? Only the ones you have watched become favourites — the rest go to your watchlist.',
    seenIt: 'Seen it',
    notYet: 'Not yet',
    remove: 'Remove {{title}}',
    gridEnd: 'That is everything we have here — try a search.',
    steps: {
      genres: {
        title: 'What do you gravitate to?',
        subtitle: 'Pick the genres you actually finish, not the ones you admire.',
        noun: 'genres',
        noun_one: 'genre',
      },
      providers: {
        title: 'Where do you watch?',
        subtitle: 'So recommendations stay on services you can actually open.',
        noun: 'services',
        noun_one: 'service',
      },
      titles: {
        title: 'Your favourites',
        subtitle: 'The ones you would rewatch tonight. These land in your profile.',
        noun: 'favourites',
        noun_one: 'favourite',
      },
      people: {
        title: 'Who do you follow?',
        subtitle: 'Actors and directors whose name alone gets you to press play.',
        noun: 'people',
        noun_one: 'person',
      },
      dealbreakers: {
        title: 'What should we never suggest?',
        subtitle: 'Knowing what you refuse is worth as much as knowing what you love.',
        noun: 'deal-breakers',
        noun_one: 'deal-breaker',
      },
    },
  },
  done: {
    eyebrow: 'Saved',
    title: 'That part only you could tell us.',
    badge: 'Badge earned — Taste Architect',
    ofDone: 'of {{total}} done',
    left: '{{count}} left',
    allOfIt: 'That is all of it',
    more: 'You can stop here — this is enough to work with. Whenever you want sharper picks, the rest is waiting in Profile → My Taste, with this same counter at the top of it.',
    complete: 'Your part is complete.',
    keepAnswering: 'Keep answering',
  },
  dealbreakerGroups: {
    filter: 'Filtered out right away',
    hint: 'Taken into account once AI picks are on',
  },
  dealbreakers: {
    musicals: {
      label: 'Musicals',
      detail: 'Drops anything TMDB files under Music',
    },
    animation: {
      label: 'Animation',
      detail: 'Drops animated titles, anime included',
    },
    reality: {
      label: 'Reality TV',
      detail: 'Drops reality and competition formats',
    },
    documentary: {
      label: 'Documentaries',
      detail: 'Drops non-fiction',
    },
    unfinished: {
      label: 'Cancelled shows',
      detail: 'Skips shows that end without an ending',
    },
    very_long: {
      label: 'Very long shows',
      detail: 'Skips anything past 100 episodes',
    },
    subtitles: {
      label: 'Subtitles',
      detail: 'Prefers titles originally in your language',
    },
    adult_rated: {
      label: '18+ content',
      detail: 'Skips titles rated for adults only',
    },
    graphic_violence: {
      label: 'Graphic violence',
      detail: 'Needs the AI layer to judge',
    },
    bleak_endings: {
      label: 'Bleak endings',
      detail: 'Needs the AI layer to judge',
    },
    slow_burn: {
      label: 'Slow burns',
      detail: 'Needs the AI layer to judge',
    },
    jump_scares: {
      label: 'Jump scares',
      detail: 'Needs the AI layer to judge',
    },
  },
  components: {
    genres: {
      label: 'Genres',
      detail: 'The shapes you reach for',
    },
    providers: {
      label: 'Streaming services',
      detail: 'So picks stay watchable',
    },
    favorites: {
      label: 'Favourite titles',
      detail: 'The strongest thing you can tell us',
    },
    actors: {
      label: 'Favourite actors',
      detail: 'Faces that get you to press play',
    },
    directors: {
      label: 'Favourite directors',
      detail: 'Names you follow behind the camera',
    },
    ratings: {
      label: 'Ratings',
      detail: 'Rate what you watch',
    },
    dealbreakers: {
      label: 'Deal-breakers',
      detail: 'What to never suggest',
    },
    quiz: {
      label: 'Taste quiz',
      detail: "Short questions from what you've watched",
    },
    volume: {
      label: 'Watch history',
      detail: 'Grows every time you tick something off',
    },
    diversity: {
      label: 'Range',
      detail: 'How wide your genres spread',
    },
    drops: {
      label: "What you don't finish",
      detail: 'Learned from shows you stop',
    },
    binge: {
      label: 'How fast you watch',
      detail: 'Learned from your viewing sessions',
    },
    quality_bar: {
      label: 'Your score bar',
      detail: 'Learned from the ratings of what you watch',
    },
    watch_clock: {
      label: 'When you watch',
      detail: 'Needs your local clock, now collecting',
    },
    filmography: {
      label: 'Director filmographies',
      detail: "How much of their work you've seen",
    },
    rewatch: {
      label: 'Rewatches',
      detail: 'The clearest signal you loved something',
    },
  },
  maturity: {
    title: 'How well we know you',
    youTold: 'You told us',
    weLearned: 'We learned',
    doNext: 'Do this next',
    everything: 'Everything we count',
    soon: 'Soon',
    copy: {
      high: 'Vondrel has a real read on you.',
      mid: 'Getting somewhere — a few answers away.',
      low: 'Barely acquainted. Most of this is still guesswork.',
      none: 'We know nothing about you yet.',
    },
  },
  yourPart: {
    label: 'Your part',
    allIn: 'Everything you can tell us is in. The rest comes from what you watch.',
  },
  identity: {
    title: 'Your taste, named',
    write: 'Write it',
    writeAgain: 'Write it again',
    writing: 'Writing…',
    ready:
      'Enough is known about you now. This is the only part written by AI — everything else on this page is counted.',
    notEnabled:
      'Everything on this page is counted from what you watched. Naming it is the one part written by AI, and that is not switched on for your account yet.',
    leftToday: '{{count}} left today',
  },
  report: {
    sub: 'What Vondrel knows about what you like.',
    subFirst: 'Answer once. Everything you pick lands in your profile.',
    backToProfile: 'Back to profile',
    moviesWatched: 'Movies watched',
    episodesWatched: 'Episodes watched',
    favourites: 'Favourites',
    people: 'People',
    genres: 'Genres',
    noGenres: 'No genres yet.',
    whereYouWatch: 'Where you watch',
    noProviders: 'No streaming services picked — recommendations will not filter by availability.',
    noDealbreakers:
      'Nothing ruled out yet. Knowing what you refuse is worth as much as knowing what you love.',
    noFavourites: 'Nothing marked as a favourite yet.',
    noPeople: 'No people picked yet.',
    diversity: 'Range',
    whatYouSaid: 'What you said',
    whatYouWatch: 'What you watch',
    filteredOut: 'Filtered out',
    waitingOnAi: 'Waiting on AI',
    openFavorites: 'Open favourites',
    openFollowing: 'Open following',
    redo: 'Redo my taste',
    directorsYouWatch: 'Directors you watch',
    actorsYouWatch: 'Actors you watch',
    noActors: 'No actors picked yet.',
    noDirectors: 'No directors picked yet.',
    neverSuggest: 'Never suggest',
    diversityCopy: {
      great: 'You watch a bit of everything.',
      solid: 'A solid spread of genres.',
      starting: 'Your range is starting to show.',
      none: 'Nothing watched yet.',
    },
  },
  binge: {
    title: 'How fast you watch',
    devoured: 'Devoured',
  },
  quality: {
    title: 'Your score bar',
    typicalImdb: 'Typical IMDb score',
    typicalRotten: 'Typical Rotten Tomatoes score',
    whereDrops: 'Where you stop watching',
    copy: {
      high: 'You keep to well-rated titles.',
      loose: 'Scores hardly sway you.',
      leaning: 'You lean towards well-rated titles.',
      range: 'You watch across the whole range.',
    },
  },
  drop: {
    title: "What you don't finish",
    byLength: 'By length',
    gathering: 'Still gathering.',
    nothingStandsOut: 'Nothing stands out yet.',
    buckets: {
      mini: 'a short run',
      standard: 'a standard run',
      long: 'a long run',
    },
    insight: {
      length:
        'You stop {{worstAbandoned}} of {{worstStarted}} shows with {{worstBucket}}, but only {{bestAbandoned}} of {{bestStarted}} with {{bestBucket}}.',
      genre:
        '{{worstName}}: you leave {{worstAbandoned}} of {{worstStarted}} unfinished. {{bestName}}: only {{bestAbandoned}} of {{bestStarted}}.',
    },
  },
  picks: {
    emptyTitle: 'Nothing to offer yet',
    emptyAllSeen:
      "Everything that fits tonight's answer is already on your list. Try another mood.",
    emptyUnreachable: 'Could not load your picks. Try again.',
    anotherMood: 'Pick another mood',
    changeMood: 'Change mood',
    teachIt: 'Teach it your taste',
    asking: 'Asking the model for its half…',
    modelPick: 'MODEL PICK',
    series: 'Series',
    film: 'Film',
    foot: 'The crowd picks come from what other Vondrel members watch — {{count}} titles that are not already on your list. Model picks come from outside that, and every one is checked against TMDB before it is shown.',
    share: {
      none: 'All from what members here watch. At {{threshold}} we know enough for the model to add its own.',
      quarter: "A quarter of these are the model's own picks. At {{threshold}} it takes half.",
      half: "Half of these are the model's own picks, chosen from outside what members here track.",
    },
    mode: {
      signalsTitle: 'Picked from your taste',
      signalsTitleMood: '{{mood}}, in your lane',
      signalsSub:
        "Ranked against your genres, your score bar and who you follow, steered by tonight's answer.",
      crowdTitle: 'What people here finish',
      crowdTitleMood: '{{mood}}, from the crowd',
      crowdSub:
        "We don't know your taste yet, so this is what Vondrel members actually watch through. Answer a few questions and this list changes.",
    },
    reason: {
      person: '{{name}} is in it',
      genres: 'Matches {{count}} genres you picked',
      genres_one: 'Matches a genre you picked',
      score: '{{score}} from {{count}} members here',
      finished: '{{completions}} of {{starters}} finished it',
      trackers: '{{count}} members track it',
    },
  },
  refusal: {
    disabled: 'AI features are switched off right now.',
    no_access: 'Not available for this account.',
    feature_limit: 'You have used your daily AI request for this feature. Try again tomorrow.',
    user_limit: "You have used today's AI requests. Try again tomorrow.",
    global_budget: 'AI has reached its limit for today. Try again tomorrow.',
    gate_unconfigured: 'AI is not set up on this device.',
    gate_unconfigured_remote: 'AI is not set up on the server.',
    gate_secret_mismatch: "The AI service refused the server's key.",
    gate_unreachable: 'Could not reach the AI service.',
    unknown: 'AI is not available right now.',
  },
  starter: {
    eyebrow: 'How Vondrel gets to know you',
    title: 'Use the app, and this page fills itself in.',
    copy: 'Following films and shows, ticking off what you have watched and rating them is what this is built from. Nothing here is written by hand.',
    foot: 'What you don’t finish, how fast you watch, your score bar and the faces you keep coming back to all open up here on their own as you go.',
    watch: {
      label: 'Tick off what you have watched',
      detail: 'Every title you mark teaches it what you actually finish',
    },
    rate: {
      label: 'Rate what you watch',
      detail: 'This is what tells it where your bar sits',
    },
    favourites: {
      label: 'Pick your favourites',
      detail: 'The strongest single thing you can tell it',
    },
    people: {
      label: 'Follow actors and directors',
      detail: 'Names worth pressing play for',
    },
  },
};
