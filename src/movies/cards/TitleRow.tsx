import { useNavigation } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { openUpNextItem, type TitleOfRow } from '@/tracking/upcoming/upNextItems';
import { PressableScale } from '@/ui/controls/PressableScale';
import { useLineLimit } from '@/ui/largeText';
import { rowCard } from '@/ui/list/rowCard';
import { Poster } from '@/ui/pictures/Poster';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { CardLine } from './cardParts';

type Props = {
  item: TitleOfRow;
  subtitle: string;
  /** The line under the subtitle, such as a badge. */
  children?: ReactNode;
  /** At the end of the row. */
  trailing: ReactNode;
};

/** A title of the library that is coming or has just come; the whole row opens its page. */
export function TitleRow({ item, subtitle, children, trailing }: Props) {
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      onPress={() => openUpNextItem(navigation, item)}
      hitSlop={0}
      accessibilityRole="button"
      style={styles.card}
    >
      <Poster uri={posterUrl(item.poster_path)} width={56} recyclingKey={item.id} />
      <View style={styles.texts}>
        <CardLine size={15} weight="700" color="ink" numberOfLines={useLineLimit()}>
          {item.title}
        </CardLine>
        <CardLine size={12}>{subtitle}</CardLine>
        <View style={styles.details}>{children}</View>
      </View>
      {trailing}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: rowCard(colors),
    texts: { flex: 1, minWidth: 0, gap: spacing.xs },
    details: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  });
