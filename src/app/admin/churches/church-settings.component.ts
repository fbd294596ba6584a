import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, ViewChild } from '@angular/core';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { first, Observable } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { BaseComponent } from '@app/core/base/base-component';
import { isAccepted } from '@app/core/data/json-action-result';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { ChurchEditVm } from '../records/church';
import { ChurchesActions } from './churches.actions';
import { ManageChurchFormComponent } from './manage-church-form.component';

/** The church that the current church service belongs to. */
@Component({
  imports: [ManageChurchFormComponent, MobileActionDirective, TranslatePipe],
  template: `@if (data) {
    <section class="pn-card">
      <pn-manage-church-form #manageChurchForm [displayEmailSettings]="true" [data]="data" />
      <button
        type="button"
        class="btn btn-primary mt-4 d-none d-lg-inline-flex"
        mobileAction="save"
        (click)="saveChurch(manageChurchForm)"
      >
        {{ 'manageMemberFields.save' | translate }}
      </button>
    </section>
  }`,
  styles: 'section { max-inline-size: 46rem; margin-inline: auto; }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChurchSettingsComponent extends BaseComponent implements GuardedPage, OnInit {
  @ViewChild(ManageChurchFormComponent) private readonly form?: ManageChurchFormComponent;
  protected data: ChurchEditVm | null = null;

  private readonly account = inject(AccountService);
  private readonly store = inject(Store);
  private readonly actions$ = inject(Actions);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly changes = new UnsavedChanges(() => !!this.form?.isChanged);

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.requests.load(this.account.editCurrentChurch<ChurchEditVm | null>(), (data) => (this.data = data));
  }

  canDeactivate(): Observable<boolean> {
    return this.changes.canDeactivate();
  }

  protected saveChurch(form: ManageChurchFormComponent): void {
    const church = form.getChurchIfValid();
    if (!church) return;
    this.requests.listen(
      this.actions$.pipe(ofType(ChurchesActions.saved, ChurchesActions.saveUnanswered), first()),
      (outcome) => {
        if ('payload' in outcome && isAccepted(outcome.payload)) form.opened = church;
      },
    );
    this.store.dispatch(ChurchesActions.save({ payload: church, opened: form.opened }));
  }
}
