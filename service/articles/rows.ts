import { blankPost, type PostListItemVm, type PostReactions, type PostVm } from '@app/articles/post-records';
import type { Call } from '../framework/call';
import { attachments } from '../shared/attachments';
import { Post, postComments, postLikes } from './records';

const EXCERPT_LENGTH = 700;

export const coverOf = (call: Call, post: Readonly<Post>) => call.store.get(attachments, post.CoverId);

export function postVm(call: Call, post: Readonly<Post>): PostVm {
  const { ChurchServiceId: _service, ScrambledId: _key, CoverId: _cover, CreationDate, ...fields } = post;
  const cover = coverOf(call, post);
  const ImageLibraryFile = cover
    ? { AttachmentId: cover.Id, FileName: cover.FileName, Path: cover.Path, Size: cover.Size }
    : null;
  return { Model: { ...fields, ImageLibraryFile, NotifyMembers: false }, CreationDate, ...reactionsTo(call, post) };
}

/** The answer for an article that is gone or not for this reader: nothing of its text. */
export function withheld(known: Partial<Pick<Post, 'Status' | 'Visibility'>> = {}): PostVm {
  return { Model: { ...blankPost(), ...known }, CreationDate: null, LikedCount: 0, CommentCount: 0, IsCurrentUserLiked: false };
}

export function postRow(call: Call, post: Readonly<Post>): PostListItemVm {
  const { ScrambledId, Title, CreationDate, PublishedOn, Status, Visibility, IsCommentsAllowed, IsLikeAllowed } = post;
  const cover = coverOf(call, post);
  return {
    ...{ ScrambledId, Title, CreationDate, PublishedOn, Status, Visibility, IsCommentsAllowed, IsLikeAllowed },
    ...reactionsTo(call, post),
    Body: excerptOf(post.Body),
    PostImage: cover ? { Path: cover.Path } : null,
  };
}

/** A card shows a few lines, and a body may hold megabytes of pictures. */
function excerptOf(body: string): string {
  const words = body
    .replace(/<(style|script)\b.*?(?:<\/\1>|$)/gis, '')
    .replace(/<\/?(?:b|i|u|em|strong|span|a)\b[^<>]*>/gi, '')
    .replace(/<[^<>]*>/g, ' ');
  return words.replace(/\s+/g, ' ').trim().slice(0, EXCERPT_LENGTH);
}

function reactionsTo(call: Call, { Id }: Readonly<Post>): PostReactions {
  const likes = call.store.all(postLikes).filter((like) => like.PostId === Id);
  return {
    LikedCount: likes.length,
    CommentCount: call.store.all(postComments).filter((comment) => comment.PostId === Id).length,
    IsCurrentUserLiked: likes.some((like) => like.MemberId === call.identity.user?.MemberId),
  };
}
