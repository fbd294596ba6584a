import type { Attachment } from '@app/shared/attachments/attachment';

export enum PostStatus {
  /** No filter; also the status of an article that was never saved. */
  All = 0,
  Draft = 1,
  Published = 2,
}

export enum PostVisibility {
  Users = 1,
  Members = 2,
  Guests = 3,
}

export enum PostEditorMode {
  view = 0,
  Add = 1,
  Edit = 2,
  Duplicate = 3,
}

export const LONGEST_COMMENT = 500;
export const LONGEST_CATEGORY = 100;

export interface PostDto {
  Id: number;
  Title: string;
  /** HTML. */
  Body: string;
  Visibility: PostVisibility;
  Status: PostStatus;
  ImageLibraryFile: Attachment | null;
  /** "YYYY-MM-DD". */
  PublishedOn: string | null;
  NotifyMembers: boolean;
  IsCommentsAllowed: boolean;
  IsLikeAllowed: boolean;
  CategoriesIds: number[];
}

export const blankPost = (): PostDto => ({
  Id: 0,
  Title: '',
  Body: '',
  Visibility: PostVisibility.Members,
  Status: PostStatus.All,
  ImageLibraryFile: null,
  PublishedOn: null,
  NotifyMembers: false,
  IsCommentsAllowed: false,
  IsLikeAllowed: false,
  CategoriesIds: [],
});

export interface PostReactions {
  LikedCount: number;
  CommentCount: number;
  IsCurrentUserLiked: boolean;
}

export interface PostVm extends PostReactions {
  Model: PostDto;
  CreationDate: string | null;
  /** In the public answer only, as is the logo. */
  ServiceName?: string;
  ServiceLogoPath?: string;
}

export interface PostListItemVm
  extends
    PostReactions,
    Pick<PostDto, 'Title' | 'Body' | 'PublishedOn' | 'Status' | 'Visibility' | 'IsCommentsAllowed' | 'IsLikeAllowed'> {
  ScrambledId: string;
  PostImage: { Path: string } | null;
  CreationDate: string;
}

export interface PostCommentVm {
  CommentId: number;
  Comment: string;
  Date: string;
  MemberName: string;
  IsCurrentUserComment: boolean;
}

export interface CategoryDto {
  Id: number;
  Name: string;
}

export interface PostsFilterDto {
  /** "YYYY-MM-DD", or empty for none. */
  FromDate: string;
  ToDate: string;
  Page: number;
  PageSize: number;
  Status: PostStatus;
  SearchText: string;
  CategoriesIds: number[];
}
