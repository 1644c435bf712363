import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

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
      {/* Mounted only while the sheet is open, so every opening starts with the initial episode. */}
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
      {/* A fixed height keeps the sheet from jumping between seasons. */}
      <View style={[styles.episodes, { height }]}>
        {jump.isLoading ? (
          <Spinner fill />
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
            <Text color="gray">{t('showDetail.jumpSheet.noData')}</Text>
            <Button
              variant="outline"
              pill
              color="primary"
              label={t('showDetail.jumpSheet.tryAgain')}
              disabled={disabled}
              onPress={() => source.onRequestSeasonEpisodes(seasonNumber)}
              style={styles.retry}
            />
          </View>
        )}
      </View>
      <View style={styles.footer}>
        <Button
          pill
          haptic
          label={
            disabled
              ? t('showDetail.jumpSheet.saving')
              : t('showDetail.jumpSheet.continueFrom', {
                  number: record ? shownNumber(record) : episode,
                })
          }
          icon={disabled && <Spinner color="onPrimary" />}
          disabled={!canConfirm}
          onPress={() => onConfirm(seasonNumber, episode)}
          style={styles.confirm}
          labelStyle={styles.confirmLabel}
        />
      </View>
    </>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    episodes: { flexShrink: 1, marginTop: spacing.xs },
    centred: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.md },
    retry: { minHeight: 44, paddingHorizontal: spacing.lg, backgroundColor: colors.card },
    footer: { paddingTop: spacing.md, paddingHorizontal: spacing.lg },
    confirm: { minHeight: 50, gap: spacing.sm },
    confirmLabel: { fontSize: 15 },
  });
