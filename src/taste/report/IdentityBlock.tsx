import { useEffect, useRef } from 'react';
import { View } from 'react-native';

import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { type AiAccessState, remainingForFeature } from '@/taste/aiAccess';
import {
  generateTasteIdentity,
  IDENTITY_FEATURE,
  identityNeedsRewrite,
  type TasteIdentity,
} from '@/taste/identity';
import { AI_IDENTITY_THRESHOLD } from '@/taste/maturity';
import { getStyles } from '@/taste/styles';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { useStyles } from '@/ui/theme/useStyles';

type Props = {
  identity: TasteIdentity | null;
  access: AiAccessState;
  score: number;
  onIdentity: (identity: TasteIdentity) => void;
};

/** The AI's name for the member's taste. One in the other language is rewritten, once per mount. */
export function IdentityBlock({ identity, access, score, onIdentity }: Props) {
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  const { hasAccess } = access;
  const quota = remainingForFeature(access, IDENTITY_FEATURE);
  const toGo = AI_IDENTITY_THRESHOLD - score;
  const isReady = hasAccess && toGo <= 0;

  const {
    run: generate,
    isBusy,
    error,
  } = useAction(
    async () => {
      const locale = language === 'fa' ? 'fa' : null;
      const result = await generateTasteIdentity(locale, identity, !!error);
      if (result.error !== undefined) throw new Error(result.error);
      // Not in `onSuccess`: the screen must get it even if the wizard has replaced the report.
      if (result.identity) onIdentity(result.identity);
    },
    { tag: '[MyTaste] writing the identity failed:' },
  );

  const hasRewritten = useRef(false);
  const shouldRewrite = isReady && quota > 0 && !isBusy && identityNeedsRewrite(identity, language);
  useEffect(() => {
    if (!shouldRewrite || hasRewritten.current) return;
    hasRewritten.current = true;
    void generate();
  }, [shouldRewrite, generate]);

  const action = isBusy ? 'writing' : identity ? 'writeAgain' : 'write';
  return (
    <Card style={styles.block}>
      <Text variant="section" heading={2}>
        {t('taste.identity.title')}
      </Text>
      {identity ? (
        <>
          <Text variant="title" color="primary">
            {identity.title}
          </Text>
          <Text size={14}>{identity.blurb}</Text>
        </>
      ) : hasAccess && !isReady ? (
        <Text
          color="gray"
          latin
        >{`At ${AI_IDENTITY_THRESHOLD} we can write this. You are at ${score} — ${toGo} to go.`}</Text>
      ) : (
        <Text color="gray">
          {t(isReady ? 'taste.identity.ready' : 'taste.identity.notEnabled')}
        </Text>
      )}
      {!!error && (
        <Text color="danger" role="alert">
          {error}
        </Text>
      )}
      {hasAccess &&
        (identity || isReady) &&
        (quota > 0 ? (
          <View style={styles.row}>
            <Button
              size="small"
              pill
              icon="sparkles"
              label={t(`taste.identity.${action}`)}
              disabled={isBusy}
              onPress={() => generate()}
            />
            <Text variant="caption" color="gray">
              {t('taste.identity.leftToday', { count: quota })}
            </Text>
          </View>
        ) : (
          <Text variant="caption" color="gray">
            {t('taste.refusal.feature_limit')}
          </Text>
        ))}
    </Card>
  );
}
