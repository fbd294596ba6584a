export { CreateAccountBtnComponent } from './create-account/create-account-btn.component';
