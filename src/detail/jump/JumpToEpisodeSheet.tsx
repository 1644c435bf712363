import { ActivityIndicator, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useAction } from '@/core/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { JumpEpisodeList } from './JumpEpisodeList';
import { airedEpisodes, isSeasonComplete, shownNumber } from './jumpSelection';
import { SeasonTabs } from './SeasonTabs';
import { type JumpSource, useJumpSelection } from './useJumpSelection';

type Props = JumpSource & {
  visible: boolean;
  onClose: () => void;
  /** A write of the screen is in progress. */
  busy?: boolean;
  /** Season as shown, episode in TMDB's numbering; false keeps the sheet open. */
  onConfirm?: (season: number, episode: number) => Promise<boolean | void> | boolean | void;
};

/** Where a member says how far into a series they are. */
export function JumpToEpisodeSheet({
  visible,
  onClose,
  busy = false,
  onConfirm,
  ...source
}: Props) {
  const { t } = useTranslation();
  const jump = useAction(async (season: number, episode: number) => onConfirm?.(season, episode), {
    onSuccess: (result) => result !== false && onClose(),
  });
  const disabled = busy || jump.isBusy;

  return (
    <BottomSheet
      visible={visible}
      label={t('showDetail.jumpSheet.title')}
      onClose={() => !disabled && onClose()}
      share={0.82}
    >
      {/* Drawn only while the sheet is open, so every opening begins with the initial episode. */}
      <JumpChoice {...source} disabled={disabled} onConfirm={jump.run} />
    </BottomSheet>
  );
}

type ChoiceProps = JumpSource & {
  disabled: boolean;
  onConfirm: (season: number, episode: number) => void;
};

function JumpChoice({ disabled, onConfirm, ...source }: ChoiceProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const height = useWindowDimensions().height * 0.52;
  const jump = useJumpSelection({ ...source, isJumping: disabled });
  const { season, seasonNumber, episode } = jump;
  const record = season.episodes?.find((listed) => listed.episode_number === episode);
  const hasAired = airedEpisodes(season).some((aired) => aired.episode_number === episode);
  const canConfirm = !disabled && hasAired;

  return (
    <>
      <SheetHeader icon="list-outline" title={t('showDetail.jumpSheet.title')} />
      <SeasonTabs
        seasons={(source.seasons ?? []).map(({ season_number: number }) => ({
          number,
          isComplete: isSeasonComplete(jump.jumpSeason(number)),
        }))}
        selected={seasonNumber}
        disabled={disabled}
        onSelect={jump.selectSeason}
      />
      {/* Always of the same height: the sheet doesn't jump from season to season. */}
      <View style={[styles.episodes, { height }]}>
        {jump.isLoading ? (
          <ActivityIndicator color={colors.primary} style={styles.centred} />
        ) : season.episodes?.length ? (
          <JumpEpisodeList
            key={seasonNumber}
            season={season}
            selected={episode}
            disabled={disabled}
            height={height}
            onSelect={jump.selectEpisode}
          />
        ) : (
          <View style={styles.centred}>
            <Text style={styles.noData}>{t('showDetail.jumpSheet.noData')}</Text>
            <PressableScale
              accessibilityRole="button"
              disabled={disabled}
              onPress={() => source.onRequestSeasonEpisodes(seasonNumber)}
              style={styles.retry}
            >
              <Text style={styles.retryLabel}>{t('showDetail.jumpSheet.tryAgain')}</Text>
            </PressableScale>
          </View>
        )}
      </View>
      <View style={styles.footer}>
        <PressableScale
          accessibilityRole="button"
          accessibilityState={{ busy: disabled, disabled: !canConfirm }}
          haptic
          disabled={!canConfirm}
          onPress={() => onConfirm(seasonNumber, episode)}
          style={[styles.confirm, !canConfirm && styles.dimmed]}
        >
          {disabled && <ActivityIndicator size="small" color={colors.onPrimary} />}
          <Text style={styles.confirmLabel}>
            {disabled
              ? t('showDetail.jumpSheet.saving')
              : t('showDetail.jumpSheet.continueFrom', {
                  number: record ? shownNumber(record) : episode,
                })}
          </Text>
        </PressableScale>
      </View>
    </>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    episodes: { flexShrink: 1, marginTop: spacing.xs },
    centred: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.md },
    noData: { ...typography.body, color: colors.gray },
    retry: {
      minHeight: 40,
      justifyContent: 'center',
      paddingHorizontal: spacing.lg,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
    retryLabel: { ...typography.body, fontWeight: '700', color: colors.primary },
    footer: { paddingTop: spacing.md, paddingHorizontal: spacing.lg },
    confirm: {
      minHeight: 50,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.sm,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
    },
    dimmed: { opacity: 0.5 },
    confirmLabel: { fontSize: 15, fontWeight: '800', color: colors.onPrimary },
  });
