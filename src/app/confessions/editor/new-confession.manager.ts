import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { map, type Observable, type Subscription, switchMap } from 'rxjs';
import { BaseViewManager } from '@app/core/base/base-manager';
import { withOwnChanges } from '@app/core/base/own-changes';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { DateUtility } from '@app/core/utilities/date.utility';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ReplacedText } from '@app/shared/guards/replaced-text';
import { askBeforeLoss } from '@app/shared/guards/unsaved-changes';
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
  private readonly notes = new ReplacedText();
  private opened?: ConfessionDto;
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
    if (this.given.memberId !== memberId && !this.takeBackNotes()) return this.askForNotes(memberId);
    this.summaryRequest = this.requests.load(this.service.getMemberLastConfessionInfromation(memberId), (summary) => {
      if (!summary || !('Confens' in summary)) return;
      model.memberConfessionInformationVm = summary;
      this.offerNotes(memberId, summary);
    });
  }

  addUpdateConfession(): void {
    const { confession: typed, isEditMode, confessionId: Id } = this.view.model;
    if (!typed.MemberId || !typed.ConfessionDate) return;
    const confession = this.written(typed);
    const request = isEditMode ? this.update(Id, confession) : this.service.createNewConfession(confession);
    this.requests.save(request, () => this.callBackConfession());
  }

  /** What a colleague has changed meanwhile stays; their notes are asked about. */
  private update(Id: number, here: ConfessionDto): Observable<JsonActionResult> {
    const opened = this.opened!;
    const stored = this.service.getConfessionDetails(Id).pipe(map((one) => (one ? this.written(one) : here)));
    return this.notes
      .newest(stored, ({ Notes }) => Notes, opened.Notes, here.Notes)
      .pipe(switchMap((newest) => this.service.updateConfession({ ...withOwnChanges(opened, here, newest), Id })));
  }

  /** A confession of the form or of the service as it is sent. */
  private written(confession: NewConfessionComponent['model']['confession']): ConfessionDto {
    return {
      MemberId: Number(confession.MemberId),
      ConfessionDate: this.dateUtility.getDateMomentFormat(confession.ConfessionDate)!,
      Notes: confession.Notes?.trim() ?? null,
      SelectedSpiritualExerciseIds: confession.SelectedSpiritualExerciseIds ?? [],
      NextConfessionDate: this.dateUtility.getDateMomentFormat(confession.NextConfessionDate),
    };
  }

  /** Without the record the dialog closes: its empty form would be saved over the confession. */
  private getConfessionDetails(): void {
    const { view } = this;
    view.model.disableMemberName = true;
    const show = (stored?: ConfessionDto | null) => {
      if (!stored) return view.closeDialog();
      this.opened = this.written(stored);
      const { MemberId, ConfessionDate, NextConfessionDate, Notes, SelectedSpiritualExerciseIds: ids } = stored;
      const notes = { Notes, SelectedSpiritualExerciseIds: ids ?? [] };
      Object.assign(view.model.confession, { MemberId: Number(MemberId), ConfessionDate, NextConfessionDate, ...notes });
    };
    this.requests.loadRecord(this.service.getConfessionDetails(view.model.confessionId), show);
  }

  /** What was typed before the answer came stays. */
  private offerNotes(memberId: number, { Notes, SelectedSpiritualExerciseIds: ids }: Notes): void {
    const { confession } = this.view.model;
    // Somebody who was chosen again has given theirs already.
    if (this.given.memberId === memberId) return;
    this.given = { ...NO_NOTES, memberId };
    if (!confession.Notes?.trim()) confession.Notes = this.given.Notes = Notes;
    if (!confession.SelectedSpiritualExerciseIds.length)
      confession.SelectedSpiritualExerciseIds = this.given.SelectedSpiritualExerciseIds = ids ?? [];
  }

  /** What was added to them stays. False where they were rewritten: nobody can tell the two apart. */
  private takeBackNotes(): boolean {
    const { confession } = this.view.model;
    const [given, notes] = [this.given.Notes?.trim(), confession.Notes?.trim() ?? ''];
    if (given?.includes(notes)) confession.Notes = null;
    else if (given && !notes.includes(given)) return false;
    else if (given) confession.Notes = notes.replace(given, '').trim();
    const { SelectedSpiritualExerciseIds: ids } = this.given;
    confession.SelectedSpiritualExerciseIds = confession.SelectedSpiritualExerciseIds.filter((id) => !ids.includes(id));
    this.given = NO_NOTES;
    return true;
  }

  /** Whoever wants to keep the rewritten notes stays with the person whose notes they were. */
  private askForNotes(memberId: number): void {
    const { given } = this;
    this.requests.listen(askBeforeLoss(), (isDropped) => {
      if (isDropped) this.view.model.confession.Notes = null;
      this.onChangeConfessionMembersComboBox(isDropped ? memberId : given.memberId!);
    });
  }

  private callBackConfession(): void {
    this.view.closeDialog();
    if (this.router.url.includes(Actions.Confession.confessionsWaiting.pageUrl)) this.hub.announcerefreshWaitingList();
    this.changes.announceConfessionChanged();
  }
}
