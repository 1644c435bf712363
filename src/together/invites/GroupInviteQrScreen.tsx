import { useNavigation } from '@react-navigation/native';
import { useRef, useState, useEffect } from 'react';
import { View, StyleSheet } from 'react-native';
import QRCode from 'react-native-qrcode-svg';

import { useRouteParams } from '@/core/navigation';
import { useAction } from '@/core/writing/useAction';
import { translate } from '@/i18n/i18n';
import { leadingCode } from '@/i18n/leadingCode';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { shareFile } from '@/platform/shareFile';
import { shareText } from '@/platform/shareText';
import { layout } from '@/together/layout';
import { inviteUrl } from '@/together/service/invites';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { ScrollPage } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { Spinner } from '@/ui/states/Spinner';
import { useToast } from '@/ui/states/useToast';
import { Text } from '@/ui/Text';
import { type ThemePalette, spacing, radius, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { normalizeInviteCode, copyInvite } from './inviteCode';

declare global {
  interface RouteParams {
    GroupInviteQr: { groupId: string; groupName?: string; code: string; url?: string };
  }
}

type QrHandle = { toDataURL?: (onData: (base64: string) => void) => void };

async function exportPng(qr: QrHandle | null): Promise<string> {
  if (!qr?.toDataURL) throw new Error(translate('together.group.inviteQr.unableExportQr'));
  const data = await new Promise<string>((resolve) => qr.toDataURL?.(resolve));
  if (!data) throw new Error('empty');
  return data.replace(/^data:image\/\w+;base64,/, '');
}

/** An invite as a QR code, to scan, share or save. */
export function GroupInviteQrScreen() {
  const { t } = useTranslation();
  const { rtl } = useI18nLayout();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const { toast, showToast } = useToast();
  const params = useRouteParams('GroupInviteQr');
  const code = normalizeInviteCode(params.code);
  const url = params.url || inviteUrl(code);
  const name = params.groupName || t('together.group.inviteQr.fallbackGroupName');
  const qr = useRef<QrHandle>(null);

  // Computing the code would hold up the screen's entrance.
  const [qrReady, setQrReady] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setQrReady(true), 16);
    return () => clearTimeout(timer);
  }, []);

  const confirmCopy = (text: 'linkCopied' | 'codeCopied') =>
    showToast(t(`together.group.inviteQr.${text}`), { duration: 1800 });
  async function share() {
    const wasCopied = await shareText(t('together.group.inviteQr.shareMessage', { name, url }));
    if (wasCopied) confirmCopy('linkCopied');
  }
  const save = useAction(
    async () => {
      const wasShared = await shareFile({
        name: `vondrel-${code}-qr.png`,
        mimeType: 'image/png',
        content: await exportPng(qr.current),
        encoding: 'base64',
        dialogTitle: t('together.group.inviteQr.saveQrDialogTitle'),
      });
      if (!wasShared) await share();
    },
    {
      tag: '[together] saving the QR code failed:',
      onError: (message) =>
        showDialog(
          t('together.group.alerts.saveQr'),
          message || t('together.group.errors.couldNotSaveQr'),
        ),
    },
  );
  const backToInvite = () =>
    navigation.navigate(
      'GroupDetail',
      { groupId: params.groupId, reopenInvite: true, inviteCode: code, inviteUrl: url },
      { pop: true, merge: true },
    );

  if (!code) {
    return (
      <Screen>
        <ScreenHeader />
        <EmptyState
          title={t('together.group.errors.loadInvite')}
          action={{
            label: t('together.group.inviteQr.tryAgain'),
            onPress: () => navigation.goBack(),
          }}
          style={styles.middle}
        />
      </Screen>
    );
  }

  return (
    <Screen>
      <ScreenHeader onBack={backToInvite}>
        <IconButton
          icon="share-outline"
          label={t('together.group.inviteQr.shareInvite')}
          onPress={share}
        />
      </ScreenHeader>
      <ScrollPage contentContainerStyle={layout.sections}>
        <View style={styles.middle}>
          <View>
            <Text color="gray" align="center">
              {t('together.group.inviteQr.inviteTo')}
            </Text>
            <Text variant="title" heading={1} align="center" numberOfLines={2}>
              {name}
            </Text>
          </View>
          <View
            accessible
            role="img"
            aria-label={t('together.group.inviteQr.qrAlt', { name })}
            style={styles.frame}
          >
            {qrReady ? (
              <QRCode
                value={url}
                size={236}
                backgroundColor="#ffffff"
                color="#0a0a0a"
                ecl="M"
                quietZone={10}
                getRef={(handle) => {
                  qr.current = handle;
                }}
              />
            ) : (
              <Spinner />
            )}
          </View>
          <View style={layout.tightStack}>
            <Text variant="section" align="center">
              {t('together.group.inviteQr.scanToJoin')}
            </Text>
            <Text color="gray" align="center">
              {`${t('together.group.inviteQr.scanBody')}\n${leadingCode(name, rtl)} ${t('together.group.inviteQr.scanBodySuffix')}`}
            </Text>
          </View>
          <Button
            pill
            variant="secondary"
            size="small"
            icon="copy-outline"
            label={code}
            accessibilityHint={t('together.join.copyCode')}
            onPress={() => copyInvite('inviteCode', code, () => confirmCopy('codeCopied'))}
            labelStyle={styles.code}
          />
        </View>
        <View style={layout.stack}>
          <Button
            pill
            icon="share-outline"
            label={t('together.group.inviteQr.shareInviteBtn')}
            onPress={share}
          />
          <Button
            pill
            variant="outline"
            icon="download-outline"
            label={t('together.group.inviteQr.saveQr')}
            onPress={() => void save.run()}
          />
        </View>
      </ScrollPage>
      {toast}
    </Screen>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    middle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.xl },
    frame: {
      width: 260,
      height: 260,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1.5,
      borderColor: colors.primary,
      borderRadius: radius.lg,
      backgroundColor: '#ffffff',
      boxShadow: `0 0 28px ${withAlpha(colors.primary, 0.333)}`,
    },
    code: { fontSize: 15, letterSpacing: 1.5 },
  });
