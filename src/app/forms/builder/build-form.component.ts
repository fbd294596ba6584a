import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Injector,
  OnInit,
  ViewChild,
  viewChild,
} from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, firstValueFrom, Observable, of, switchMap } from 'rxjs';
import { objectDeepCopy } from '@app/core/base/values';
import { Actions } from '@app/core/constants/actions';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { AttachmentType, ControlType, MemberFieldKey } from '@app/core/enums/enums';
import { escapeHtml } from '@app/core/translate/escape-values';
import { TranslateService } from '@app/core/translate/translate.service';
import { getColorVariables } from '@app/core/utilities/theme-color';
import { BuilderService } from '@app/pages';
import { BuilderComponent } from '@app/pages/screens';
import { ImageUploaderComponent } from '@app/shared/custom-fields/files/image-uploader.component';
import { askToConfirm } from '@app/shared/dialogs/loaded-dialogs';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { finishTyping } from '@app/shared/guards/finish-typing';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { isSaveHeldUp } from '@app/shared/requests/unfinished-fields';
import { FormFieldsService } from '../fields/form-fields.service';
import { FormShareComponent } from '../form-share.component';
import { FormsService } from '../forms.service';
import {
  defaultFormSettings,
  FormBuilderEditVm,
  FormBuilderInitVm,
  FormDto,
  FormFieldDto,
  FormProfileFieldVm,
  SavedForm,
} from '../records/form-records';
import { SubmissionsFilter } from '../records/submission-records';
import { FormBuilderService } from './form-builder.service';
import { FormFieldsBuilderService } from './form-fields-builder.service';
import { FormSettingsComponent } from './form-settings.component';
import { copyOf, formToSave, withOwnFields } from './form-to-save';

export enum FormBuilderState {
  MainContent,
  ThanksMessage,
  FormUrl,
}

/** Creates, edits or copies a form: its fields, its settings and, for a new one, its link. */
@Component({
  imports: [
    BuilderComponent,
    FormSettingsComponent,
    FormShareComponent,
    FormsModule,
    IconComponent,
    ImageUploaderComponent,
    MatFormFieldModule,
    MatInput,
    MobileActionDirective,
    ModalTemplateComponent,
    ScrollToInvalidControlDirective,
    TranslatePipe,
  ],
  templateUrl: './build-form.component.html',
  providers: [FormBuilderService, { provide: BuilderService, useClass: FormFieldsBuilderService }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BuildFormComponent implements ModalPage, OnInit {
  readonly model = {
    formId: 0,
    isCopyForm: false,
    isLoaded: false,
    formState: FormBuilderState.MainContent,
    formDto: {
      ...defaultFormSettings(),
      Id: 0,
      HeaderPhotoAttachment: { AltText: '' },
      FormFields: [],
      DependencyFields: [],
    } as FormDto,
    saved: null as SavedForm | null,
    submissionsCount: 0,
    members: [] as KeyValue<number, string>[],
    profileFields: [] as FormProfileFieldVm[],
  };
  protected readonly states = FormBuilderState;
  protected readonly excludeItems = [ControlType.section];
  protected readonly bannerOptions = {
    uploadUrl: Actions.Core.Forms.uploadPhotoUrl,
    attachmentType: AttachmentType.FormHeaderPhoto,
    hasAltText: true,
    addImgTextKey: 'forms.addBannerImage',
    dimensions: { x: 500, y: 130 },
  };
  protected readonly requests = new ScreenRequests(inject(DestroyRef));

  @ViewChild(BuilderComponent) protected readonly builder?: BuilderComponent<FormFieldDto>;
  protected readonly banner = viewChild(ImageUploaderComponent);
  @ViewChild(FormSettingsComponent) private readonly settings?: FormSettingsComponent;
  private readonly service = inject(FormBuilderService);
  private readonly fields = inject(FormFieldsService);
  private readonly translate = inject(TranslateService);
  private readonly hub = inject(ModalCommunication);
  private readonly modals = inject(PnModalService);
  private readonly injector = inject(Injector);
  private readonly hooks = inject(BuilderService) as FormFieldsBuilderService;
  private readonly forms = inject(FormsService);
  private opened?: FormDto;
  private readonly changes = new UnsavedChanges(() => [this.model.formDto, this.builder?.value]);

  protected get isEditMode(): boolean {
    return this.model.formId > 0 && !this.model.isCopyForm;
  }

  protected get headerTextKey(): string {
    if (this.model.formState === FormBuilderState.ThanksMessage) return 'forms.formSettings';
    return this.isEditMode ? 'forms.editFormTitle' : 'forms.newFormTitle';
  }

  protected get colorStyles(): Record<string, string> {
    return Object.assign({}, ...getColorVariables({ primary: this.model.formDto.Color }));
  }

  setUrl(url: string): void {
    this.model.isCopyForm = /copy/i.test(url);
    this.model.formId = Number(new URLSearchParams(url.split('?')[1]).get('id')) || 0;
  }

  ngOnInit(): void {
    const { formId } = this.model;
    const close = () => this.closeDialog();
    if (formId) this.requests.loadRecord(this.service.getFormData(formId), (vm) => (vm ? this.showStored(vm) : close()));
    else this.requests.loadRecord(this.service.initForm(), (vm) => (vm ? this.showNew(vm) : close()));
  }

  closeDialog(): void {}

  openFormSettings(): void {
    this.model.formState = FormBuilderState.ThanksMessage;
  }

  updateFormSettings(): void {
    // Firefox and Safari don't tell a field that Back takes away: a typed date would be lost.
    finishTyping();
    if (isSaveHeldUp()) return;
    this.settings?.keepCriteria();
    this.model.formState = FormBuilderState.MainContent;
  }

  addOrUpdateForm(nameForm: NgForm): void {
    const fields = this.builder?.value ?? [];
    if (nameForm.invalid || !fields.length || this.builder?.invalid) return;
    const form = { ...this.model.formDto, FormFields: fields };
    const request = this.isEditMode
      ? this.saveChanges(form)
      : this.service.saveForm(formToSave(form, fields, this.model.isCopyForm));
    this.requests.save(request, ({ ResultData }) => {
      if (!ResultData) return;
      this.model.saved = ResultData;
      this.hub.announceFormChanged();
      if (this.isEditMode) this.closeDialog();
      else this.model.formState = FormBuilderState.FormUrl;
    });
  }

  switchToEditMode(): void {
    const { Key } = this.model.saved!;
    // In this dialog's place; the event editor, say, from which it was opened stays.
    void firstValueFrom(this.hub.modalClosingFinishedAnnounced$).then(() =>
      this.modals.openModal(`FormsBuilder/Edit?id=${Key}`, false),
    );
    this.closeDialog();
  }

  /** Without `answer` the dialog closes itself. */
  protected leave(answer?: EventEmitter<boolean>): void {
    const goOn = (leaves: boolean) => (answer ? answer.emit(leaves) : leaves && this.closeDialog());
    if (this.model.saved) goOn(true);
    else this.requests.listen(this.changes.canDeactivate(), goOn);
  }

  /** Others may have changed the form, and people have answered it, since it was opened. */
  private saveChanges(here: FormDto): Observable<JsonActionResult<SavedForm | null>> {
    return this.service.getFormData(here.Id).pipe(
      filter((now) => !!now),
      switchMap(({ Model }) => {
        const stored = this.asInBuilder(Model);
        const form = withOwnFields(this.opened!, here, stored);
        const removed = stored.FormFields.filter(({ Id }) => !form.FormFields.some((field) => field.Id === Id));
        const isMeant = removed.length ? this.askBeforeErasing(here.Id, removed) : of(true);
        return isMeant.pipe(
          filter(Boolean),
          switchMap(() => this.service.saveForm(formToSave(form, form.FormFields, false))),
        );
      }),
    );
  }

  private askBeforeErasing(FormId: number, removed: FormFieldDto[]): Observable<boolean> {
    const all = { FormId, Page: 1, PageSize: 1, SubmissionsFilter: SubmissionsFilter.All };
    return this.forms.listFormStatistics(all).pipe(
      switchMap((statistics) => {
        const answered = (statistics?.FormFields ?? []).filter(
          ({ Id, ResponsesCount }) => ResponsesCount > 0 && removed.some((field) => field.Id === Id),
        );
        if (!answered.length) return of(true);
        const lines = answered.map(
          ({ Alias, ResponsesCount: count }) =>
            `<li>${escapeHtml(Alias)} (${this.translate.instant('forms.responsesCount', { count })})</li>`,
        );
        const msg = `${this.translate.instant('forms.answersAreDeleted')}<ul>${lines.join('')}</ul>`;
        return new Observable<boolean>((answer) =>
          askToConfirm({ msg }, (isConfirmed) => {
            answer.next(isConfirmed);
            answer.complete();
          }),
        );
      }),
    );
  }

  /** With its fields as the builder gives them back. */
  private asInBuilder(form: FormDto): FormDto {
    this.fields.updateProfileControlsOptions(form.FormFields);
    const FormFields = this.hooks.controlValueMap(this.hooks.fieldsBuilderMap(form.FormFields));
    return { ...objectDeepCopy(form), FormFields };
  }

  private showNew(vm: FormBuilderInitVm): void {
    const header: FormFieldDto = {
      Id: 0,
      Alias: this.translate.instant('staticControls.formTitle'),
      DisplayOrder: 0,
      IsRequired: false,
      ExtraOptions: null,
      MemberField: MemberFieldKey.Title,
      ControlType: ControlType.header,
      EntryTypeId: 0,
    };
    this.show({ ...this.model.formDto, FormFields: [header], ConfirmationEmail: vm.DefaultConfirmationEmail }, vm);
  }

  private showStored(vm: FormBuilderEditVm): void {
    // A copy begins without the answers of its source.
    if (!this.model.isCopyForm) this.model.submissionsCount = vm.SubmissionsCount;
    this.opened = this.asInBuilder(vm.Model);
    this.show(this.model.isCopyForm ? copyOf(vm.Model) : vm.Model, vm);
  }

  private show(formDto: FormDto, { ProfileFields, UsersForNotifications }: FormBuilderInitVm | FormBuilderEditVm): void {
    this.fields.updateProfileControlsOptions((ProfileFields ?? []).map(({ Model }) => Model));
    Object.assign(this.model, { formDto, profileFields: ProfileFields, members: UsersForNotifications, isLoaded: true });
    // The builder has the fields once it is drawn.
    afterNextRender(() => this.changes.saved(), { injector: this.injector });
  }
}
