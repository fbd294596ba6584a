import { PostStatus, PostVisibility } from '@app/articles/post-records';
import { Constants } from '@app/core/constants/constants';
import { RoleType } from '@app/core/enums/enums';
import { isOffered } from '../admin/features';
import type { Call } from '../framework/call';
import { may } from '../framework/method';
import { isWaiting } from '../people/scope';
import { holdsAttachments } from '../shared/attachments';
import { Post, posts } from './records';

const { Constructs, Permissions } = Constants.Security;
const { Read, Add, Edit, Delete } = Permissions;

export const rights = {
  readDrafts: may(Constructs.Posts, Read, Add, Edit),
  add: may(Constructs.Posts, Add),
  edit: may(Constructs.Posts, Edit),
  write: may(Constructs.Posts, Add, Edit),
  delete: may(Constructs.Posts, Delete),
  notify: may(Constructs.Members, Permissions.Notification),
};

export const isPublic = (post: Readonly<Post>) =>
  post.Status === PostStatus.Published && post.Visibility === PostVisibility.Guests;

/** Judged in the article's own church service, since a link may be opened from any other. */
export function mayRead(asking: Call, post: Readonly<Post>): boolean {
  if (!isOffered(asking.store, post.ChurchServiceId, Constructs.Posts)) return false;
  const call = asking.inChurchService(post.ChurchServiceId);
  if (isPublic(post) || rights.readDrafts(call)) return true;
  if (!call.access || isWaiting(call) || post.Status !== PostStatus.Published) return false;
  return post.Visibility !== PostVisibility.Users || call.access.role.RoleType !== RoleType.MemberAccessRole;
}

/** Likes and comments are among the church's own people, also under a public article. */
export function mayJoinIn(call: Call, post: Readonly<Post>): boolean {
  const isOfChurch = !!call.inChurchService(post.ChurchServiceId).access && !isWaiting(call);
  return isOfChurch && post.Status === PostStatus.Published && mayRead(call, post);
}

export function readablePosts(call: Call): Readonly<Post>[] {
  return call.records(posts).filter((post) => mayRead(call, post));
}

export function postByKey(call: Call, key: string): Readonly<Post> | undefined {
  return call.store.find(
    posts,
    (post) => post.ScrambledId === key && isOffered(call.store, post.ChurchServiceId, Constructs.Posts),
  );
}

holdsAttachments((call, { Id }) => readablePosts(call).some((post) => post.CoverId === Id));
