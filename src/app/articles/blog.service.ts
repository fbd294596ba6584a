import { Injectable } from '@angular/core';
import { BaseApiService, type RequestOptions } from '@app/core/data/base-api.service';
import { tellRefusal } from '@app/shared/requests/tell-refusal';
import type { GridDataSource, PaginationFilter } from '@app/shared/table/table-records';
import type { PostCommentVm, PostDto, PostListItemVm, PostsFilterDto, PostVm } from './post-records';
import { readerArea } from './reader-area';

type PostList = GridDataSource<PostListItemVm> | null;

const quiet = { displayNotification: false };

@Injectable({ providedIn: 'root' })
export class BlogService extends BaseApiService {
  constructor() {
    super('BlogService', '');
  }

  getAll(filter: PostsFilterDto) {
    return this.postResultData<PostList>(`${readerArea()}/Post/List`, filter);
  }

  get(postScrambledId: string) {
    return this.getResultData<PostVm | null>(`${readerArea()}/Post/Get`, { postScrambledId });
  }

  create(post: PostDto) {
    return this.postResult(`${readerArea()}/Post/Create`, post);
  }

  update(post: PostDto) {
    return this.postResult(`${readerArea()}/Post/Update`, post);
  }

  delete(postScrambledId: string) {
    return this.postResult(`${readerArea()}/Post/Delete`, postScrambledId);
  }

  getPublicPost(postScrambledId: string) {
    return this.getResultData<PostVm | null>('Public/Post/Get', { postScrambledId });
  }

  getPublicListPosts(churchId: string) {
    return this.getResultData<PostList>('Public/Post/ListPosts', { pnId: churchId });
  }

  likeUnlike(postScrambledId: string) {
    return this.postResult('Core/Post/LikeUnlike', postScrambledId, quiet).pipe(tellRefusal());
  }

  getPostComments(filter: PaginationFilter & { PostScrambledId: string }, showLoading = false) {
    return this.postResultData<GridDataSource<PostCommentVm> | null>(`${readerArea()}/Post/GetPostComments`, filter, {
      displayBlockUI: showLoading,
    });
  }

  addComment(comment: { Comment: string; PostScrambledId: string }, options: RequestOptions) {
    return this.postResult('Core/Post/AddComment', comment, options);
  }

  editComment(comment: Pick<PostCommentVm, 'CommentId' | 'Comment'>) {
    return this.postResult('Core/Post/EditComment', comment);
  }

  deleteComment(CommentId: number) {
    return this.postResult(`Core/Post/DeleteComment/${CommentId}`, null);
  }
}
