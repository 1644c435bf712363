import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { taste } from '@/i18n/en/taste';
import { useTranslation } from '@/i18n/useTranslation';
import { Eyebrow } from '@/taste/Eyebrow';
import { localizedAiShareCopy } from '@/taste/maturity';
import { MoodIcon } from '@/taste/MoodIcon';
import { localizedMoodById } from '@/taste/vocabulary';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { ScrollPage } from '@/ui/list/List';
import { rowCard } from '@/ui/list/rowCard';
import { Poster } from '@/ui/pictures/Poster';
import { EmptyState } from '@/ui/states/EmptyState';
import { Tag } from '@/ui/states/Tag';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { localizedModeCopy, localizedReasons, runtimeLabel } from './pickTexts';
import type { RecommendationItem, RecommendationSet } from './recommendations';

/** The texts taken from here are English in both languages. */
const ENGLISH = taste.picks;

type Props = {
  picks: RecommendationSet;
  aiPending: boolean;
  onChangeMood: () => void;
  onRetry: () => void;
};

export function PicksView({ picks, aiPending, onChangeMood, onRetry }: Props) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  // The model's picks alone would stand under a heading that explains the others.
  if (!picks.items.length || picks.hasFailed) {
    return (
      <EmptyState
        icon="film-outline"
        title={picks.hasFailed ? undefined : ENGLISH.emptyTitle}
        message={picks.hasFailed ? t('taste.picks.emptyUnreachable') : ENGLISH.emptyAllSeen}
        action={{ label: ENGLISH.anotherMood, onPress: onChangeMood }}
      >
        {picks.hasFailed && (
          <Button variant="link" size="small" label={t('common.retry')} onPress={onRetry} />
        )}
      </EmptyState>
    );
  }

  const mood = localizedMoodById(t, picks.mood);
  const { title, sub } = localizedModeCopy(t, picks);
  return (
    <ScrollPage contentContainerStyle={styles.page}>
      <View style={styles.head}>
        {mood && (
          <View style={styles.line}>
            <MoodIcon mood={mood.id} size={16} />
            <Eyebrow>{mood.label}</Eyebrow>
          </View>
        )}
        <Text variant="title" heading={1} size={24}>
          {title}
        </Text>
        <Text color="gray">{sub}</Text>
      </View>
      <View style={styles.actions}>
        <Button
          variant="outline"
          size="small"
          pill
          label={ENGLISH.changeMood}
          onPress={onChangeMood}
        />
        {picks.mode === 'crowd' && (
          <Button
            size="small"
            pill
            label={ENGLISH.teachIt}
            onPress={() => navigation.navigate('Profile', { screen: 'MyTaste', initial: false })}
          />
        )}
      </View>
      <Text variant="caption" color="gray" aria-live="polite">
        {aiPending
          ? t('taste.picks.asking')
          : picks.aiNote || localizedAiShareCopy(t, picks.maturity)}
      </Text>
      {picks.items.map((item) => (
        <PickRow key={`${item.mediaType}-${item.tmdbId}`} item={item} set={picks} />
      ))}
      <Text variant="caption" color="gray" align="center" latin style={styles.foot}>
        {ENGLISH.foot.replace('{{count}}', picks.poolSize.toLocaleString())}
      </Text>
    </ScrollPage>
  );
}

function PickRow({ item, set }: { item: RecommendationItem; set: RecommendationSet }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const { tmdbId, mediaType, title, posterPath } = item;
  const isAi = item.source === 'ai';
  const meta = [item.year, mediaType === 'tv' ? ENGLISH.series : ENGLISH.film, runtimeLabel(item)];
  const reasons = localizedReasons(t, item, set);
  return (
    <PressableScale
      accessibilityRole="link"
      hitSlop={0}
      onPress={() =>
        navigation.navigate('ShowDetail', {
          item: { tmdb_id: tmdbId, media_type: mediaType, title, poster_path: posterPath },
        })
      }
      style={[styles.row, isAi && styles.aiRow]}
    >
      <Poster
        uri={posterUrl(posterPath, 'w342')}
        width={62}
        height={93}
        radius={8}
        fallback={null}
      />
      <View style={styles.texts}>
        {isAi && (
          <View style={styles.line}>
            <Icon name="sparkles-outline" size={11} color="primary" />
            <Eyebrow size={10}>{ENGLISH.modelPick}</Eyebrow>
          </View>
        )}
        <Text size={15} weight="800" numberOfLines={2}>
          {title}
        </Text>
        <Text variant="caption" color="gray" numberOfLines={1} latin>
          {meta.filter(Boolean).join(' · ')}
        </Text>
        {!!item.genres && (
          <Text variant="caption" color="gray" numberOfLines={1}>
            {item.genres}
          </Text>
        )}
        {reasons.length > 0 && (
          <View style={styles.reasons}>
            {isAi ? (
              <Text size={12} style={styles.why}>
                {reasons[0]}
              </Text>
            ) : (
              reasons.map((reason) => <Tag key={reason} small label={reason} />)
            )}
          </View>
        )}
      </View>
      <Icon name={CHEVRON_FORWARD} size={18} color="gray" />
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: { gap: 10, paddingTop: spacing.xs },
    head: { gap: 6 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 5 },
    actions: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      gap: spacing.sm,
      marginVertical: spacing.xs,
    },
    foot: { marginVertical: spacing.md },
    row: rowCard(colors),
    aiRow: { borderColor: colors.primary },
    texts: { flex: 1, gap: 2 },
    reasons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs, marginTop: spacing.xs },
    why: { flex: 1 },
  });
