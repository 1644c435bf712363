import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Icon } from '@/ui/Icon';
import { Poster } from '@/ui/pictures/Poster';
import { Spinner } from '@/ui/states/Spinner';

type Props = {
  title: string | null | undefined;
  posterPath: string | null | undefined;
  facts: (string | number | null | undefined)[];
  isAdded?: boolean;
  isBusy?: boolean;
  disabled?: boolean;
  onPress: () => void;
};

/** A title that can be added to a group or a poll. */
export function TitleOptionRow({ title, posterPath, facts, isAdded, isBusy, ...control }: Props) {
  const { t } = useTranslation();
  return (
    <OptionRow
      label={title || t('together.group.shared.untitled')}
      caption={
        isAdded ? t('together.group.suggest.alreadyAdded') : facts.filter(Boolean).join(' · ')
      }
      captionColor={isAdded ? 'danger' : undefined}
      leading={<Poster uri={posterUrl(posterPath, 'w92')} width={40} radius={6} />}
      trailing={
        isBusy ? <Spinner /> : !isAdded && <Icon name="add-circle" size={26} color="primary" />
      }
      {...control}
    />
  );
}
