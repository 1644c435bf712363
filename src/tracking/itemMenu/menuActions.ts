import type { TmdbImage } from '@/catalog/tmdbRecords';
import type { Translate } from '@/i18n/textKeys';
import { showDialog } from '@/platform/dialog';
import type { IconName } from '@/ui/iconName';

/** What the menu reads of a picture. */
export type Artwork = Pick<TmdbImage, 'file_path'>;

export type ArtworkMode = 'poster' | 'backdrop';

/** One row of the item menu. */
export type LibraryMenuAction = {
  key: 'favorite' | 'list' | 'goal' | 'feedback' | ArtworkMode | 'remove';
  icon: IconName;
  label: string;
  enabled: boolean;
  /** Says at the end of a disabled row why. */
  disabledHint?: string;
  destructive?: boolean;
  onPress?: () => void;
};

export type MenuOptions = {
  /** Whether the title is tracked: only then can it join a list or goal. */
  inLibrary?: boolean;
  isFavorite?: boolean;
  onToggleFavorite?: () => void;
  posters?: Artwork[];
  backdrops?: Artwork[];
  loadingArtwork?: boolean;
  /** Adds the row that removes the title. */
  onRemove?: (() => void) | null;
  removeLabel?: string | null;
  /** Adds the list row. */
  onAddToList?: (() => void) | null;
  onAddToGoal?: (() => void) | null;
  /** Adds the feedback row. */
  onFeedback?: (() => void) | null;
};

/** The rows that fit a title, in their order. */
export function libraryMenuActions(
  t: Translate,
  options: MenuOptions,
  pickArtwork: (mode: ArtworkMode) => void,
): LibraryMenuAction[] {
  const { inLibrary = true, isFavorite = false, loadingArtwork = false } = options;
  const trackFirst = t('sheets.libraryMore.trackFirst');
  const artwork = (mode: ArtworkMode, images: Artwork[] | undefined) => ({
    key: mode,
    enabled: !loadingArtwork && Boolean(images?.length),
    disabledHint: loadingArtwork ? t('common.loading') : t('sheets.libraryMore.noArtwork'),
    onPress: () => pickArtwork(mode),
  });

  const actions: LibraryMenuAction[] = [
    {
      key: 'favorite',
      icon: isFavorite ? 'heart' : 'heart-outline',
      label: t(`sheets.libraryMore.${isFavorite ? 'removeFavorite' : 'addFavorite'}`),
      enabled: true,
      onPress: options.onToggleFavorite,
    },
  ];
  if (options.onAddToList) {
    actions.push({
      key: 'list',
      icon: 'list-outline',
      label: t('sheets.libraryMore.addToList'),
      enabled: inLibrary,
      disabledHint: trackFirst,
      onPress: options.onAddToList,
    });
  }
  actions.push({
    key: 'goal',
    icon: 'flag-outline',
    label: t('sheets.libraryMore.addToGoal'),
    enabled: inLibrary,
    disabledHint: trackFirst,
    onPress:
      options.onAddToGoal ??
      (() => showDialog(t('goals.addToGoal.title'), t('sheets.libraryMore.goalToast'))),
  });
  if (options.onFeedback) {
    actions.push({
      key: 'feedback',
      icon: 'chatbubble-ellipses-outline',
      label: t('sheets.libraryMore.feedback'),
      enabled: true,
      onPress: options.onFeedback,
    });
  }
  actions.push(
    {
      ...artwork('poster', options.posters),
      icon: 'image-outline',
      label: t('sheets.libraryMore.changePoster'),
    },
    {
      ...artwork('backdrop', options.backdrops),
      icon: 'images-outline',
      label: t('sheets.libraryMore.changeBackdrop'),
    },
  );
  if (options.onRemove) {
    actions.push({
      key: 'remove',
      icon: 'trash-outline',
      label: options.removeLabel || t('sheets.libraryMore.removeFromLibrary'),
      enabled: true,
      destructive: true,
      onPress: options.onRemove,
    });
  }
  return actions;
}
