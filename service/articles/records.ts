import type { PostDto } from '@app/articles/post-records';
import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';

export interface Post extends Stored, Omit<PostDto, 'Id' | 'ImageLibraryFile' | 'NotifyMembers'> {
  ChurchServiceId: number;
  /** What addresses carry; it can't be guessed. */
  ScrambledId: string;
  CoverId: number | null;
  CreationDate: string;
}

export interface PostCategory extends Stored {
  ChurchServiceId: number;
  Name: string;
}

export interface PostLike extends Stored {
  PostId: number;
  MemberId: number;
}

export interface PostComment extends PostLike {
  Comment: string;
  Date: string;
}

export const posts = kind<Post>('post');
export const postCategories = kind<PostCategory>('postCategory');

export const postLikes = kind<PostLike>('postLike');
personFields(postLikes, { MemberId: 'remove' }, { onePer: (like) => like.PostId });

export const postComments = kind<PostComment>('postComment');
personFields(postComments, { MemberId: 'remove' });
