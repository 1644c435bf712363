import Ionicons from '@expo/vector-icons/Ionicons';
import { Image } from 'expo-image';
import { StyleSheet, Text, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { episodeCode } from '@/tracking/episodeKeys';
import { SheetTap } from '@/tracking/feedback/SheetTap';
import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import type { QuickFeedbackItem } from './items';

/** What the prompt asks about, and the way out. */
export function QuickFeedbackHeader({
  item,
  onClose,
}: {
  item: QuickFeedbackItem;
  onClose: () => void;
}) {
  const { t } = useTranslation();
  const { textAlign } = useI18nLayout();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const picture = posterUrl(item.stillPath || item.posterPath, 'w185');
  const code = episodeCode(item.seasonNumber, item.episodeNumber);
  const meta = code && [code, item.episodeName].filter(Boolean).join(' · ');

  return (
    <View style={styles.row}>
      <View style={styles.thumbnail}>
        {picture ? (
          <Image source={picture} style={styles.picture} contentFit="cover" />
        ) : (
          <Ionicons name="film-outline" size={18} color={colors.gray} />
        )}
      </View>
      <View style={styles.texts}>
        <Text style={[styles.title, { textAlign }]} numberOfLines={1}>
          {item.title}
        </Text>
        {meta && (
          <Text style={[styles.meta, { textAlign }]} numberOfLines={1}>
            {meta}
          </Text>
        )}
      </View>
      <SheetTap
        accessibilityRole="button"
        accessibilityLabel={t('quickFeedback.close')}
        hitSlop={8}
        onPress={onClose}
        style={styles.close}
      >
        <Ionicons name="close" size={16} color={colors.ink} />
      </SheetTap>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    thumbnail: {
      width: 36,
      height: 54,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: 6,
      backgroundColor: colors.cardAlt,
    },
    picture: { width: 36, height: 54 },
    texts: { flex: 1, gap: 2 },
    title: { ...typography.section, color: colors.ink },
    meta: { ...typography.caption, color: colors.gray },
    close: {
      width: 28,
      height: 28,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 14,
      backgroundColor: colors.cardAlt,
    },
  });
