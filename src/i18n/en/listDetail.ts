export const listDetail = {
  "backToLists": "My Lists",
  "backToExplore": "Explore",
  "defaultTitle": "List",
  "officialList": "Official list",
  "notFound": "This list couldn't be loaded.",
  "empty": "This list is empty.",
  "addMovies": "+ Add movies to this list",
  "loadMore": "Load more ({{count}})",
  "liveList": "Live list",
  "titles": "{{count}} titles",
  "meta": {
    "public": "Public",
    "private": "Private",
    "title_one": "title",
    "title_other": "titles",
    "live": "Live",
    "by": "by {{owner}}"
  },
  "import": {
    "from": "Imported from {{source}}",
    "imdb": "Imported from IMDb"
  },
  "stats": {
    "aria": "List stats",
    "movie_one": "Movie",
    "movie_other": "Movies",
    "show_one": "Show",
    "show_other": "Shows",
    "title_one": "Title",
    "title_other": "Titles",
    "avgRating": "Avg. Rating",
    "year": "Year",
    "years": "Years"
  },
  "actions": {
    "edit": "Edit",
    "follow": "Follow",
    "following": "Following",
    "unfollow": "Unfollow",
    "delete": "Delete",
    "deleteList": "Delete List",
    "deleteListTitle": "Delete List",
    "deleteConfirm": "\"{{title}}\" will be permanently deleted. This can't be undone.",
    "save": "Save",
    "saveChanges": "Save Changes",
    "editList": "Edit List",
    "deleting": "Deleting…",
    "saving": "Saving…",
    "open": "Open",
    "remove": "Remove",
    "moreOptions": "More options",
    "shareList": "Share list",
    "share": "Share",
    "sharePrivateTitle": "Private list",
    "sharePrivateBody": "Make this list public to share it with others.",
    "shareHintPublic": "Anyone with the link can view this list.",
    "linkCopied": "Link copied",
    "listFallback": "List",
    "titleFallback": "Title"
  },
  "planToWatch": {
    "add": "Add to Plan to Watch",
    "remove": "Remove from Plan to Watch",
    "plan": "Plan to Watch",
    "removedFrom": "{{title}} removed from Plan to Watch",
    "alreadyInLibrary": "{{title}} is already in your library",
    "added": "✓ {{title}} added to Plan to Watch"
  },
  "mediaBadge": {
    "movie": "MOVIE",
    "show": "SHOW"
  },
  "sort": {
    "sortBy": "Sort by",
    "custom": "Custom",
    "arrangeBy": "Arrange by",
    "arrangeByTitle": "Arrange By"
  },
  "arrange": {
    "default": "Default",
    "name": "Name",
    "releaseDate": "Release Date",
    "az": "A–Z",
    "za": "Z–A",
    "newest": "Newest first",
    "oldest": "Oldest first"
  },
  "view": {
    "grid": "Grid view",
    "list": "List view"
  },
  "errors": {
    "update": "Could not update. Try again.",
    "add": "Could not add. Try again.",
    "delete": "Could not delete this list.",
    "save": "Could not save changes.",
    "follow": "Could not update. Try again."
  }
};
