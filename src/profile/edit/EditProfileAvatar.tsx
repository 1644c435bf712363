import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { CameraBadge, ProfilePhoto } from '@/profile/ProfilePhoto';
import { OptionRow } from '@/ui/controls/OptionRow';
import { PressableScale } from '@/ui/controls/PressableScale';
import { SCALE } from '@/ui/motion/motion';
import { IconTile } from '@/ui/pictures/IconTile';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { closeSheetThen } from '@/ui/sheet/closeSheetThen';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = {
  uri?: string | null;
  letter: string;
  uploading?: boolean;
  onPickLibrary?: () => void;
  onPickCatalog?: () => void;
  onRemove?: () => void;
};

/** The photo at the top of the edit form, and the sheet of ways to change it. */
export function EditProfileAvatar({ uri, letter, uploading = false, ...actions }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);

  return (
    <View style={styles.block}>
      <PressableScale
        accessibilityRole="button"
        accessibilityState={{ busy: uploading, disabled: uploading }}
        scaleTo={SCALE.pressIcon}
        disabled={uploading}
        onPress={() => setIsOpen(true)}
        style={styles.ring}
      >
        <ProfilePhoto uri={uri} letter={letter} size={106} label={t('profile.editPhoto')} />
        <CameraBadge size={34} busy={uploading} />
      </PressableScale>
      <Text variant="caption" color="gray">
        {t('editProfile.tapToChangePhoto')}
      </Text>

      <BottomSheet visible={isOpen} label={t('editProfile.photo.title')} onClose={close}>
        <SheetHeader title={t('editProfile.photo.title')} onClose={close} />
        <View style={styles.rows}>
          <OptionRow
            leading={<IconTile round size={36} icon="images-outline" />}
            label={t('editProfile.photo.chooseLibrary')}
            chevron
            onPress={() => closeSheetThen(close, actions.onPickLibrary)}
          />
          <OptionRow
            leading={<IconTile round size={36} icon="film-outline" />}
            label={t('editProfile.photo.fromCatalog')}
            caption={t('editProfile.photo.fromCatalogSub')}
            chevron
            onPress={() => closeSheetThen(close, actions.onPickCatalog)}
          />
          {!!uri && (
            <OptionRow
              leading={<IconTile round size={36} icon="trash-outline" tint="danger" />}
              label={t('editProfile.photo.remove')}
              color="danger"
              chevron
              onPress={() => closeSheetThen(close, actions.onRemove)}
            />
          )}
        </View>
      </BottomSheet>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    block: { alignItems: 'center', gap: spacing.md },
    ring: {
      width: 112,
      height: 112,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 2.5,
      borderColor: colors.primary,
      borderRadius: 56,
      backgroundColor: colors.cardAlt,
    },
    rows: { gap: spacing.xs, paddingHorizontal: spacing.sm },
  });
