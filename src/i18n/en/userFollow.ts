export const userFollow = {
  followers: 'Followers',
  following: 'Following',
  follow: 'Follow',
  backToProfile: 'Back to profile',
  meta: {
    followersTitle: 'Followers · @{{username}}',
    followingTitle: 'Following · @{{username}}',
  },
  count: {
    followers_one: '{{count}} follower',
    followers_other: '{{count}} followers',
    following: '{{count}} following',
  },
  empty: {
    hidesFollowers: '{{name}} hides their followers.',
    hidesFollowing: '{{name}} hides who they follow.',
    noFollowers: "{{name}} doesn't have any followers yet.",
    notFollowingAnyone: "{{name}} isn't following anyone yet.",
  },
  errors: {
    loadFailed: "Couldn't load",
    refreshFailed: "Couldn't refresh",
    updateFollow: "Couldn't update follow",
    tryAgain: 'Please try again.',
  },
};
