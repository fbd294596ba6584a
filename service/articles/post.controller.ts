import { type PostDto, type PostsFilterDto, PostStatus, PostVisibility, type PostVm } from '@app/articles/post-records';
import { FileSize } from '@app/core/constants/limits';
import { plainText } from '@app/core/utilities/spelling.utility';
import { accessTo, isStaff } from '../account/access';
import { users } from '../account/records';
import { churchServices } from '../admin/records';
import { send } from '../communication/send';
import { newScrambledId } from '../events/scrambled-id';
import { Refusal, Success } from '../framework/answer';
import type { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { page, unpaged } from '../framework/lists';
import { anyone, Controller, get, post, postWithPictures, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import type { Text } from '../framework/text';
import { people } from '../people/records';
import { sentAttachment } from '../shared/attachments';
import { Post, postCategories, postComments, postLikes, posts } from './records';
import { postRow, postVm, withheld } from './rows';
import { isPublic, mayJoinIn, mayRead, postByKey, readablePosts, rights } from './scope';

const sentPost = is.record({
  Id: is.id,
  Title: is.text(1000),
  Body: is.text(FileSize.fiveMB),
  Visibility: is.oneOf(PostVisibility),
  Status: is.oneOf({ Draft: PostStatus.Draft, Published: PostStatus.Published }),
  ImageLibraryFile: is.record({ AttachmentId: is.id }),
  PublishedOn: is.day,
  NotifyMembers: is.flag,
  IsCommentsAllowed: is.flag,
  IsLikeAllowed: is.flag,
  CategoriesIds: is.list(is.id),
} satisfies is.FieldsOf<PostDto>);

const sentFilter = is.record({
  ...is.listFields,
  FromDate: is.day,
  ToDate: is.day,
  Status: is.oneOf(PostStatus, PostStatus.All),
  CategoriesIds: is.list(is.id),
} satisfies is.FieldsOf<PostsFilterDto>);

const texts = {
  draft: { en: 'The draft was saved.', ar: 'تم حفظ المسودة.' },
  published: { en: 'The article was published.', ar: 'تم نشر المقال.' },
  deleted: { en: 'The article was deleted.', ar: 'تم حذف المقال.' },
  incomplete: { en: 'An article needs a title and a text.', ar: 'يجب إدخال عنوان المقال ونصه.' },
  gone: { en: 'This article is no longer available.', ar: 'هذا المقال لم يعد متاحًا.' },
  mayNotNotify: { en: 'You may not send notifications.', ar: 'ليست لديك صلاحية إرسال الإشعارات.' },
  news: { en: 'New article', ar: 'مقال جديد' },
} satisfies Record<string, Text>;

export const postMethods: Controller = {
  List: post(signedIn, (call) => {
    const filter = call.read(sentFilter);
    const found = page(newestFirst(readablePosts(call).filter((one) => matches(one, filter))), { ...filter, Sort: null });
    return { ...found, Data: found.Data.map((one) => postRow(call, one)) };
  }),

  Get: get(signedIn, (call): PostVm => {
    const found = postByKey(call, call.text('postScrambledId'));
    if (!found || !mayRead(call, found)) return withheld();
    const isOutsider = isPublic(found) && !mayJoinIn(call, found);
    return postVm(call, isOutsider ? { ...found, IsCommentsAllowed: false, IsLikeAllowed: false } : found);
  }),

  Create: postWithPictures(rights.add, (call) => {
    const own = { ChurchServiceId: call.churchService.Id, ScrambledId: newScrambledId(), CreationDate: momentText(call.now) };
    return saved(call, call.store.add(posts, { ...own, ...sentFields(call) }));
  }),

  Update: postWithPictures(rights.edit, (call) => {
    const changed = { ...call.record(posts, call.read(sentPost).Id, texts.gone), ...sentFields(call) };
    call.store.save(posts, changed);
    return saved(call, changed);
  }),

  Delete: post(rights.delete, (call) => {
    const { Id } = call.record(posts, postByKey(call, call.read(is.key))?.Id ?? null, texts.gone);
    call.store.removeWhere(postLikes, ({ PostId }) => PostId === Id);
    call.store.removeWhere(postComments, ({ PostId }) => PostId === Id);
    call.store.remove(posts, Id);
    return new Success(null, { message: texts.deleted });
  }),
};

export const publicPostController: Controller = {
  /** Of an article that isn't public, a visitor learns only where to sign in. */
  Get: get(anyone, (call): PostVm => {
    const found = postByKey(call, call.text('postScrambledId'));
    const church = call.store.get(churchServices, found?.ChurchServiceId);
    if (!found || !church) return withheld({ Status: PostStatus.Draft, Visibility: PostVisibility.Guests });
    const { Status, Visibility } = found;
    return {
      ...(isPublic(found) ? postVm(call, found) : withheld({ Status, Visibility })),
      ServiceName: church.Name,
      ServiceLogoPath: church.PhotoPath,
    };
  }),

  ListPosts: get(anyone, (call) => {
    const isOfChurch = call.namedChurch ?? call.site.church ?? call.access;
    return unpaged(newestFirst(isOfChurch ? readablePosts(call).filter(isPublic) : []).map((one) => postRow(call, one)));
  }),
};

function matches(
  one: Readonly<Post>,
  { FromDate, ToDate, Status, SearchText, CategoriesIds }: is.Output<typeof sentFilter>,
): boolean {
  const isInRange = (day: string | null) => !!day && (!FromDate || day >= FromDate) && (!ToDate || day <= ToDate);
  return (
    (isInRange(one.CreationDate.slice(0, 10)) || isInRange(one.PublishedOn)) &&
    (Status === PostStatus.All || one.Status === Status) &&
    plainText(one.Title).includes(plainText(SearchText)) &&
    (!CategoriesIds.length || CategoriesIds.some((id) => one.CategoriesIds.includes(id)))
  );
}

function newestFirst(found: Readonly<Post>[]): Readonly<Post>[] {
  const dayOf = (one: Readonly<Post>) => one.PublishedOn ?? one.CreationDate.slice(0, 10);
  return found.toSorted((a, b) => dayOf(b).localeCompare(dayOf(a)) || b.Id - a.Id);
}

function sentFields(call: Call) {
  const { Id: _id, NotifyMembers: _notify, ImageLibraryFile, ...sent } = call.read(sentPost);
  if (!sent.Title || !sent.Body) throw new Refusal(texts.incomplete);
  const day = sent.PublishedOn && sent.PublishedOn < call.today ? sent.PublishedOn : call.today;
  return {
    ...sent,
    PublishedOn: sent.Status === PostStatus.Published ? day : null,
    CoverId: sentAttachment(call, ImageLibraryFile.AttachmentId)?.Id ?? null,
    // A category may have been deleted while the editor was open.
    CategoriesIds: sent.CategoriesIds.filter((id) => call.findRecord(postCategories, id)),
  };
}

function saved(call: Call, article: Readonly<Post>): Success {
  const isPublished = article.Status === PostStatus.Published;
  if (isPublished && call.read(sentPost).NotifyMembers) notifyReaders(call, article);
  return new Success(article.ScrambledId, { message: isPublished ? texts.published : texts.draft });
}

/** Members hear nothing of an article that is for staff only, and whoever waits for approval isn't one yet. */
function notifyReaders(call: Call, { Title, ScrambledId, Visibility }: Readonly<Post>): void {
  if (!rights.notify(call)) throw new Refusal(texts.mayNotNotify);
  const { store, churchService } = call;
  const readers = store
    .all(users)
    .filter(
      (user) => accessTo(store, user, churchService, false) && (Visibility !== PostVisibility.Users || isStaff(store, user.Id)),
    )
    .flatMap((user) => store.get(people, user.MemberId) ?? [])
    .filter(({ IsPendingApproval }) => !IsPendingApproval);
  const Link = `/${churchService.Id}/articles/${ScrambledId}`;
  send(call, { Kind: 'notification', Subject: call.say(texts.news), Body: Title, Link }, readers);
}
