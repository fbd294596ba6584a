export { BlogService } from './blog.service';
export { PostStatus, PostVisibility, type PostVm } from './post-records';
