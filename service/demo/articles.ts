/*
 * Fills the demo church with posts, together with their categories, covers, comments and likes.
 * The texts are fixed, while dates count back from the world's today, so the posts stay recent
 * whenever the demo is built. Categories are stored first because posts refer to their ids, and
 * each post is stored before its comments and likes for the same reason. The people who comment
 * and like are drawn from the last twenty in the list.
 */
import { PostStatus, PostVisibility } from '@app/articles/post-records';
import { accountOf } from '../admin/hierarchy';
import { Post, postCategories, postComments, postLikes, posts } from '../articles/records';
import { newScrambledId } from '../events/scrambled-id';
import { daysFrom, dayText, momentText } from '../framework/days';
import { attachments } from '../shared/attachments';
import { addBanner, Banner } from './banners';
import type { DemoWorld } from './demo';

/**
 * The picked fields go into the post unchanged; the others are turned into dates, ids and records
 * by addArticles.
 */
interface Written extends Pick<Post, 'Title' | 'Body' | 'Visibility'> {
  daysAgo: number;
  category: string;
  cover?: Banner;
  isDraft?: boolean;
  comments?: string[];
}

const { Users, Members, Guests } = PostVisibility;

const ARTICLES: Written[] = [
  {
    Title: 'A table for the whole street',
    Visibility: Guests,
    daysAgo: 3,
    category: 'Parish Life',
    cover: 'church',
    Body: `<p>We laid the tables for sixty, and ninety-four came. By seven o'clock the youth group was carrying benches up from the cellar, and nobody minded sharing a bowl.</p><p>The supper began four years ago with one pot of lentil soup. The rule has stayed the same: <strong>nobody pays, and nobody eats alone.</strong></p><blockquote>I came for the soup. I stayed because somebody remembered my name.</blockquote><h3>How you can help</h3><ul><li>Bring bread or fruit to the hall by five.</li><li>Stay for half an hour to wash up.</li><li>Invite a neighbour.</li></ul>`,
    comments: [
      'What an evening. Thank you to everybody in the kitchen!',
      'My neighbour has already asked when the next one is.',
      'I can bring two more folding tables next time.',
    ],
  },
  {
    Title: 'Reading Luke together',
    Visibility: Members,
    daysAgo: 9,
    category: 'Teaching',
    cover: 'book',
    Body: `<p>This season we read the Gospel of Luke, two chapters a week. Read slowly, mark what surprises you, and bring your questions on Wednesday.</p><table style="width: 100%"><tbody><tr><th>Week</th><th>Chapters</th><th>Look out for</th></tr><tr><td>1</td><td>1 and 2</td><td>The three songs</td></tr><tr><td>2</td><td>3 and 4</td><td>The desert and the synagogue</td></tr><tr><td>3</td><td>5 and 6</td><td>Who is called, and where</td></tr></tbody></table>`,
    comments: ['Is there a copy of the plan in large print?'],
  },
  {
    Title: 'كلمة الأسبوع: الشكر في كل حين',
    Visibility: Guests,
    daysAgo: 15,
    category: 'Teaching',
    Body: `<p>يبدأ الشكر حين ننتبه إلى ما بين أيدينا: خبز الصباح، وصوت صديق، وباب مفتوح في آخر النهار.</p><p>جرّب هذا الأسبوع أن تكتب كل مساء ثلاثة أمور تشكر عليها، وأن تخبر شخصًا واحدًا بأنك ممتنّ له.</p>`,
  },
  {
    Title: 'Opening and locking the hall',
    Visibility: Users,
    daysAgo: 24,
    category: 'Notices',
    Body: `<p>Whoever leads the last meeting of the day locks up. Please check the kitchen windows, turn the heating down and write your name in the book by the side door.</p>`,
  },
  {
    Title: 'The choir is looking for voices',
    Visibility: Members,
    daysAgo: 1,
    category: 'Notices',
    isDraft: true,
    Body: `<p>You don't need to read music. Come to one rehearsal, sit beside somebody who knows the hymns, and see how you like it.</p>`,
  },
];

export function addArticles({ store, church, today, people, random }: DemoWorld): void {
  const ChurchServiceId = church.Id;
  // The set stores a shared category once: the five articles need only three.
  const names = new Set(ARTICLES.map(({ category }) => category));
  const categories = new Map([...names].map((Name) => [Name, store.add(postCategories, { ChurchServiceId, Name }).Id]));
  // Each cover gets an attachment record of its own, even where two posts would show the same
  // picture, because addBanner keeps the drawing itself only once.
  const addCover = (banner: Banner) =>
    store.add(attachments, {
      AccountId: accountOf(store, church).Id,
      FileName: `${banner}.svg`,
      Path: addBanner(store, banner),
      Size: 0,
      UserId: null,
    }).Id;

  // Whatever is not named here stays in text and is spread into the post, so a new helper field
  // must be taken out here too. Missing comments become an empty list, which the loop and the
  // check below rely on.
  for (const { daysAgo, category, cover, isDraft, comments = [], ...text } of ARTICLES) {
    const written = daysFrom(today, -daysAgo);
    // A draft has a creation date but no publication date. Posts for Users allow neither comments
    // nor likes.
    const { Id: PostId } = store.add(posts, {
      ...text,
      ChurchServiceId,
      ScrambledId: newScrambledId(),
      Status: isDraft ? PostStatus.Draft : PostStatus.Published,
      CreationDate: momentText(written),
      PublishedOn: isDraft ? null : dayText(written),
      CoverId: cover ? addCover(cover) : null,
      CategoriesIds: [categories.get(category)!],
      IsCommentsAllowed: text.Visibility !== Users,
      IsLikeAllowed: text.Visibility !== Users,
    });
    // Comments are dated one day after the post, so an article with comments must be at least a
    // day old or they would lie in the future. One person may be picked more than once.
    for (const Comment of comments) {
      store.add(postComments, {
        PostId,
        Comment,
        MemberId: random.pick(people.slice(-20)).Id,
        Date: momentText(daysFrom(written, 1)),
      });
    }
    // Articles without comments get no likes either. This also keeps likes away from the post for
    // Users, which does not allow them.
    if (!comments.length) continue;
    // Each person is asked once, so nobody likes a post twice. With twenty people, about twelve
    // likes come out.
    for (const { Id } of people.slice(-20).filter(() => random.chance(0.6))) store.add(postLikes, { PostId, MemberId: Id });
  }
}
