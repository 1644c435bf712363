/*
 * Lists the social links of the unsaved profile and lets the user remove them or add one through a
 * bottom sheet. The parent owns the list: each change calls `onChange` with a new array, and the
 * rows follow once it comes back as `links`. The sheet runs on a single `step` value, going from
 * closed to a choice of type to an address form and back to closed. An address reaches the list
 * only after it has passed validation.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import {
  isValidSocialUrl,
  normalizeSocialUrl,
  SOCIAL_LINK_TYPES,
  type SocialLink,
  socialLinkMeta,
  type SocialLinkType,
} from '@/profile/socialLinks';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { OptionRow } from '@/ui/controls/OptionRow';
import { TextField } from '@/ui/controls/TextField';
import { IconTile } from '@/ui/pictures/IconTile';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { editCard } from './editCard';

/**
 * Without `onChange`, additions and removals have no effect, as the component keeps no copy of the
 * links.
 */
type Props = { links?: SocialLink[]; onChange?: (links: SocialLink[]) => void };

/** Edits the form's unsaved links: one per type. */
export function SocialLinksEditor({ links = [], onChange }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  /** The sheet first asks for a type, then for that type's address. */
  const [step, setStep] = useState<'choosing' | SocialLinkType | null>(null);
  // Also discards a half-typed address: with `step` at null the address form is no longer
  // rendered, so its state is gone and the next opening starts empty.
  const close = () => setStep(null);
  // Null both while the sheet is closed and while a type is being chosen; anything else is the
  // full type entry, with its label and placeholder.
  const chosen = step === 'choosing' ? null : step;
  const title = chosen?.label ?? t('editProfile.social.addLinkTitle');
  // Types that already have a link are not offered, and the add button is disabled once none are
  // left. To change an address, the user removes the link and adds it anew.
  const available = SOCIAL_LINK_TYPES.filter(
    ({ type }) => !links.some((link) => link.type === type),
  );
  const without = (type: string) => links.filter((link) => link.type !== type);

  // Dropping a link of the same type first keeps the one-per-type rule even if the type got in
  // meanwhile. With links for two types, adding the first type again gives two links, the new one
  // last.
  function add(link: SocialLink) {
    onChange?.([...without(link.type), link]);
    close();
  }

  // In the address step the header gets no close handler, since the form below has its own cancel
  // button; the sheet itself can be closed in both steps.
  return (
    <View>
      <Text variant="caption" color="gray" heading={2} style={styles.title}>
        {t('editProfile.social.title')}
      </Text>
      <View style={styles.card}>
        {links.length === 0 && (
          <View style={styles.row}>
            <Text color="gray">{t('editProfile.social.empty')}</Text>
          </View>
        )}
        {links.map((link) => (
          <LinkRow key={link.type} link={link} onRemove={() => onChange?.(without(link.type))} />
        ))}
        <Button
          variant="link"
          label={t('editProfile.social.addLink')}
          disabled={available.length === 0}
          hitSlop={0}
          onPress={() => setStep('choosing')}
          style={styles.add}
        />
      </View>

      <BottomSheet visible={step !== null} label={title} onClose={close}>
        <SheetHeader title={title} onClose={chosen ? undefined : close} />
        {chosen ? (
          <AddressForm linkType={chosen} onAdd={add} onCancel={close} />
        ) : (
          <ScrollView contentContainerStyle={styles.choices}>
            {available.map((linkType) => (
              <OptionRow
                key={linkType.type}
                leading={<IconTile round size={36} icon={linkType.icon} />}
                label={linkType.label}
                chevron
                onPress={() => setStep(linkType)}
              />
            ))}
          </ScrollView>
        )}
      </BottomSheet>
    </View>
  );
}

/**
 * The text block is one accessible element, so a screen reader speaks name and address together.
 * The remove button stays separate and names its link, which tells several such buttons apart.
 */
function LinkRow({ link, onRemove }: { link: SocialLink; onRemove: () => void }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  // A stored link may have a type with no entry in the table. It is still listed, under its raw
  // type name and with a general link icon, so that it can be removed.
  const meta = socialLinkMeta(link.type);
  const label = meta?.label ?? link.type;
  return (
    <View style={styles.row}>
      <IconTile round size={36} icon={meta?.icon ?? 'link-outline'} />
      <View accessible style={styles.share}>
        <Text weight="700">{label}</Text>
        <Text variant="caption" color="gray" numberOfLines={1} latin>
          {link.url}
        </Text>
      </View>
      <IconButton
        icon="trash-outline"
        label={t('editProfile.social.remove', { label })}
        iconSize={18}
        color="danger"
        onPress={onRemove}
      />
    </View>
  );
}

/**
 * `onAdd` is called just with an address that passed validation, already normalized.
 */
type AddressProps = {
  linkType: SocialLinkType;
  onAdd: (link: SocialLink) => void;
  onCancel: () => void;
};

function AddressForm({ linkType: { type, placeholder }, onAdd, onCancel }: AddressProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [address, setAddress] = useState('');
  // Set by a failed submit and cleared by the next edit, so the error does not appear while the
  // user is still typing a first attempt.
  const [isInvalid, setIsInvalid] = useState(false);

  // Serves both the keyboard's submit key and the add button. A valid address is normalized before
  // it is handed on; an invalid one stays in the field for correction, and the sheet stays open.
  function submit() {
    if (isValidSocialUrl(type, address)) onAdd({ type, url: normalizeSocialUrl(address) });
    else setIsInvalid(true);
  }

  return (
    <View style={styles.form}>
      <TextField
        accessibilityLabel={t('editProfile.social.linkUrl')}
        placeholder={placeholder}
        value={address}
        onChangeText={(text) => {
          setAddress(text);
          setIsInvalid(false);
        }}
        onSubmitEditing={submit}
        error={isInvalid ? t('editProfile.social.invalidUrl') : null}
        keyboardType="url"
        autoCapitalize="none"
        autoCorrect={false}
        autoFocus
        inputStyle={styles.address}
      />
      <View style={styles.buttons}>
        <Button
          variant="secondary"
          label={t('editProfile.social.cancel')}
          onPress={onCancel}
          style={styles.share}
        />
        <Button label={t('editProfile.social.add')} onPress={submit} style={styles.share} />
      </View>
    </View>
  );
}

/**
 * Rows carry the side padding and the card has none, so the dividing lines run across its full
 * width. `share` takes the free space in a link row and splits the button row into equal halves.
 * Addresses read left to right in every language.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    title: { marginBottom: spacing.sm, paddingHorizontal: spacing.lg },
    card: editCard(colors),
    row: {
      minHeight: 60,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.lg,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
    },
    share: { flex: 1 },
    add: { minHeight: 48 },
    choices: { paddingHorizontal: spacing.sm },
    form: { gap: spacing.lg, paddingHorizontal: spacing.lg, paddingTop: spacing.xs },
    address: { textAlign: 'left', writingDirection: 'ltr' },
    buttons: { flexDirection: 'row', gap: spacing.md },
  });
