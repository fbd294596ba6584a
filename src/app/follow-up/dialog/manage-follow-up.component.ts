import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatDialogRef } from '@angular/material/dialog';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, map, type Observable, of, switchMap } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import { withOwnChanges } from '@app/core/base/own-changes';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { MemberService } from '@app/people';
import { AutocompleteMultiselectComponent } from '@app/shared/autocomplete-multiselect/autocomplete-multiselect.component';
import type { AutocompleteSearchRequest } from '@app/shared/autocomplete-multiselect/autocomplete-search-request';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { TimePickerComponent } from '@app/shared/controls/date-and-time/time-picker.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { FieldErrorComponent } from '@app/shared/error/field-error.component';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { Validators } from '@app/shared/forms/validators';
import { ReplacedText } from '@app/shared/guards/replaced-text';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { RecordInfoComponent } from '@app/shared/record-info/record-info.component';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { FollowUpService } from '../follow-up.service';
import type { FollowUpActionVm, FollowUpDto, FollowUpPageVm } from '../records/follow-up-records';
import { FollowUpActionsComponent } from './follow-up-actions.component';
import type { ManageFollowUpDialogData, NamedPerson } from './manage-follow-up-dialog-data';

/** The step of the time pickers, and how long a follow-up takes at least. */
const MINUTES = 30;
/** More people than this are counted instead of named. */
const MOST_NAMED = 50;

const isMidnight = (time: Date | null) => !time?.getHours() && !time?.getMinutes();

/** Adds follow-ups for one person or many, shows one, and edits it. */
@Component({
  selector: 'pn-manage-followUp',
  imports: [
    AutocompleteMultiselectComponent,
    ComboBoxComponent,
    DatePickerComponent,
    FieldErrorComponent,
    FieldLabelComponent,
    FollowUpActionsComponent,
    IconComponent,
    MatCheckbox,
    MatFormFieldModule,
    MatInput,
    MobileActionDirective,
    ModalTemplateComponent,
    ReactiveFormsModule,
    RecordInfoComponent,
    ScrollToInvalidControlDirective,
    SelectComponent,
    SkeletonComponent,
    TimePickerComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-follow-up.component.html',
  styleUrl: './manage-follow-up.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageFollowUpComponent extends OperationDialog<ManageFollowUpDialogData> implements OnInit {
  private readonly url = inject(UrlUtility);
  private readonly dateUtility = inject(DateUtility);
  readonly model = {
    followUp: null as FollowUpPageVm | null,
    isReadOnly: !!this.data.isViewMode,
    minEndTime: null as Date | null,
    membersCountGreaterThan50: false,
    displayManageFollowupActions: false,
  };
  readonly form = inject(NonNullableFormBuilder).group({
    ActionId: null as number | null,
    Date: [null as Date | null, Validators.requiredValidators],
    FollowTypeId: 0,
    FollowerId: [null as number | null, Validators.requiredValidators],
    Id: 0,
    IsDone: false,
    MemberId: 0,
    Notes: '',
    selectedMembers: [[] as NamedPerson[], Validators.requiredValidators],
    StartTime: [this.today, Validators.requiredValidators],
    EndTime: [this.today, Validators.requiredValidators],
  });

  protected readonly timePickerInterval = MINUTES;
  protected readonly rights = inject(PermissionService).holders.followUp;
  protected readonly isNew = !this.data.isEditMode && !this.data.isViewMode;
  private readonly idInUrl = this.data.url && !this.data.filter ? this.url.getIdInQueryString(this.data.url) : 0;
  protected readonly familyMembers = (this.isNew && this.idInUrl && this.data.familyMembers) || [];
  private readonly service = inject(FollowUpService);
  private readonly people = inject(MemberService);
  private readonly api = inject(ApiService);
  private readonly hub = inject(ModalCommunication);
  private readonly notes = new ReplacedText();
  private opened?: FollowUpDto;

  constructor() {
    super();
    inject(MatDialogRef).disableClose = true;
  }

  protected get headerTextKey(): string {
    if (this.model.displayManageFollowupActions) return 'followUp.followUpAction.action';
    if (this.isNew) return 'member.addFollowUp';
    return this.model.isReadOnly ? 'common.details' : 'followUp.editfollowUp';
  }

  protected get isStartEndTimeHidden(): boolean {
    const { StartTime, EndTime } = this.form.controls;
    return this.model.isReadOnly && isMidnight(StartTime.value) && isMidnight(EndTime.value);
  }

  protected get familyNotChosen(): NamedPerson[] {
    const chosen = this.form.controls.selectedMembers.value;
    return this.familyMembers.filter(({ Key }) => !chosen.some((person) => Number(person.Key) === Number(Key)));
  }

  private get today(): Date | null {
    return this.dateUtility.getDateOnly(new Date());
  }

  ngOnInit(): void {
    const { url = '', filter, members = [] } = this.data;
    const asked = this.isNew
      ? { page: this.service.newFollowUp(), people: filter ? this.api.postData<NamedPerson[] | null>(url, filter) : of(members) }
      : { page: this.service.editFollowUp(this.idInUrl), people: of(null) };
    this.requests.loadRecord(forkJoin(asked), ({ page, people }) =>
      page ? this.show(page, people ?? page.LiteMembers) : this.closeDialog(),
    );
  }

  protected searchPeople({ txt, answerWith }: AutocompleteSearchRequest<NamedPerson>): void {
    answerWith(this.people.listLightMembers(txt));
  }

  protected includeFamilyMembers(): void {
    const { selectedMembers } = this.form.controls;
    selectedMembers.setValue([...selectedMembers.value, ...this.familyNotChosen]);
  }

  /** What lies in the past is being written down afterwards, so it is done. */
  protected onDatePickerChanged(day: Date | null): void {
    const date = this.dateUtility.getDateOnly(day);
    this.form.patchValue({ Date: date, IsDone: !!date && date < this.today! });
  }

  /** The end goes along within the day. */
  protected onTimePickerStartChanged(start: Date | null): void {
    if (!start) return;
    // The form still holds the former start.
    const { StartTime: from, EndTime: to } = this.form.getRawValue();
    const earliest = (this.model.minEndTime = this.dateUtility.addMinutesToDate(new Date(start), MINUTES));
    const end = new Date(Number(start) + Number(to) - Number(from));
    const isKept = !isMidnight(from) && end > earliest && end.getDate() === start.getDate();
    this.form.patchValue({ EndTime: isKept ? end : earliest });
  }

  protected actionsChanged(actions: FollowUpActionVm[]): void {
    const { ActionId } = this.form.controls;
    this.model.followUp!.FollowupActions = actions;
    if (!actions.some(({ Id }) => Id === ActionId.value)) ActionId.setValue(null);
    this.hub.announceFollowUpActionChanged(actions);
  }

  protected startEditing(): void {
    this.model.isReadOnly = false;
    this.form.enable();
    this.form.controls.selectedMembers.disable();
  }

  protected addUpdateFollowUp(): void {
    if (!this.form.valid) return;
    const followUp = this.written(this.form.getRawValue());
    this.perform(this.isNew ? this.service.addFollowUp(followUp) : this.update(followUp), () => this.finish());
  }

  protected deleteFollowUp(): void {
    const deletion = () => this.service.deleteFollowUp(this.form.controls.Id.value);
    this.requests.confirmAndSave({ msgKey: 'common.DeleteConfirmation' }, deletion, () => this.finish());
  }

  private show(page: FollowUpPageVm, people: NamedPerson[]): void {
    // A new one has no times unless the caller gives them.
    const values = this.isNew ? { ...page.Model, StartTime: '', EndTime: '', ...this.data.options } : page.Model;
    this.form.patchValue(this.valuesOf(values, people));
    this.opened = this.written(this.form.getRawValue());
    if (this.model.isReadOnly) this.form.disable();
    else if (this.idInUrl && !this.familyMembers.length) this.form.controls.selectedMembers.disable();
    this.model.membersCountGreaterThan50 = !!this.data.filter && people.length > MOST_NAMED;
    this.model.followUp = page;
  }

  /** What a colleague has changed meanwhile stays; their notes are asked about. */
  private update(here: FollowUpDto): Observable<JsonActionResult> {
    const opened = this.opened!;
    const stored = this.service
      .editFollowUp(here.Id)
      .pipe(map((page) => (page ? this.written(this.valuesOf(page.Model, page.LiteMembers)) : here)));
    const send = (newest: FollowUpDto) =>
      this.service.updateFollowUp(withOwnChanges(opened, here, newest, ['Id'], [['StartTime', 'EndTime']]));
    return this.notes.newest(stored, ({ Notes }) => Notes, opened.Notes, here.Notes).pipe(switchMap(send));
  }

  /** A follow-up as the form holds it. */
  private valuesOf(followUp: FollowUpDto, people: NamedPerson[]) {
    const moment = (text: string): Date | null => this.dateUtility.parseJsonDate(text || null);
    return {
      ...followUp,
      Date: moment(followUp.Date),
      StartTime: moment(followUp.StartTime) ?? this.today,
      EndTime: moment(followUp.EndTime) ?? this.today,
      FollowerId: followUp.FollowerId || null,
      Notes: followUp.Notes ?? '',
      selectedMembers: [...people],
    };
  }

  /** What the form holds as it is sent. */
  private written(values: ReturnType<typeof this.form.getRawValue>): FollowUpDto {
    const text = (moment: Date | null) => this.dateUtility.getDateTimeMomentFormat(moment)!;
    return {
      ...values,
      Date: text(values.Date),
      StartTime: text(values.StartTime),
      EndTime: text(values.EndTime),
      Notes: values.Notes.trim(),
      SelectedMemberIds: values.selectedMembers.map(({ Key }) => Number(Key)),
    };
  }

  private finish(): void {
    this.closeDialog();
    this.hub.announceFollowUpChanged();
    this.data.callBackAfterCreate?.();
  }
}
