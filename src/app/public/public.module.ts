import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { AuthGuard } from '@app/core/guards/auth.guard';
import { LanguageSwitcherResolver } from '@app/core/translate/language-switcher.resolver';
import { ExceptionComponent } from '@app/shared/exception/exception.component';
import { LoginComponent } from './login/login.component';

const routes: Routes = [
  {
    path: '',
    canActivate: [AuthGuard],
    data: { anonymousOnly: true },
    resolve: { language: LanguageSwitcherResolver },
    children: [
      { path: 'guest', redirectTo: 'Account/Login' },
      { path: 'Account/Login', component: LoginComponent },
      { path: ':pnId/Account/Login', component: LoginComponent },
      { path: 'Error/Exception', component: ExceptionComponent },
    ],
  },
];

/** The pages for visitors who are not signed in. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class PublicModule {}
