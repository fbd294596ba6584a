import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { ofType } from '@ngrx/effects';
import { Actions } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { first } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { isAccepted } from '@app/core/data/json-action-result';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { ChurchEditVm } from '../records/church';
import { ChurchesActions } from './churches.actions';
import { ManageChurchFormComponent } from './manage-church-form.component';

/** Adds a church to a diocese or edits one. */
@Component({
  imports: [ManageChurchFormComponent, DialogActionsComponent, ModalTemplateComponent, TranslatePipe],
  template: `<pn-modalTemplate disableBackUrlButton>
    <ng-container ngProjectAs="[title]">{{
      (model.selectedChurchId ? 'services.editChurch' : 'services.addChurch') | translate
    }}</ng-container>
    <pn-manage-church-form #manageChurchForm content [data]="model.data" />
    <pn-dialog-actions actions [isBusy]="model.isSaving" (cancelled)="closeDialog()" (confirmed)="saveChurch(manageChurchForm)" />
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageChurchComponent implements ModalPage, OnInit {
  protected readonly model = { selectedChurchId: '', data: null as ChurchEditVm | null, isSaving: false };

  private readonly account = inject(AccountService);
  private readonly store = inject(Store);
  private readonly actions$ = inject(Actions);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  closeDialog(): void {}

  setUrl(id: string): void {
    this.model.selectedChurchId = id === '0' ? '' : id;
  }

  ngOnInit(): void {
    const close = () => this.closeDialog();
    const request = this.account.editChurch<ChurchEditVm | null>(this.model.selectedChurchId);
    this.requests.loadRecord(request, (data) => (data ? (this.model.data = data) : close()));
  }

  protected saveChurch(form: ManageChurchFormComponent): void {
    const church = form.getChurchIfValid();
    if (!church || this.model.isSaving) return;
    this.model.isSaving = true;
    this.requests.listen(
      this.actions$.pipe(ofType(ChurchesActions.saved, ChurchesActions.saveUnanswered), first()),
      (outcome) => {
        this.model.isSaving = false;
        if ('payload' in outcome && isAccepted(outcome.payload)) this.closeDialog();
      },
    );
    this.store.dispatch(ChurchesActions.save({ payload: church, opened: form.opened }));
  }
}
