/*
 * Renders the taste report as one scrolling page and holds no state of its own. Progress comes
 * from `maturity`, which also decides through `tasteReadiness` whether the getting-started block
 * appears. The sections below it are cut from `selection`: genres, providers and dealbreakers
 * become chips, while titles and people become poster strips. `SectionChips` and `SectionPosters`
 * both wrap `Section`, which draws the heading, the edit action and the text for an empty list. An
 * edit leaves through `onEdit` with a wizard step index, so changes come back only as new props.
 */
import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import type { AiAccessState } from '@/taste/aiAccess';
import type { TasteIdentity } from '@/taste/identity';
import { type TasteMaturity, tasteReadiness } from '@/taste/maturity';
import { getStyles } from '@/taste/styles';
import { localizedGenreLabel, localizedProviderLabel, splitDealbreakers } from '@/taste/vocabulary';
import {
  partitionTitlePicks,
  type PersonPick,
  STEP_INDEX,
  type TasteSelection,
} from '@/taste/wizard/selection';
import { Button } from '@/ui/controls/Button';
import { useTextWidth } from '@/ui/largeText';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { Rail } from '@/ui/list/Rail';
import { Poster } from '@/ui/pictures/Poster';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Tag } from '@/ui/states/Tag';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { IdentityBlock } from './IdentityBlock';
import { GettingStarted, MaturityBlock, YourPart } from './MaturityBlocks';

/**
 * A strip shows the first 12 items and leaves out the rest without saying so. The full list is
 * still in the selection.
 */
const STRIP_LENGTH = 12;

type Props = {
  selection: TasteSelection;
  maturity: TasteMaturity;
  identity: TasteIdentity | null;
  access: AiAccessState;
  /** Opens the full wizard at a step. */
  onEdit: (stepIndex: number) => void;
  /**
   * Passed straight to `IdentityBlock`. The report keeps no copy, so the caller has to hand the
   * new identity back through `identity`.
   */
  onIdentity: (identity: TasteIdentity) => void;
};

/**
 * Puts a person into the title and poster shape that `SectionPosters` takes, so that people and
 * titles share one strip.
 */
const portraitOf = ({ name, profilePath }: PersonPick) => ({
  title: name,
  posterPath: profilePath,
});

/** What is known about the member's taste, and how to add to it. */
export function Report({ selection, maturity, identity, access, onEdit, onIdentity }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const readiness = tasteReadiness(maturity);
  // Ids that the vocabulary doesn't know are dropped here, so a selection holding only unknown ids
  // shows the empty text.
  const { filters, hints } = splitDealbreakers(selection.dealbreakers);
  // Returns a press handler, so it is called while rendering and `onEdit` runs only on the press.
  // Step names are checked against the keys of `STEP_INDEX`.
  const edit = (step: keyof typeof STEP_INDEX) => () => onEdit(STEP_INDEX[step]);
  // Actors and directors are two sections over the same `people` list: a person whose role isn't
  // 'director' is shown as an actor, and both sections open the people step. The redo button does
  // what the edit action of the genres does; it clears nothing here.
  return (
    <ScrollPage contentContainerStyle={styles.page}>
      <YourPart maturity={maturity} />
      {readiness.gettingStarted && <GettingStarted readiness={readiness} onEdit={onEdit} />}
      <IdentityBlock
        identity={identity}
        access={access}
        score={maturity.score}
        onIdentity={onIdentity}
      />
      <MaturityBlock maturity={maturity} onEdit={onEdit} />
      <SectionChips
        title={t('taste.report.genres')}
        items={selection.genres.map((id) => localizedGenreLabel(t, id))}
        empty={t('taste.report.noGenres')}
        onEdit={edit('genres')}
      />
      <SectionChips
        title={t('taste.report.whereYouWatch')}
        items={selection.providers.map((id) => localizedProviderLabel(t, id))}
        empty={t('taste.report.noProviders')}
        onEdit={edit('providers')}
      />
      <SectionPosters
        title={t('taste.report.favourites')}
        items={partitionTitlePicks(selection).favorites}
        empty={t('taste.report.noFavourites')}
        onEdit={edit('titles')}
      />
      <SectionPosters
        title={t('taste.wizard.actors')}
        items={selection.people.filter(({ role }) => role !== 'director').map(portraitOf)}
        empty={t('taste.report.noActors')}
        onEdit={edit('people')}
      />
      <SectionPosters
        title={t('taste.wizard.directors')}
        items={selection.people.filter(({ role }) => role === 'director').map(portraitOf)}
        empty={t('taste.report.noDirectors')}
        onEdit={edit('people')}
      />
      <SectionChips
        title={t('taste.report.neverSuggest')}
        items={[...filters, ...hints].map(({ label }) => label)}
        empty={t('taste.report.noDealbreakers')}
        onEdit={edit('dealbreakers')}
      />
      <Button
        variant="outline"
        pill
        icon="sparkles"
        label={t('taste.report.redo')}
        onPress={edit('genres')}
      />
    </ScrollPage>
  );
}

type SectionProps<Item> = { title: string; items: Item[]; empty: string; onEdit: () => void };

/**
 * `items` is read only for its length, hence `unknown`. With no items the children are left out
 * and the `empty` text takes their place, while the edit action stays available.
 */
function Section({
  title,
  items,
  empty,
  onEdit,
  children,
}: PropsWithChildren<SectionProps<unknown>>) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <Card style={styles.block}>
      <SectionHeader
        title={title}
        action={{ label: t('common.edit'), onPress: onEdit }}
        style={styles.heading}
      />
      {items.length ? children : <Text color="gray">{empty}</Text>}
    </Card>
  );
}

/**
 * Tags are keyed by position, so two equal labels don't clash.
 */
function SectionChips(props: SectionProps<string>) {
  const styles = useStyles(getStyles);
  return (
    <Section {...props}>
      <View style={styles.chips}>
        {props.items.map((label, index) => (
          <Tag key={index} label={label} />
        ))}
      </View>
    </Section>
  );
}

/**
 * One width, worked out from a base of 74, goes to both the item and its poster, so the title
 * wraps at the edge of the picture. The title is cut after two lines.
 */
function SectionPosters(props: SectionProps<{ title: string; posterPath: string | null }>) {
  const width = useTextWidth(74);
  return (
    <Section {...props}>
      <Rail gap={10} style={strip.rail}>
        {props.items.slice(0, STRIP_LENGTH).map(({ title, posterPath }, index) => (
          <View key={index} style={[strip.item, { width }]}>
            <Poster uri={posterUrl(posterPath, 'w185')} width={width} fallback={null} />
            <Text size={11} color="gray" numberOfLines={2}>
              {title}
            </Text>
          </View>
        ))}
      </Rail>
    </Section>
  );
}

/**
 * The negative margin widens the rail by `spacing.lg` on both sides, past the content edge of its
 * block.
 */
const strip = StyleSheet.create({
  rail: { marginHorizontal: -spacing.lg },
  item: { gap: spacing.xs },
});
