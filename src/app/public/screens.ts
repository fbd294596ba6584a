export { CreateAccountBtnModule } from './create-account/create-account-btn.module';
export { GuestComponent } from './guest/guest.component';
export { GuestModule } from './guest/guest.module';
export { PublicLayoutComponent } from './layout/public-layout.component';
export { RegisterFormComponent } from './register/register-form.component';
