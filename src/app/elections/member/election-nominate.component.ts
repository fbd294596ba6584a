import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { Store } from '@ngrx/store';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Observable, Subscription } from 'rxjs';
import { LONG_ENOUGH_NAME } from '@app/core/constants/limits';
import { quietly } from '@app/core/data/failures';
import { speak } from '@app/core/heard/spoken';
import { MemberHomeActions } from '@app/member';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import type { AllowedNomineeDto, PicturedPerson } from '../records/member-election';
import { MemberElectionPage } from './member-election-page';
import { PersonCardComponent } from './person-card.component';

const MAX_ALLOWED_NOMINATES = 6;

/** A member names up to six people for the board, once. */
@Component({
  selector: 'pn-election-nominate',
  imports: [
    FieldLabelComponent,
    FormsModule,
    IconComponent,
    MatCheckbox,
    MobileActionDirective,
    PageHeaderComponent,
    PersonCardComponent,
    SrcDirective,
    TranslatePipe,
  ],
  templateUrl: './election-nominate.component.html',
  styleUrls: ['./member-pages.scss', './election-nominate.component.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ElectionNominateComponent extends MemberElectionPage implements GuardedPage {
  protected readonly model = {
    hasNominatedBefore: false,
    /** Whom the member nominated before this visit. */
    nominatedBefore: [] as PicturedPerson[],
    nominatedMembers: [] as AllowedNomineeDto[],
    searchTxt: '',
    searchNomineesResult: [] as AllowedNomineeDto[],
    searchErrorMsg: '',
    /** All slots are filled, or the rest were skipped. */
    isNominationDataReady: false,
    nominationAcknowledge: false,
    isNominationCompleted: false,
  };

  private readonly changes = new UnsavedChanges(() => this.model.nominatedMembers);
  private readonly store = inject(Store);
  private readonly texts = inject(TranslateService);
  private searching?: Subscription;

  canDeactivate(): Observable<boolean> {
    return this.changes.canDeactivate();
  }

  protected get isViewMode(): boolean {
    return this.model.hasNominatedBefore;
  }

  protected get isAllowToSearch(): boolean {
    return LONG_ENOUGH_NAME.test(this.model.searchTxt.trim());
  }

  /** An empty slot is undefined. */
  protected get slots(): (AllowedNomineeDto | undefined)[] {
    const { nominatedMembers, isNominationDataReady } = this.model;
    return isNominationDataReady
      ? nominatedMembers
      : Array.from({ length: MAX_ALLOWED_NOMINATES }, (_, place) => nominatedMembers[place]);
  }

  protected load(): void {
    this.requests.load(this.service.getMemberNominationDetails(this.electionChurchId), (details) => {
      this.model.hasNominatedBefore = !!details?.NominatedMembers?.length;
      this.model.nominatedBefore = details?.NominatedMembers ?? [];
      if (!this.model.hasNominatedBefore) this.askWithoutNames();
    });
  }

  protected search(): void {
    const { model } = this;
    this.searching?.unsubscribe();
    if (!this.isAllowToSearch) {
      model.searchErrorMsg = 'elections.shortestSearch';
      return;
    }
    const question = { SearchText: model.searchTxt.trim(), ElectionChurchId: this.electionChurchId };
    this.searching = this.requests.ask(this.service.getMembersAllowedToBeNominated(question), (found) => {
      const isNew = ({ ElectorId }: AllowedNomineeDto) => !model.nominatedMembers.some((one) => one.ElectorId === ElectorId);
      model.searchNomineesResult = found?.filter(isNew) ?? [];
      const whyNobody = found?.length ? 'elections.memberNominatedErrorMsg' : 'elections.memberNotFoundErrorMsg';
      model.searchErrorMsg = model.searchNomineesResult.length ? '' : whyNobody;
      if (!model.searchErrorMsg) this.say('elections.candidates', model.searchNomineesResult.length);
    });
  }

  protected pick(person: AllowedNomineeDto): void {
    const { model } = this;
    // A second press may come before the page is drawn anew.
    if (model.nominatedMembers.includes(person)) return;
    model.nominatedMembers.push(person);
    this.say('elections.myNominations', person.FullName);
    model.isNominationDataReady = model.nominatedMembers.length === MAX_ALLOWED_NOMINATES;
    this.clearSearch();
  }

  protected skip(): void {
    this.model.isNominationDataReady = true;
    this.clearSearch();
  }

  protected publish(): void {
    const { model, electionChurchId } = this;
    if (!model.nominationAcknowledge) return;
    const ElectorNomineesIds = model.nominatedMembers.map(({ ElectorId }) => ElectorId);
    this.requests.save(this.service.nominate({ ElectionChurchId: electionChurchId, ElectorNomineesIds }), () => {
      model.isNominationCompleted = true;
      this.changes.saved();
      this.store.dispatch(MemberHomeActions.markElectionAsCompleted({ payload: electionChurchId }));
    });
  }

  /** An account that is newer than the nomination doesn't see whom it names, and can't nominate again either. */
  private askWithoutNames(): void {
    this.requests.ask(this.service.getMemberElections(false).pipe(quietly()), (home) => {
      const own = home?.Elections?.find(({ ElectionChurchId }) => ElectionChurchId === this.electionChurchId);
      this.model.hasNominatedBefore = !!own?.IsNominationCompleted;
    });
  }

  private say(key: string, value: string | number): void {
    speak(this.texts.instant('common.labelled', { label: this.texts.instant(key), value }));
  }

  private clearSearch(): void {
    this.searching?.unsubscribe();
    Object.assign(this.model, { searchTxt: '', searchNomineesResult: [], searchErrorMsg: '' });
  }
}
