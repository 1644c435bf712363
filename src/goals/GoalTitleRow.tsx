import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { localizedMediaKindLabel } from './goalTexts';
import type { GoalPickerTitle } from './goalTypes';

type Props = {
  title: GoalPickerTitle;
  /** Replaces the years or the kind of title; null for no second line. */
  caption?: string | null;
  posterWidth?: number;
  /** At the end of the row. */
  children?: ReactNode;
};

export function GoalTitleRow({ title, caption, posterWidth = 44, children }: Props) {
  const { t } = useTranslation();
  return (
    <View style={styles.row}>
      <Poster
        uri={posterUrl(title.poster_path, 'w185')}
        width={posterWidth}
        radius={8}
        fallback={null}
      />
      <View style={styles.texts}>
        <Text size={15} weight="700" numberOfLines={2}>
          {title.title}
        </Text>
        {caption !== null && (
          <Text size={12.5} color="gray">
            {caption ?? title.years ?? localizedMediaKindLabel(t, title.media_type)}
          </Text>
        )}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
  texts: { flex: 1, gap: 3 },
});
