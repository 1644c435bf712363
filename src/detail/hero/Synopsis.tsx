import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { animateListChange } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';

/** Only a longer text than this is cut to three lines. */
const SHORT = 160;
const MUTED = 'rgba(255,255,255,0.78)';

/** What a title is about; a long text opens on demand. */
export function Synopsis({ text }: { text: string }) {
  const { textAlign } = useI18nLayout();
  const [expanded, setExpanded] = useState(false);
  const isLong = text.length > SHORT;
  return (
    <View style={styles.synopsis}>
      <Text
        style={[styles.text, { textAlign }]}
        numberOfLines={isLong && !expanded ? 3 : undefined}
      >
        {text}
      </Text>
      {isLong && (
        <PressableScale
          accessibilityRole="button"
          accessibilityState={{ expanded }}
          hitSlop={10}
          onPress={() => {
            animateListChange();
            setExpanded(!expanded);
          }}
          style={styles.toggle}
        >
          <Text style={styles.toggleLabel}>{expanded ? 'Less' : 'More'}</Text>
          <Ionicons name={expanded ? 'chevron-up' : 'chevron-down'} size={13} color={MUTED} />
        </PressableScale>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  synopsis: { alignItems: 'flex-start', gap: 4 },
  text: { alignSelf: 'stretch', fontSize: 12.5, lineHeight: 18, color: MUTED },
  toggle: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  toggleLabel: { fontSize: 12.5, lineHeight: 18, fontWeight: '700', color: MUTED },
});
