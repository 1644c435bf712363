import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
} from 'react-native-reanimated';

import { posterUrl } from '@/catalog/images';
import { CatalogHero } from '@/explore/CatalogHero';
import { FollowButtons } from '@/explore/FollowButtons';
import type { FollowControl } from '@/explore/useFollowState';
import { useTranslation } from '@/i18n/useTranslation';
import { shareText } from '@/platform/shareText';
import { BlurCircleButton } from '@/ui/controls/BlurCircleButton';
import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { CrossFade } from '@/ui/motion/CrossFade';
import { animateListChange, DURATION, SCALE, SPRING, STAGGER } from '@/ui/motion/motion';
import { ParallaxPicture } from '@/ui/motion/ParallaxPicture';
import { EnteringView } from '@/ui/motion/StaggerItem';
import { Poster } from '@/ui/pictures/Poster';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import type { ShowToast } from '@/ui/states/useToast';
import { Text } from '@/ui/Text';
import { radius, spacing } from '@/ui/theme/theme';

import { lifespanLabel, type PersonPage } from './person';
import { formatPersonCreditsBreakdown, formatPersonCreditsTotal } from './personLabels';

const SOFT_WHITE = 'rgba(255,255,255,0.78)';

/** What the opening screen knew of the person; shown until the page has loaded. */
export type PersonPreview = {
  name?: string | null;
  profilePath?: string | null;
  backdropPath?: string | null;
};

type Props = {
  page: PersonPage | undefined;
  preview: PersonPreview;
  follow: FollowControl;
  isLoading: boolean;
  scrollY: SharedValue<number>;
  showToast: ShowToast;
};

export function PersonHero({ page, preview, follow, isLoading, scrollY, showToast }: Props) {
  const { t } = useTranslation();
  const [height, setHeight] = useState(0);
  const person = page?.person;
  const name = person?.name || preview.name || '';
  const backdrop = posterUrl(page?.heroBackdropPath ?? preview.backdropPath, 'w780');

  async function share() {
    const isCopied = !!name && (await shareText(t('personDetail.shareMessage', { name })));
    if (isCopied) showToast(t('personDetail.copied'));
  }

  return (
    <CatalogHero
      picture={<ParallaxPicture source={backdrop} scrollY={scrollY} height={height} />}
      shades={[0.55, 0.28]}
      stops={[0.42, 0.92]}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      action={
        <BlurCircleButton
          icon="share-outline"
          accessibilityLabel={t('personDetail.share')}
          onPress={share}
        />
      }
    >
      <EnteringView delay={STAGGER.delay(1)} duration={DURATION.slow} style={styles.info}>
        <Portrait path={person?.profilePath ?? preview.profilePath} />
        <View style={[styles.fill, styles.column]}>
          {!!name && (
            <Text variant="title" size={24} heading={1} numberOfLines={3}>
              {name}
            </Text>
          )}
          <CrossFade loading={isLoading} skeleton={<DetailsSkeleton />} style={styles.column}>
            {page && <Details page={page} />}
            <EnteringView delay={STAGGER.delay(3)}>
              <FollowButtons follow={follow} texts="personDetail" />
            </EnteringView>
          </CrossFade>
        </View>
      </EnteringView>
      {!!person?.biography && <Biography text={person.biography} />}
    </CatalogHero>
  );
}

function Portrait({ path }: { path: string | null | undefined }) {
  const scale = useSharedValue<number>(SCALE.pressIn);
  useEffect(() => scale.set(withSpring(1, SPRING.card)), [scale]);
  const settling = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  return (
    <Animated.View style={[styles.portrait, settling]}>
      <Poster
        uri={posterUrl(path, 'w342')}
        width={116}
        radius={radius.lg}
        fallback={<Icon name="person" size={40} />}
      />
    </Animated.View>
  );
}

function Details({ page: { person, profession, counts } }: { page: PersonPage }) {
  const { t } = useTranslation();
  const lifespan = person && lifespanLabel(person.birthday, person.deathday);
  return (
    <>
      {!!profession && (
        <Text weight="600" color={SOFT_WHITE}>
          {profession}
        </Text>
      )}
      <EnteringView delay={STAGGER.delay(2)} style={styles.facts}>
        <Fact icon="calendar-outline" text={lifespan} />
        <Fact icon="location-outline" text={person?.placeOfBirth} />
        <Fact
          icon="film-outline"
          title={formatPersonCreditsTotal(t, counts.total)}
          text={formatPersonCreditsBreakdown(t, counts)}
        />
      </EnteringView>
    </>
  );
}

function Fact({ icon, title, text }: { icon: IconName; title?: string; text?: string | null }) {
  if (!text) return null;
  return (
    <View accessible style={styles.fact}>
      <Icon name={icon} size={14} color={SOFT_WHITE} />
      <View style={styles.fill}>
        {!!title && (
          <Text size={12.5} weight="800">
            {title}
          </Text>
        )}
        <Text size={12} color={SOFT_WHITE} numberOfLines={2}>
          {text}
        </Text>
      </View>
    </View>
  );
}

function DetailsSkeleton() {
  return (
    <>
      <Skeleton width={110} height={11} />
      <Skeleton width="92%" height={11} />
      <Skeleton width="70%" height={11} />
      <Skeleton height={34} borderRadius={radius.pill} />
    </>
  );
}

function Biography({ text }: { text: string }) {
  const { t } = useTranslation();
  const [isExpanded, setExpanded] = useState(false);
  return (
    <EnteringView delay={STAGGER.delay(3)} style={styles.biography}>
      <Text color={SOFT_WHITE} numberOfLines={isExpanded ? undefined : 3} style={styles.prose}>
        {text}
      </Text>
      <Button
        variant="link"
        size="small"
        icon={isExpanded ? 'chevron-up' : 'chevron-down'}
        label={t(isExpanded ? 'personDetail.less' : 'personDetail.more')}
        scaleTo={SCALE.pressIcon}
        onPress={() => {
          animateListChange();
          setExpanded(!isExpanded);
        }}
        style={styles.more}
      />
    </EnteringView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  info: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.lg, marginTop: spacing.lg },
  column: { gap: spacing.sm },
  portrait: { borderRadius: radius.lg, boxShadow: '0 6px 18px rgba(0,0,0,0.45)' },
  facts: { gap: 5 },
  fact: { flexDirection: 'row', gap: 6 },
  biography: { gap: spacing.xs, marginTop: spacing.sm },
  prose: { lineHeight: 20 },
  more: { alignSelf: 'flex-end' },
});
