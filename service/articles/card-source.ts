import { PostStatus, PostVisibility } from '@app/articles/post-records';
import { Constants } from '@app/core/constants/constants';
import { CardAudience } from '@app/pages/cards/card-enums';
import { isOffered } from '../admin/features';
import type { CardSource } from '../pages/card-sources';
import { Post, posts } from './records';
import { coverOf } from './rows';
import { isPublic } from './scope';

const isForMembers = (post: Readonly<Post>) => post.Status === PostStatus.Published && post.Visibility !== PostVisibility.Users;

export const articleSource: CardSource = {
  choices: (call) =>
    call
      .records(posts)
      .filter(isForMembers)
      .map((post) => ({ Key: post.Id, Value: post.Title, Description: coverOf(call, post)?.Path ?? '' })),

  show(call, id, audience) {
    const post = call.findRecord(posts, id);
    if (audience && !isOffered(call.store, call.churchService.Id, Constants.Security.Constructs.Posts)) return undefined;
    if (!post || (audience && !(audience === CardAudience.Guest ? isPublic(post) : isForMembers(post)))) return undefined;
    return { PostTitle: post.Title, PostIdScrambled: post.ScrambledId, ImageUrl: coverOf(call, post)?.Path };
  },
};
