import { StyleSheet, View } from 'react-native';

import { AdminFrame, StatusLine, useAdminAccess } from '@/admin/AdminFrame';
import { Button } from '@/ui/controls/Button';
import { TextField } from '@/ui/controls/TextField';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { useVideoImport } from './useVideoImport';
import { ReviewRow, VideoRow } from './VideoRows';

export function AdminImportScreen() {
  const access = useAdminAccess();
  const { lists, url, setUrl, result, error, ...actions } = useVideoImport(access.isAdmin);
  const { handleImport, handleResolve, handleDismiss, handleToggle } = actions;
  const { videos, reviews } = lists.data;
  const matched = result?.status === 'matched' ? result.record : null;

  return (
    <AdminFrame title="Trailer Hub — Import" access={access} load={lists} toast={error.toast}>
      <Card style={styles.card}>
        <Text variant="caption" color="gray" style={styles.label}>
          Paste YouTube URL
        </Text>
        <TextField
          accessibilityLabel="Paste YouTube URL"
          placeholder="https://youtu.be/..."
          value={url}
          onChangeText={setUrl}
          keyboardType="url"
          autoCapitalize="none"
          autoCorrect={false}
        />
        <Button
          label="Import"
          icon="cloud-upload-outline"
          busy={handleImport.isBusy}
          disabled={!url.trim()}
          onPress={() => handleImport.run()}
        />
        <StatusLine text={error.text} color="danger" />
        {result && (
          <View style={styles.result}>
            <Icon
              name={matched ? 'checkmark-circle' : 'help-circle'}
              color={matched ? 'success' : 'warning'}
            />
            <Text role="alert" style={styles.fill}>
              {matched
                ? `Matched: ${matched.title}`
                : 'No confident match — added to Needs Review below'}
            </Text>
          </View>
        )}
      </Card>

      {reviews.length > 0 && (
        <SectionHeader
          title={`Needs Review (${reviews.length})`}
          subtitle="Search TMDB and pick the title, or discard if it shouldn’t be imported."
          style={styles.section}
        />
      )}
      {reviews.map((review) => (
        <ReviewRow
          key={review.id}
          review={review}
          isResolving={handleResolve.busyKeys.includes(review.id)}
          isDiscarding={handleDismiss.busyKeys.includes(review.id)}
          onResolve={(title) => handleResolve.run(review, title)}
          onDiscard={() => handleDismiss.run(review.id)}
        />
      ))}

      <SectionHeader title="Recent Imports" style={styles.section} />
      {videos.length === 0 && !lists.error && <Text color="gray">No videos imported yet.</Text>}
      {videos.map((video) => (
        <VideoRow
          key={video.id}
          video={video}
          pending={handleToggle.busyKeys}
          onToggle={(field) => handleToggle.run(video, field)}
        />
      ))}
    </AdminFrame>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  card: { gap: spacing.md },
  label: { textTransform: 'uppercase' },
  result: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  section: { marginTop: spacing.sm, marginBottom: 0 },
});
