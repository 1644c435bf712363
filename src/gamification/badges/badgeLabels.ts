/*
 * Replaces the texts of badges and their groups with those of the member's language, using keys
 * built from the ids. The functions return copies, so the shared catalogue keeps its English texts
 * as defaults.
 */
import type { Translate } from '@/i18n/textKeys';

import type { BadgeCategory, BadgeDefinition } from './badgeCatalog';
import type { BadgeGroup } from './badgeRules';

// Where the dictionary has no text, the catalogue's English one stays.

function localizedBadgeCategory<Category extends BadgeCategory>(
  t: Translate,
  category: Category,
): Category {
  const text = (field: 'title' | 'subtitle') =>
    t(`badges.categories.${category.id}.${field}`, { defaultValue: category[field] });
  return { ...category, title: text('title'), subtitle: text('subtitle') };
}

/**
 * Generic so that a BadgeState comes back as one, with its progress and earned fields carried
 * over.
 */
export function localizedBadge<Badge extends BadgeDefinition>(t: Translate, badge: Badge): Badge {
  const text = (field: 'title' | 'description') =>
    t(`badges.items.${badge.id}.${field}`, { defaultValue: badge[field] });
  return { ...badge, title: text('title'), description: text('description') };
}

/**
 * The spread brings along the untranslated items too, so the translated list has to come after it.
 */
export function localizedBadgeGroup(t: Translate, group: BadgeGroup): BadgeGroup {
  return {
    ...localizedBadgeCategory(t, group),
    items: group.items.map((badge) => localizedBadge(t, badge)),
  };
}
