import { StyleSheet, Text } from 'react-native';

/** A short fact in a frame, on the darkened backdrop. */
export function FactBadge({ text }: { text: string }) {
  return (
    <Text style={styles.badge} numberOfLines={1}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  badge: {
    paddingHorizontal: 7,
    paddingVertical: 2,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.22)',
    borderRadius: 6,
    fontSize: 11,
    lineHeight: 15,
    fontWeight: '700',
    color: '#FFFFFF',
    backgroundColor: 'rgba(255,255,255,0.12)',
  },
});
