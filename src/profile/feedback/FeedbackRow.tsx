/*
 * Draws one feedback entry as a pressable card, for its author or for an admin. `asAdmin` decides
 * what leads the row: an admin sees who wrote it, with the category below, while the author sees
 * the category itself. Time, status and unread dot are derived from the same record, and the press
 * is left to the list.
 */
import { StyleSheet, View } from 'react-native';

import { useMinuteSince } from '@/core/hooks/usePresentTime';
import { localizedActivityTimeLabel } from '@/i18n/dateLabels';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { IconTile } from '@/ui/pictures/IconTile';
import { UnreadDot } from '@/ui/states/UnreadDot';
import { Text } from '@/ui/Text';
import { radius, spacing } from '@/ui/theme/theme';

import type { UserFeedback } from './feedback';
import { authorLabel, categoryLabel, statusLabel } from './feedbackLabels';

type Props = {
  row: UserFeedback;
  /**
   * Also picks the unread flag, as each side has its own, and cuts the body to two lines for an
   * admin; the author sees the whole text.
   */
  asAdmin: boolean;
  /** Shows the status in colour instead of as part of the grey category line. */
  highlightsStatus: boolean;
  onPress: () => void;
};

export function FeedbackRow({ row, asAdmin, highlightsStatus, onPress }: Props) {
  const { t } = useTranslation();
  const category = categoryLabel(t, row);
  // An open entry counts as having no status, so it shows none, and for the author the whole lower
  // line is left out.
  const status = row.status === 'open' ? '' : row.status;
  // The last reply sets the time shown; an entry without replies falls back to its creation.
  const changedAt = row.last_reply_at ?? row.created_at;
  // The label is computed against this time and not a clock read during render, so it can move on
  // while the row stays on screen.
  const now = useMinuteSince(changedAt);
  return (
    <PressableScale accessibilityRole="button" hitSlop={0} onPress={onPress}>
      <Card style={styles.card}>
        <IconTile
          icon={row.category === 'suggestion' ? 'bulb-outline' : 'bug-outline'}
          size={36}
          iconSize={18}
          round
        />
        <View style={styles.texts}>
          <View style={styles.line}>
            <Text size={14} weight="800" numberOfLines={1} style={styles.title}>
              {asAdmin ? authorLabel(t, row) : category}
            </Text>
            <Text variant="caption" color="gray">
              {localizedActivityTimeLabel(t, changedAt, now)}
            </Text>
          </View>
          <Text numberOfLines={asAdmin ? 2 : undefined} style={styles.body}>
            {row.body}
          </Text>
          {(asAdmin || !!status) && (
            <View style={styles.line}>
              {asAdmin && (
                <Text variant="caption" color="gray">
                  {status && !highlightsStatus ? `${category} · ${status}` : category}
                </Text>
              )}
              {!!status && highlightsStatus && (
                <Text variant="caption" weight="700" color="primary">
                  {statusLabel(status)}
                </Text>
              )}
            </View>
          )}
        </View>
        {(asAdmin ? row.admin_unread : row.user_unread) && <UnreadDot size={9} />}
        <Icon name={CHEVRON_FORWARD} size={16} color="gray" />
      </Card>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: spacing.md,
    borderRadius: radius.md,
  },
  texts: { flex: 1, gap: spacing.xs },
  // With large text, what follows goes onto a line of its own.
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm },
  title: { flex: 1, minWidth: '40%' },
  body: { lineHeight: 19 },
});
