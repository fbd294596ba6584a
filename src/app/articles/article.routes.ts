import type { Routes } from '@angular/router';
import { QueryStrings } from '@app/core/constants/addresses';
import { forStaff } from '@app/core/start/for-staff';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { BlogListComponent } from './list/blog-list.component';
import { PostEditorMode } from './post-records';

const article = `:${QueryStrings.blogId}`;
const editor = (path: string, mode: PostEditorMode) =>
  forStaff({
    path,
    data: { mode },
    canDeactivate: [CanDeactivateGuard],
    loadComponent: () => import('./editor/manage-blog.component').then((file) => file.ManageBlogComponent),
  });

export const articleRoutes: Routes = [
  { path: '', component: BlogListComponent },
  editor('add', PostEditorMode.Add),
  editor(article, PostEditorMode.view),
  editor(`${article}/edit`, PostEditorMode.Edit),
  editor(`${article}/duplicate`, PostEditorMode.Duplicate),
];
