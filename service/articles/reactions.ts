import { LONGEST_COMMENT, type PostCommentVm } from '@app/articles/post-records';
import { nameOf } from '../communication/addressees';
import { Refusal, Success } from '../framework/answer';
import type { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { page } from '../framework/lists';
import { Controller, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import type { Text } from '../framework/text';
import { people } from '../people/records';
import { Post, PostComment, postComments, postLikes, posts } from './records';
import { mayJoinIn, postByKey, rights } from './scope';

const sentComment = is.record({ PostScrambledId: is.key, CommentId: is.id, Comment: is.text(LONGEST_COMMENT) });

const texts = {
  closed: { en: 'This is no longer possible for this article.', ar: 'لم يعد هذا ممكنًا لهذا المقال.' },
  empty: { en: 'A comment needs a text.', ar: 'يجب إدخال نص التعليق.' },
  notFound: { en: 'This comment was not found.', ar: 'لم يتم العثور على هذا التعليق.' },
  saved: { en: 'The comment was saved.', ar: 'تم حفظ التعليق.' },
  deleted: { en: 'The comment was deleted.', ar: 'تم حذف التعليق.' },
} satisfies Record<string, Text>;

export const getPostComments = post(signedIn, (call) => {
  const request = call.read(is.record({ ...is.listFields, PostScrambledId: is.key }));
  const { Id } = openTo(call, postByKey(call, request.PostScrambledId), 'IsCommentsAllowed');
  const all = call.store.all(postComments).filter(({ PostId }) => PostId === Id);
  const found = page(all.toReversed(), { ...request, Sort: null });
  return { ...found, Data: found.Data.map((comment) => commentVm(call, comment)) };
});

export const reactionMethods: Controller = {
  LikeUnlike: post(signedIn, (call) => {
    const PostId = openTo(call, postByKey(call, call.read(is.key)), 'IsLikeAllowed').Id;
    const { MemberId } = call.user;
    const given = call.store.find(postLikes, (like) => like.PostId === PostId && like.MemberId === MemberId);
    if (given) call.store.remove(postLikes, given.Id);
    else call.store.add(postLikes, { PostId, MemberId });
  }),

  AddComment: post(signedIn, (call) => {
    const PostId = openTo(call, postByKey(call, call.read(sentComment).PostScrambledId), 'IsCommentsAllowed').Id;
    call.store.add(postComments, { PostId, MemberId: call.user.MemberId, Comment: sentText(call), Date: momentText(call.now) });
  }),

  EditComment: post(signedIn, (call) => {
    const comment = call.store.get(postComments, call.read(sentComment).CommentId);
    if (comment?.MemberId !== call.user.MemberId) throw new Refusal(texts.notFound);
    openTo(call, call.store.get(posts, comment.PostId), 'IsCommentsAllowed');
    call.store.save(postComments, { ...comment, Comment: sentText(call) });
    return new Success(null, { message: texts.saved });
  }),

  DeleteComment: post(signedIn, (call) => {
    const comment = call.store.get(postComments, call.id);
    const isModerator = rights.edit(call) && call.findRecord(posts, comment?.PostId);
    if (!comment || !(isModerator || comment.MemberId === call.user.MemberId)) throw new Refusal(texts.notFound);
    call.store.remove(postComments, comment.Id);
    return new Success(null, { message: texts.deleted });
  }),
};

function openTo(call: Call, article: Readonly<Post> | undefined, use: 'IsCommentsAllowed' | 'IsLikeAllowed'): Readonly<Post> {
  if (!article?.[use] || !mayJoinIn(call, article)) throw new Refusal(texts.closed);
  return article;
}

function sentText(call: Call): string {
  const { Comment } = call.read(sentComment);
  if (!Comment) throw new Refusal(texts.empty);
  return Comment;
}

function commentVm(call: Call, { Id, Comment, Date, MemberId }: Readonly<PostComment>): PostCommentVm {
  const author = call.store.get(people, MemberId);
  return {
    CommentId: Id,
    Comment,
    Date,
    MemberName: author ? nameOf(call, author) : '',
    IsCurrentUserComment: MemberId === call.user.MemberId,
  };
}
