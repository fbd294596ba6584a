import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import type { Subscription } from 'rxjs';
import { BaseViewManager } from '@app/core/base/base-manager';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { DateUtility } from '@app/core/utilities/date.utility';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ManageConfessionCommunicationService } from '../manage-confession-communication.service';
import type { ConfessionDto } from '../records/confession-records';
import { WaitingService } from '../waiting.service';
import { PERSON_KEY } from './editor-address';
import type { NewConfessionComponent } from './new-confession.component';

type Notes = Pick<ConfessionDto, 'Notes' | 'SelectedSpiritualExerciseIds'>;
const NO_NOTES: Notes = { Notes: null, SelectedSpiritualExerciseIds: [] };

export class NewConfessionManager extends BaseViewManager<NewConfessionComponent> {
  readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly url = inject(UrlUtility);
  private readonly dateUtility = inject(DateUtility);
  private readonly service = inject(WaitingService);
  private readonly hub = inject(ModalCommunication);
  private readonly changes = inject(ManageConfessionCommunicationService);
  private readonly router = inject(Router);
  /** What the last confession of a person has put into the form. */
  private given: Notes & { memberId?: number } = NO_NOTES;
  private summaryRequest?: Subscription;

  open(url: string): void {
    const { model } = this.view;
    const memberId = Number(this.url.getParameterByName(PERSON_KEY, url));
    model.confessionId = Number(this.url.getParameterByName(QueryStrings.confessionId, url)) || 0;
    model.isEditMode = url.includes(Actions.Confession.Confessions.updateConfessionUrl);
    if (model.isEditMode) this.getConfessionDetails();
    else if (memberId > 0) {
      model.disableMemberName = true;
      this.onChangeConfessionMembersComboBox(memberId);
    }
  }

  /** One person's notes must never stand under another's name, however late an answer comes or if none does. */
  onChangeConfessionMembersComboBox(memberId: number | null): void {
    const { model } = this.view;
    this.summaryRequest?.unsubscribe();
    model.confession.MemberId = memberId;
    model.memberConfessionInformationVm = null;
    if (!memberId) return;
    if (this.given.memberId !== memberId) this.takeBackNotes();
    this.summaryRequest = this.requests.load(this.service.getMemberLastConfessionInfromation(memberId), (summary) => {
      if (!summary || !('Confens' in summary)) return;
      model.memberConfessionInformationVm = summary;
      this.offerNotes(memberId, summary);
    });
  }

  addUpdateConfession(): void {
    const { confession: typed, isEditMode, confessionId } = this.view.model;
    const ConfessionDate = this.dateUtility.getDateMomentFormat(typed.ConfessionDate);
    if (!typed.MemberId || !ConfessionDate) return;
    const confession: ConfessionDto = {
      MemberId: typed.MemberId,
      ConfessionDate,
      Notes: typed.Notes?.trim() ?? null,
      SelectedSpiritualExerciseIds: typed.SelectedSpiritualExerciseIds,
      NextConfessionDate: this.dateUtility.getDateMomentFormat(typed.NextConfessionDate),
    };
    this.requests.save(
      isEditMode
        ? this.service.updateConfession({ ...confession, Id: confessionId })
        : this.service.createNewConfession(confession),
      () => this.callBackConfession(),
    );
  }

  /** Without the record the dialog closes: its empty form would be saved over the confession. */
  private getConfessionDetails(): void {
    const { view } = this;
    view.model.disableMemberName = true;
    const show = (stored?: ConfessionDto | null) => {
      if (!stored) return view.closeDialog();
      const { MemberId, ConfessionDate, NextConfessionDate, Notes, SelectedSpiritualExerciseIds: ids } = stored;
      const notes = { Notes, SelectedSpiritualExerciseIds: ids ?? [] };
      Object.assign(view.model.confession, { MemberId: Number(MemberId), ConfessionDate, NextConfessionDate, ...notes });
    };
    this.requests.loadRecord(this.service.getConfessionDetails(view.model.confessionId), show);
  }

  /** What was typed before the answer came stays. */
  private offerNotes(memberId: number, { Notes, SelectedSpiritualExerciseIds: ids }: Notes): void {
    const { confession } = this.view.model;
    this.given = { ...NO_NOTES, memberId };
    if (!confession.Notes?.trim()) confession.Notes = this.given.Notes = Notes;
    if (!confession.SelectedSpiritualExerciseIds.length)
      confession.SelectedSpiritualExerciseIds = this.given.SelectedSpiritualExerciseIds = ids ?? [];
  }

  /** What was added to them stays; where they were changed, nobody can tell the two apart. */
  private takeBackNotes(): void {
    const { confession } = this.view.model;
    const { Notes: given, SelectedSpiritualExerciseIds: ids } = this.given;
    if (given) confession.Notes = confession.Notes?.includes(given) ? confession.Notes.replace(given, '').trim() : null;
    confession.SelectedSpiritualExerciseIds = confession.SelectedSpiritualExerciseIds.filter((id) => !ids.includes(id));
    this.given = NO_NOTES;
  }

  private callBackConfession(): void {
    this.view.closeDialog();
    if (this.router.url.includes(Actions.Confession.confessionsWaiting.pageUrl)) this.hub.announcerefreshWaitingList();
    this.changes.announceConfessionChanged();
  }
}
