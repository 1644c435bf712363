import { useNavigation } from '@react-navigation/native';
import { type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { getCurrentUserId } from '@/core/account/currentUser';
import { errorMessage } from '@/core/backend/errorMessage';
import { useLoad } from '@/core/loading/useLoad';
import { useRouteParams } from '@/core/navigation';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { BIO_MAX, DISPLAY_NAME_MAX, normalizeUsername, USERNAME_MAX } from '@/profile/fieldRules';
import { avatarLetter } from '@/profile/ProfilePhoto';
import { emptyProfile, getMyProfile, type ProfileSaveDraft } from '@/profile/profileRecord';
import { Button } from '@/ui/controls/Button';
import { SwitchRow } from '@/ui/controls/SwitchRow';
import { ScrollPage } from '@/ui/list/List';
import { StaggerItem } from '@/ui/motion/StaggerItem';
import { useStaggerSeen } from '@/ui/motion/useStaggerEntrance';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { DateOfBirthField } from './DateOfBirthField';
import { editCard } from './editCard';
import { EditProfileAvatar } from './EditProfileAvatar';
import { EditProfileField } from './EditProfileField';
import type { SavedProfile } from './savedProfile';
import { SocialLinksEditor } from './SocialLinksEditor';
import { type FormSource, useProfileForm } from './useProfileForm';

/**
 * Merges this route into the app-wide table of route parameters. The `undefined` member lets the
 * screen open without any, which is why each read below uses `params?.`.
 */
declare global {
  interface RouteParams {
    EditProfile:
      | {
          userId?: string;
          /** Shown only when the profile cannot be loaded, like `avatarUrl`. */
          username?: string;
          avatarUrl?: string | null;
          /**
           * Handed through to the form hook, which calls it as part of a successful save, before
           * the form takes over the saved values.
           */
          onSaved?: (saved: SavedProfile) => void;
        }
      | undefined;
  }
}

const PRIVACY_ROWS = [
  { field: 'showWatchTime', label: 'watchTime', hint: null },
  { field: 'discoverable', label: 'discoverable', hint: 'discoverableHintShort' },
  { field: 'showFollowers', label: 'followers', hint: null },
  { field: 'showFollowing', label: 'following', hint: null },
  { field: 'discoverable', label: 'discoverable', hint: 'discoverableHint' },
] as const;

export function EditProfileScreen() {
  const { t, language } = useTranslation();
  const params = useRouteParams('EditProfile');
  const { data, isLoading, error, reload } = useLoad(
    async () => {
      // The stored account is asked for its id only if the opener gave none.
      const userId = params?.userId ?? (await getCurrentUserId());
      // Throwing sends the signed-out case down the same path as a failed request: no data reaches
      // the form, so it has no `userId` and its save button stays disabled.
      if (!userId) throw new Error(t('editProfile.errors.notSignedIn'));
      return { userId, profile: await getMyProfile(userId) };
    },
    {
      tag: '[EditProfile] load failed:',
      key: language,
      // The dialog gives the reason for the failure, while the inline error state below gives a
      // general message and the retry button.
      onError: (failure) => showDialog(t('editProfile.errors.loadProfile'), errorMessage(failure)),
    },
  );
  // Fallback for a failed load. `{...data}` is spread after `profile={opening}`, so a loaded
  // profile replaces this one whole; without data this one stays, and `userId` is absent.
  const opening = {
    ...emptyProfile(),
    username: params?.username ?? '',
    avatar_url: params?.avatarUrl ?? null,
  };

  // The form must not mount before loading ends: its hook copies the profile into state on the
  // first render and ignores a different `profile` prop later. Showing the spinner in its place
  // makes the form start from the loaded values.
  return (
    <Screen>
      {isLoading ? (
        <Spinner fill />
      ) : (
        <ProfileForm profile={opening} {...data} onSaved={params?.onSaved}>
          {!!error && (
            <ErrorState inline message={t('editProfile.errors.loadProfile')} onRetry={reload} />
          )}
        </ProfileForm>
      )}
    </Screen>
  );
}

/**
 * Takes the hook's source as its props, with the load error as children, which it places between
 * the header and the scrolling blocks.
 */
function ProfileForm({ children, ...source }: FormSource & { children: ReactNode }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const seen = useStaggerSeen();
  const form = useProfileForm(source);
  // `setPhoto` may be called long after this render, as when the catalog picker returns. It still
  // merges into the newest draft, because the hook updates state through a function and not from
  // the draft captured here.
  const { draft, change, setPhoto } = form;

  // The order of the keys is the order on the page, since `Object.entries` keeps insertion order
  // for such names; the index also sets each block's place in the staggered entrance. Text
  // handlers cut the input to the same limit the counter shows. For the username, normalizing
  // comes before the cut, so the limit applies to the normalized text and not to what was typed.
  const blocks = {
    avatar: (
      <EditProfileAvatar
        uri={form.photo}
        letter={avatarLetter(draft.displayName, draft.username)}
        uploading={form.pickPhoto.isBusy}
        onPickLibrary={() => void form.pickPhoto.run()}
        onPickCatalog={() => navigation.navigate('AvatarCatalogPicker', { onPicked: setPhoto })}
        onRemove={() => setPhoto(null)}
      />
    ),
    display: (
      <EditProfileField
        label={t('editProfile.displayName')}
        placeholder={t('editProfile.placeholders.displayName')}
        value={draft.displayName}
        onChangeText={(text) => change({ displayName: text.slice(0, DISPLAY_NAME_MAX) })}
        maxLength={DISPLAY_NAME_MAX}
        counter={draft.displayName.length}
        autoCapitalize="words"
        autoCorrect
      />
    ),
    username: (
      <EditProfileField
        label={t('editProfile.username')}
        placeholder={t('editProfile.placeholders.username')}
        prefix="@"
        value={draft.username}
        onChangeText={(text) =>
          change({ username: normalizeUsername(text).slice(0, USERNAME_MAX) })
        }
        maxLength={USERNAME_MAX}
        counter={draft.username.length}
        statusText={form.usernameStatus.text}
        statusTone={form.usernameStatus.tone}
      />
    ),
    bio: (
      <EditProfileField
        label={t('editProfile.bio')}
        placeholder={t('editProfile.placeholders.bio')}
        value={draft.bio}
        onChangeText={(text) => change({ bio: text.slice(0, BIO_MAX) })}
        maxLength={BIO_MAX}
        counter={draft.bio.length}
        multiline
        autoCapitalize="sentences"
        autoCorrect
      />
    ),
    dob: (
      <DateOfBirthField
        value={draft.dateOfBirth}
        updatedAt={draft.dateOfBirthUpdatedAt}
        onChange={(dateOfBirth) => change({ dateOfBirth })}
      />
    ),
    privacy: <PrivacyCard draft={draft} onChange={change} />,
    social: (
      <SocialLinksEditor
        links={draft.socialLinks}
        onChange={(socialLinks) => change({ socialLinks })}
      />
    ),
  };

  // The toast sits outside the scrolling page, so scrolling the blocks does not carry it away. The
  // save button follows two separate flags: `isBusy` for a running request and `canSave` for
  // whether there is something to save.
  return (
    <>
      <ScreenHeader title={t('editProfile.title')}>
        <Button
          label={t('editProfile.save')}
          size="small"
          pill
          busy={form.save.isBusy}
          disabled={!form.canSave}
          onPress={() => void form.save.run()}
          style={styles.save}
        />
      </ScreenHeader>
      {children}
      <ScrollPage contentContainerStyle={styles.content}>
        {Object.entries(blocks).map(([id, block], index) => (
          <StaggerItem key={id} id={id} index={index} seen={seen}>
            {block}
          </StaggerItem>
        ))}
      </ScrollPage>
      {form.toast}
    </>
  );
}

type PrivacyProps = {
  draft: ProfileSaveDraft;
  /**
   * Receives just the changed fields; the rest of the draft is kept by the merge in the hook.
   */
  onChange: (patch: Partial<ProfileSaveDraft>) => void;
};

/**
 * Each switch reads its value from the draft by field name and sends a patch with that one field.
 * Turning off `showFollowers` sends `{ showFollowers: false }`, and nothing is stored until the
 * form is saved.
 */
function PrivacyCard({ draft, onChange }: PrivacyProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.privacy}>
      <Text variant="caption" color="gray" heading={2}>
        {t('editProfile.privacy.title')}
      </Text>
      {PRIVACY_ROWS.map(({ field, label, hint }) => (
        <SwitchRow
          key={hint ?? label}
          label={t(`editProfile.privacy.${label}`)}
          caption={hint ? t(`editProfile.privacy.${hint}`) : undefined}
          value={draft[field]}
          onChange={(value) => onChange({ [field]: value })}
        />
      ))}
    </View>
  );
}

/**
 * Shared by the form and its privacy card. The blocks bring no outer margins for their spacing;
 * the `gap` of `content` separates them.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    content: { gap: spacing.lg, paddingTop: spacing.sm },
    save: { minWidth: 72 },
    privacy: { ...editCard(colors), gap: spacing.sm, padding: spacing.lg },
  });
