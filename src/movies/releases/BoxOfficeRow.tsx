import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { genreNamesFromIds } from '@/catalog/genreNames';
import { posterUrl } from '@/catalog/images';
import { type BoxOfficeEntry, formatGross } from '@/catalog/releases/boxOffice';
import { useTranslation } from '@/i18n/useTranslation';
import { CardLine, MenuButton } from '@/movies/cards/cardParts';
import { PlanButton, type PlanInputs } from '@/ui/controls/PlanButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { useLineLimit } from '@/ui/largeText';
import { rowCard } from '@/ui/list/rowCard';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

type Props = { row: BoxOfficeEntry; plan: PlanInputs; onOpen: () => void; onOpenMenu: () => void };

/** One line of the weekly chart. */
export function BoxOfficeRow({ row, plan, onOpen, onOpenMenu }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const film = row.movies;
  const meta = [film?.release_date?.slice(0, 4), genreNamesFromIds(film?.genre_ids)];
  return (
    <View style={styles.card}>
      <PressableScale
        onPress={onOpen}
        hitSlop={0}
        accessibilityRole="button"
        outerStyle={styles.fill}
        style={styles.row}
      >
        <View style={styles.rank}>
          {row.rank === 1 && <Crown />}
          <Text size={15} weight="800">
            {row.rank}
          </Text>
        </View>
        <Poster uri={posterUrl(film?.poster_path)} width={52} height={76} />
        <View style={[styles.fill, styles.column]}>
          <CardLine size={14} weight="700" color="ink" numberOfLines={2}>
            {film?.title || '…'}
          </CardLine>
          <CardLine numberOfLines={useLineLimit()}>{meta.filter(Boolean).join(' • ')}</CardLine>
          <View style={styles.ratings}>
            {film?.imdb_rating != null && (
              <>
                <Icon name="star" size={12} color="primary" />
                <Text variant="caption">{film.imdb_rating.toFixed(1)}</Text>
              </>
            )}
            {!!film?.age_rating && (
              <Text size={10} weight="700" color="gray" style={styles.age}>
                {film.age_rating}
              </Text>
            )}
          </View>
        </View>
        <View style={[styles.grosses, styles.column]}>
          <Gross amount={row.weekly_gross} label={t('moviesLibrary.gross.weekly')} />
          <Gross amount={row.worldwide_gross} label={t('moviesLibrary.gross.total')} />
        </View>
      </PressableScale>
      <View style={styles.buttons}>
        <PlanButton solid {...plan} title={film?.title} size={30} />
        <MenuButton onPress={onOpenMenu} title={film?.title} size={28} />
      </View>
    </View>
  );
}

/** The icon font has no crown. */
function Crown() {
  const { colors } = useTheme();
  return (
    <Svg width={16} height={13} viewBox="0 0 16 13" aria-hidden>
      <Path d="M0 2l4.5 4L8 0l3.5 6L16 2l-1.5 11h-13z" fill={colors.primary} />
    </Svg>
  );
}

function Gross({ amount, label }: { amount: number | null; label: string }) {
  if (amount === null) return null;
  return (
    <View>
      <Text size={13} weight="800" align="end">
        {formatGross(amount)}
      </Text>
      <Text size={10} color="gray" align="end">
        {label}
      </Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: rowCard(colors),
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    fill: { flex: 1, minWidth: 0 },
    column: { gap: spacing.xs },
    rank: { width: 20, alignItems: 'center', gap: 2 },
    ratings: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.xs },
    age: { paddingHorizontal: 4, borderWidth: 1, borderColor: colors.border, borderRadius: 4 },
    grosses: { minWidth: 62 },
    buttons: { alignItems: 'center', gap: spacing.md },
  });
