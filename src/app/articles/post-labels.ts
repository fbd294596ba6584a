import { PostStatus, PostVisibility } from './post-records';

export const VISIBILITIES = {
  [PostVisibility.Users]: { icon: 'users', textKey: 'schedulePage.privacyEvent.users' },
  [PostVisibility.Members]: { icon: 'user', textKey: 'schedulePage.privacyEvent.members' },
  [PostVisibility.Guests]: { icon: 'globe-americas', textKey: 'schedulePage.privacyEvent.public' },
};

export const STATUSES = {
  [PostStatus.All]: { icon: '', textKey: 'common.all' },
  [PostStatus.Draft]: { icon: 'sticky-note', textKey: 'blogPage.status.draft' },
  [PostStatus.Published]: { icon: 'newspaper', textKey: 'blogPage.status.published' },
};

/** One of the tables as the rows of a select. */
export function choicesOf(table: Record<number, { textKey: string }>, translate: (key: string) => string) {
  return Object.entries(table).map(([key, { textKey }]) => ({ Key: Number(key), Value: translate(textKey) }));
}
