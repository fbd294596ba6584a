import { TestBed } from '@angular/core/testing';
import { playServer } from '@app/core/testing/data-layer';
import { provideTexts } from '@app/core/translate/translation.module';
import { ResetPasswordComponent } from './reset-password.component';

it('sends no password that is empty, short, too simple for the church or typed in two ways', () => {
  history.replaceState(null, '', '/Account/ResetPassword?uid=7&t=a%2Bb');
  const server = playServer(provideTexts());
  const page = TestBed.createComponent(ResetPasswordComponent);
  page.detectChanges();
  const send = (NewPassword: string, ConfirmNewPassword = NewPassword) => {
    page.componentInstance.model.formModel.patchValue({ NewPassword, ConfirmNewPassword });
    page.componentInstance.resetPassword();
    return server.requests('Account/ResetPassword').map(({ request }) => request.body);
  };
  expect(send('')).toEqual([]);
  const { request } = server.answer('ValidateUserToken', true);
  expect(request.body).toEqual({ UserId: 7, Token: 'a+b' });
  expect(send('sundaymorning')).toEqual([]);
  expect(send('Sunday-2027', 'Sunday-2028')).toEqual([]);
  // Copied with a blank behind it, which the first field has lost when it was left.
  expect(send('Sunday-2027', 'Sunday-2027 ')).toEqual([
    { NewPassword: 'Sunday-2027', ConfirmNewPassword: 'Sunday-2027', UserId: '7', PasswordResetToken: 'a+b' },
  ]);
});
