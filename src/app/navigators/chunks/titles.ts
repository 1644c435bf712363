// The two title pages, as one script.
export { ShowDetailScreen } from '@/detail/show/ShowDetailScreen';
export { ExploreDetailScreen } from '@/detail/explore/ExploreDetailScreen';
