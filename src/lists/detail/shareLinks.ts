import { settings } from '@/core/settings';
import type { ListRecord } from '@/lists/service/records';

type SharedList = Partial<Pick<ListRecord, 'id' | 'sourceType' | 'title'>>;

const PATHS = {
  user: '/lists',
  official: '/official',
  collection: '/collections',
  entity: '/entities',
};

function listSharePath({ id, sourceType = 'user' }: SharedList): string {
  return id ? `${PATHS[sourceType]}/${id}` : PATHS.user;
}

/** The list's page on the product's website. */
function listShareUrl(list: SharedList): string {
  return settings.productWebOrigin + listSharePath(list);
}

/** English in both languages; the last line is the link. */
export function listShareMessage(list: SharedList): string {
  return `${list.title?.trim() || 'Vondrel list'} on Vondrel\n${listShareUrl(list)}`;
}
