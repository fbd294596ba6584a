import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Routes } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { RegisterFormComponent } from '@app/public/screens';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';

/** The sign-up form, with which a signed-in user adds a ministry. */
@Component({
  selector: 'pn-register-modal',
  imports: [ModalTemplateComponent, RegisterFormComponent, TranslatePipe],
  template: `<pn-modalTemplate hideActions>
    <ng-container ngProjectAs="[title]">{{ 'register.AddNewService' | translate }}</ng-container>
    <pn-register content [isLoggedIn]="true" (added)="closeDialog()" />
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RegisterModalComponent implements ModalPage {
  setUrl(): void {}
  closeDialog(): void {}
}

export const registerModalRoutes: Routes = [modalRoute(RegisterModalComponent, { size: 'md' })];
