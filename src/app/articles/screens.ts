export { NotAvailablePostComponent } from './view/not-available-post.component';
export { ViewPostComponent } from './view/view-post.component';
