import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { formatOverrideAirTime } from '@/catalog/airOverrideTimes';
import { searchTvOnly } from '@/catalog/tmdbSearch';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { yearOf } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { TextField } from '@/ui/controls/TextField';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { confirmAction } from '@/ui/sheet/confirmAction';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { AdminFrame, StatusLine, useAdminAccess, useErrorLine } from './AdminFrame';
import {
  listOverrides,
  type Override,
  type OverrideForm,
  readOverrideForm,
  removeOverride,
  saveOverride,
} from './episodeAirOverrides';
import { type Hit, HitRow, joinFacts, TitleSearchBar, useTitleSearch } from './TitleSearch';

const NO_DETAILS = { date: '', time: '', reason: '' };
const LITERAL = { autoCapitalize: 'none', autoCorrect: false } as const;

const episodeOf = (row: Override) => `S${row.season_number}E${row.episode_number}`;
const nameOf = (row: Override) => `TMDB ${row.tmdb_id} · ${episodeOf(row)}`;

export function AdminEpisodeAirScreen() {
  const access = useAdminAccess();
  const error = useErrorLine();
  const [series, setSeries] = useState<Hit | null>(null);
  const [form, setForm] = useState<OverrideForm>({ season: '1', episode: '1', ...NO_DETAILS });
  const search = useTitleSearch((text) => {
    error.clear();
    return searchTvOnly(text);
  });
  const list = useFocusLoad(listOverrides, {
    enabled: access.isAdmin,
    initial: [] as Override[],
    onLoad: error.clear,
    onError: error.showOr('Failed to load overrides'),
  });
  const rows = list.data;

  const save = useAction(saveOverride, {
    optimistic: error.clear,
    onSuccess() {
      setForm((shown) => ({ ...shown, ...NO_DETAILS }));
      void list.reload();
    },
    onError: error.showOr('Save failed'),
  });
  const remove = useAction(
    async (row: Override) => {
      const confirmed = await confirmAction({
        title: 'Remove override?',
        message: `${episodeOf(row)} · TMDB ${row.tmdb_id}`,
        confirmLabel: 'Remove',
        cancelLabel: 'Cancel',
        destructive: true,
      });
      if (!confirmed) return;
      await removeOverride(row);
      await list.reload();
    },
    { keyOf: nameOf, onError: error.announceOr('Delete failed') },
  );

  function submit() {
    const override = readOverrideForm(series, form);
    if (typeof override === 'string') error.show(override);
    else void save.run(override);
  }

  const field = (name: keyof OverrideForm) => ({
    value: form[name],
    onChangeText: (text: string) => setForm((shown) => ({ ...shown, [name]: text })),
    editable: !save.isBusy,
  });

  return (
    <AdminFrame title="Episode air dates" access={access} load={list} toast={error.toast}>
      <Text color="gray">
        Correct TMDB episode air dates (and optional Tehran wall-clock time). Changes apply to
        episode lists, tick gates, Upcoming, and schedule heal. Count each season from 1, also where
        TMDB counts on from the one before.
      </Text>
      <TitleSearchBar
        search={search}
        label="Search TV show"
        placeholder="Show title"
        disabled={save.isBusy}
      />
      <StatusLine text={search.error} color="danger" />
      {search.hits.map((hit) => (
        <HitRow
          key={hit.id}
          hit={hit}
          facts={joinFacts(`TMDB ${hit.id}`, yearOf(hit.release_date || hit.first_air_date))}
          selected={hit.id === series?.id}
          onPress={() => setSeries(hit)}
        >
          {hit.id === series?.id && <Icon name="checkmark-circle" color="primary" />}
        </HitRow>
      ))}
      {series && <Text weight="700">{`Selected: ${series.name} (#${series.id})`}</Text>}

      <View style={styles.row}>
        <TextField
          {...field('season')}
          label="Season"
          keyboardType="number-pad"
          style={styles.fill}
        />
        <TextField
          {...field('episode')}
          label="Episode"
          keyboardType="number-pad"
          style={styles.fill}
        />
      </View>
      <TextField
        {...field('date')}
        {...LITERAL}
        label="Air date (YYYY-MM-DD)"
        placeholder="2026-09-02"
        keyboardType="numbers-and-punctuation"
      />
      <TextField
        {...field('time')}
        {...LITERAL}
        label="Air time — optional (HH:MM, Asia/Tehran)"
        placeholder="20:00"
        keyboardType="numbers-and-punctuation"
      />
      <TextField
        {...field('reason')}
        label="Reason"
        placeholder="Filmnet Wed 20:00; TMDB used Sat"
      />
      {/* Beside the button: the top of the page is out of sight once there are search hits. */}
      <StatusLine text={error.text} color="danger" />
      <Button label="Save override" busy={save.isBusy} onPress={submit} />

      <Text variant="section" heading={2}>
        Current overrides
      </Text>
      {rows.length === 0 && !list.error && <Text color="gray">No overrides yet.</Text>}
      {rows.map((row) => (
        <Card key={nameOf(row)} style={styles.row}>
          <View accessible style={styles.fill}>
            <Text weight="800">{nameOf(row)}</Text>
            <Text variant="caption" color="gray">
              {joinFacts(
                row.air_date.slice(0, 10),
                formatOverrideAirTime(row.airstamp),
                row.reason,
              )}
            </Text>
          </View>
          <IconButton
            icon="trash-outline"
            color="danger"
            label={`Remove ${nameOf(row)}`}
            onPress={() => remove.run(row)}
          />
        </Card>
      ))}
    </AdminFrame>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
});
