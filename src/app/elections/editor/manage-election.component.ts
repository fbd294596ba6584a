/*
 * Runs the dialog in which an election is created, edited, paused, activated or deleted. For an
 * existing one the settings are loaded first and split into the form's value, the status and the
 * church admins. Saving joins the form's value with savedChurchAdmins, and changes are announced
 * through ModalCommunication so that other screens can follow. In a diocese the churches are
 * edited in a second view on a copy, which keepChurchAdmins takes over.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { switchMap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
import { objectDeepCopy } from '@app/core/base/values';
import type { KeyValue } from '@app/core/data/key-value';
import { ElectionStatus, EntityChangeType } from '@app/core/enums/enums';
import { pressCount } from '@app/core/layers/press-count';
import { Globals } from '@app/core/state/globals';
import { DateUtility } from '@app/core/utilities/date.utility';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ElectionService } from '../election.service';
import { statusSwitchOf } from '../election-status';
import { type ChurchAdminsDto, ELECTION_DAYS, type ElectionDto, type ElectionSettingsVm } from '../records/election';
import { ElectionChurchAdminsComponent } from './election-church-admins.component';
import { type ElectionFormValue, ManageElectionFormComponent } from './manage-election-form.component';

/** Creates or edits an election; in a diocese its second view chooses the churches and their admins. */
@Component({
  imports: [
    ElectionChurchAdminsComponent,
    ManageElectionFormComponent,
    MobileActionDirective,
    ModalTemplateComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-election.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageElectionComponent implements OnInit {
  protected readonly model = {
    selectedElectionId: 0,
    isEdit: false,
    electionDto: null as ElectionFormValue | null,
    status: null as ElectionStatus | null,
    isChurchesVisible: !!inject(Globals).isDiocese,
    accountChurches: null as KeyValue<number, string>[] | null,
    /** What a save sends. */
    savedChurchAdmins: [] as ChurchAdminsDto[],
    /** The panel's working copy. */
    churchAdmins: [] as ChurchAdminsDto[],
    mainChurchAdmins: null as ChurchAdminsDto | null,
    isChurchAdminsMode: false,
  };

  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly pressCount = pressCount;
  protected readonly statusSwitchOf = statusSwitchOf;
  /**
   * The election as it was loaded, in the format that a save sends. It is set by show and is the
   * base against which an edit is compared.
   */
  private opened?: ElectionDto;
  private readonly dateUtility = inject(DateUtility);
  private readonly service = inject(ElectionService);
  private readonly hub = inject(ModalCommunication);
  private readonly form = viewChild.required(ManageElectionFormComponent);
  /**
   * Not required, unlike the form: the panel may be absent, and the query then gives undefined.
   */
  private readonly panel = viewChild(ElectionChurchAdminsComponent);

  /**
   * Has to run before ngOnInit, which reads isEdit. '12' opens election 12 for editing; an empty
   * or non-numeric text gives 0, which means a new election.
   */
  setUrl(url: string): void {
    this.model.selectedElectionId = Number(url) || 0;
    this.model.isEdit = this.model.selectedElectionId > 0;
  }

  closeDialog(): void {}

  ngOnInit(): void {
    const { model } = this;
    if (model.isEdit) {
      // Settings that come back empty leave nothing to edit, so closeDialog is called instead.
      const show = (settings?: ElectionSettingsVm | null) => (settings ? this.show(settings) : this.closeDialog());
      this.requests.loadRecord(this.service.getElectionSettings(model.selectedElectionId), show);
    }
    // Outside a diocese there is one main church. Its entry is suggested only if none is set, as
    // this answer and the settings may come in either order and the stored admins must win.
    if (!model.isChurchesVisible) this.withChurches(() => (model.mainChurchAdmins ??= this.firstEntry()[0] ?? null));
  }

  protected openChurchAdmins(): void {
    const { model } = this;
    model.isChurchAdminsMode = true;
    // The panel changes its entries in place, so it gets a deep copy; savedChurchAdmins stays as
    // it was until keepChurchAdmins runs.
    model.churchAdmins = objectDeepCopy(model.savedChurchAdmins);
    this.withChurches(() => {
      // An empty panel starts with one suggested church. This has to wait for the account's
      // churches, from which the suggestion is taken.
      if (!model.churchAdmins.length) model.churchAdmins = this.firstEntry();
    });
  }

  protected keepChurchAdmins(): void {
    // getChurches merges repeated churches, so the saved list has one entry for each. Without a
    // panel the earlier list is kept.
    this.model.savedChurchAdmins = this.panel()?.getChurches() ?? this.model.savedChurchAdmins;
    this.model.isChurchAdminsMode = false;
  }

  protected save(): void {
    const value = this.form().getValue();
    // The form has already been told to show what is missing.
    if (!value) return;
    const election = { ...value, ChurchAdmins: this.model.savedChurchAdmins };
    // The result is written into the election object itself, so this must come before the object
    // is sent or compared.
    this.dateUtility.updateDatePropertiesMomentFormat(election, false);
    const typed = election as unknown as ElectionDto;
    // An edit reads the stored election again just before saving and passes on three states: as
    // opened, as typed and as stored now. If the read brings no Model, the typed election takes
    // the place of the stored one. ChurchId and Key are the fields that identify a church entry
    // and a member.
    const update = this.service
      .getElectionSettings(typed.Id)
      .pipe(
        switchMap((stored) =>
          this.service.saveElection(withOwnChanges(this.opened!, typed, stored?.Model ?? typed, ['ChurchId', 'Key'])),
        ),
      );
    this.requests.save(this.model.isEdit ? update : this.service.saveElection(typed), ({ ResultData }) => {
      this.hub.announceElectionsChanged({ action: EntityChangeType.AddOrUpdate, updatedElections: ResultData });
      this.closeDialog();
    });
  }

  protected delete(): void {
    // Taken before the confirmation, so that the request and the announcement name the same
    // election.
    const electionId = this.model.selectedElectionId;
    this.requests.confirmAndSave(
      { msgKey: 'elections.confirmDeleteElection' },
      () => this.service.deleteElection(electionId),
      () => {
        this.hub.announceElectionsChanged({ action: EntityChangeType.Delete, electionId });
        this.closeDialog();
      },
    );
  }

  protected changeStatus(status: ElectionStatus): void {
    const electionId = this.model.selectedElectionId;
    // Runs as the callback of the request, so the shown status doesn't change ahead of it. The
    // dialog stays open, unlike after a save or a delete.
    const changed = () => {
      this.model.status = status;
      this.hub.announceElectionsChanged({ action: EntityChangeType.ChangeStatus, electionId, status });
    };
    this.requests.save(this.service.changeElectionStatus({ Id: electionId, Status: status }), changed, { alongside: true });
  }

  private show({ Model, Status }: ElectionSettingsVm): void {
    const { model } = this;
    // The days are reduced to dates once and used both for the form and for the base of
    // comparison, so that a time in the stored value doesn't look like a change.
    const days = Object.fromEntries(ELECTION_DAYS.map((day) => [day, this.dateUtility.getDateOnly(Model[day])]));
    // A day may come with a time, which the form doesn't send back.
    this.opened = { ...objectDeepCopy(Model), ...days };
    // The same conversion as in save; otherwise untouched days would differ in format from the
    // typed ones.
    this.dateUtility.updateDatePropertiesMomentFormat(this.opened, false);
    model.electionDto = { ...Model, ...days } as unknown as ElectionFormValue;
    model.status = Status;
    // This is the loaded list itself, not a copy, which is one reason why opened is made from a
    // deep copy.
    model.savedChurchAdmins = Model.ChurchAdmins ?? [];
    // A stored entry replaces a suggestion that arrived earlier; without one the suggestion stays.
    model.mainChurchAdmins = model.savedChurchAdmins[0] ?? model.mainChurchAdmins;
  }

  private withChurches(goOn: () => void): void {
    // Once loaded, the churches are kept, and goOn runs at once rather than after a request.
    if (this.model.accountChurches) return goOn();
    this.requests.load(this.service.listElectionAccountChurches(), (churches) => {
      this.model.accountChurches = churches;
      goOn();
    });
  }

  /** The account's first church without admins; nothing where there is no church. */
  private firstEntry(): ChurchAdminsDto[] {
    return (this.model.accountChurches ?? []).slice(0, 1).map(({ Key }) => ({ ChurchId: Key, Members: [] }));
  }
}
