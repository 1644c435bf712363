import { activity } from './activity';
import { appUpdate } from './appUpdate';
import { askAi } from './askAi';
import { backdropPicker } from './backdropPicker';
import { badges } from './badges';
import { blog } from './blog';
import { collections } from './collections';
import { comingSoonPage } from './comingSoonPage';
import { comments } from './comments';
import { common } from './common';
import { discover } from './discover';
import { downloadPage } from './downloadPage';
import { editProfile } from './editProfile';
import { entities } from './entities';
import { entityDetail } from './entityDetail';
import { episodeDetail } from './episodeDetail';
import { episodeFeedback } from './episodeFeedback';
import { episodeRatings } from './episodeRatings';
import { explore } from './explore';
import { exploreDetail } from './exploreDetail';
import { exportPage } from './export';
import { favorites } from './favorites';
import { feed } from './feed';
import { feedback } from './feedback';
import { following } from './following';
import { goals } from './goals';
import { home } from './home';
import { importTexts } from './import';
import { installPrompt } from './installPrompt';
import { landing } from './landing';
import { listDetail } from './listDetail';
import { lists } from './lists';
import { login } from './login';
import { moviesLibrary } from './moviesLibrary';
import { nav } from './nav';
import { notifications } from './notifications';
import { nowAvailable } from './nowAvailable';
import { officialHub } from './officialHub';
import { onboarding } from './onboarding';
import { performanceDiagnostics } from './performanceDiagnostics';
import { personDetail } from './personDetail';
import { playback } from './playback';
import { playlists } from './playlists';
import { preferences } from './preferences';
import { profile } from './profile';
import { publicLists } from './publicLists';
import { publicProfile } from './publicProfile';
import { quickFeedback } from './quickFeedback';
import { recap } from './recap';
import { resetPassword } from './resetPassword';
import { sendFeedback } from './sendFeedback';
import { settings } from './settings';
import { sheets } from './sheets';
import { showDetail } from './showDetail';
import { showsList } from './showsList';
import { signup } from './signup';
import { site } from './site';
import { stats } from './stats';
import { taste } from './taste';
import { titleNews } from './titleNews';
import { together } from './together';
import { trailers } from './trailers';
import { upcomingPage } from './upcomingPage';
import { userFollow } from './userFollow';
import { votes } from './votes';
import { watchingNow } from './watchingNow';
import { watchlist } from './watchlist';
import { xp } from './xp';

/**
 * Every English text, in the order of the tables. The app itself shows none of `blog`, `landing`,
 * `downloadPage`, `resetPassword`, `installPrompt`, `showsList` and `site`: those are the website's.
 */
export const english = {
  login,
  signup,
  settings,
  nav,
  site,
  landing,
  downloadPage,
  installPrompt,
  watchlist,
  common,
  episodeFeedback,
  quickFeedback,
  lists,
  showDetail,
  goals,
  sheets,
  export: exportPage,
  exploreDetail,
  moviesLibrary,
  showsList,
  appUpdate,
  blog,
  playback,
  resetPassword,
  titleNews,
  profile,
  editProfile,
  backdropPicker,
  preferences,
  notifications,
  comingSoonPage,
  feedback,
  xp,
  badges,
  recap,
  home,
  activity,
  stats,
  following,
  favorites,
  comments,
  votes,
  taste,
  askAi,
  onboarding,
  listDetail,
  officialHub,
  publicLists,
  entityDetail,
  trailers,
  playlists,
  sendFeedback,
  explore,
  personDetail,
  collections,
  entities,
  nowAvailable,
  upcomingPage,
  together,
  import: importTexts,
  episodeDetail,
  episodeRatings,
  performanceDiagnostics,
  feed,
  discover,
  publicProfile,
  userFollow,
  watchingNow,
};
