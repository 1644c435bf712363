import type { IconName } from '@/ui/iconName';

export type SocialLink = { type: string; url: string };

export type SocialLinkType = {
  type: string;
  label: string;
  icon: IconName;
  placeholder: string;
  /** The site's domains, with their subdomains; without them any host passes. */
  domains?: string[];
};

export const SOCIAL_LINK_TYPES: SocialLinkType[] = [
  {
    type: 'instagram',
    label: 'Instagram',
    icon: 'logo-instagram',
    placeholder: 'https://instagram.com/username',
    domains: ['instagram.com'],
  },
  {
    type: 'x',
    label: 'X (Twitter)',
    icon: 'logo-twitter',
    placeholder: 'https://x.com/username',
    domains: ['x.com', 'twitter.com'],
  },
  {
    type: 'letterboxd',
    label: 'Letterboxd',
    icon: 'film-outline',
    placeholder: 'https://letterboxd.com/username',
    domains: ['letterboxd.com'],
  },
  {
    type: 'imdb',
    label: 'IMDb',
    icon: 'ticket-outline',
    placeholder: 'https://www.imdb.com/name/…',
    domains: ['imdb.com'],
  },
  {
    type: 'tiktok',
    label: 'TikTok',
    icon: 'logo-tiktok',
    placeholder: 'https://tiktok.com/@username',
    domains: ['tiktok.com'],
  },
  {
    type: 'youtube',
    label: 'YouTube',
    icon: 'logo-youtube',
    placeholder: 'https://youtube.com/@channel',
    domains: ['youtube.com', 'youtu.be'],
  },
  {
    type: 'website',
    label: 'Personal Website',
    icon: 'globe-outline',
    placeholder: 'https://example.com',
  },
];

export function socialLinkMeta(type: string): SocialLinkType | null {
  return SOCIAL_LINK_TYPES.find((entry) => entry.type === type) ?? null;
}

export function normalizeSocialUrl(value: string | null | undefined): string {
  const url = (value ?? '').trim();
  return !url || /^https?:\/\//i.test(url) ? url : `https://${url}`;
}

export function isValidSocialUrl(type: string, value: string | null | undefined): boolean {
  try {
    const { hostname } = new URL(normalizeSocialUrl(value));
    const domains = socialLinkMeta(type)?.domains;
    // Browsers percent-encode a space in a host name instead of refusing it.
    if (hostname.includes('%')) return false;
    return domains?.some((domain) => `.${hostname}`.endsWith(`.${domain}`)) ?? true;
  } catch {
    return false;
  }
}

/** The list to save: normalised, with the first link of each type. Throws on an invalid link. */
export function sanitizeSocialLinks(links: SocialLink[]): SocialLink[] {
  const kept: SocialLink[] = [];
  for (const link of links) {
    const type = (link.type ?? '').trim();
    const url = normalizeSocialUrl(link.url);
    if (!type || !url) continue;
    if (!isValidSocialUrl(type, url)) throw new Error(`Enter a valid ${type} URL.`);
    if (!kept.some((other) => other.type === type)) kept.push({ type, url });
  }
  return kept;
}
