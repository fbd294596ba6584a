/*
 * Loads one submission by id, shows its answers in a form and, when not in view mode, saves
 * corrections. Each load keeps the fields on screen next to a copy of the answers as opened. A
 * save fetches the submission again, combines the user's own changes with what is stored by now,
 * sends the result and, once that is stored, loads anew. A parent sets the id, calls submit() from
 * its own button and follows along through the two outputs.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Input, Output, ViewChild } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { filter, Observable, Subscription, switchMap, tap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
import { objectDeepCopy } from '@app/core/base/values';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { ControlType } from '@app/core/enums/forms.enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { FieldConfig } from '@app/shared/custom-fields/field-config';
import { FormFieldVisibilityService } from '@app/shared/custom-fields/values/form-field-visibility.service';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { FormFieldsComponent } from '../fields/form-fields.component';
import { FormFieldsService } from '../fields/form-fields.service';
import { FormsService } from '../forms.service';
import { FormUserEntryVm } from '../records/submission-records';
import { FormSubmitResult, isStored } from '../records/user-entry';

type Answers = Record<string, unknown>;

/**
 * Keys are strings because object keys are, so lookups by a field's id must use String(id) too.
 * Two fields with one id would leave only the later value.
 */
const answersOf = (fields: FieldConfig[]): Answers => Object.fromEntries(fields.map(({ id, value }) => [String(id), value]));

/** One submission's answers, to read or to correct. */
@Component({
  selector: 'submission-details',
  imports: [FormFieldsComponent, FormsModule, ScrollToInvalidControlDirective],
  template: `<form pnScrollToInvalidControl (ngSubmit)="save()">
    <pn-form-fields showsHidden [fields]="model.formFields" [isView]="isView" />
    <button #submitter type="submit" hidden></button>
  </form>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SubmissionDetailsComponent {
  @Input() isView = true;
  @Output() readonly requestEnd = new EventEmitter<FormUserEntryVm>();
  /** Only after a save that was stored. */
  @Output() readonly submissionUpdated = new EventEmitter<boolean>();

  /**
   * The opened answers are the yardstick for telling what the user changed. They must stay as
   * loaded while formFields is edited.
   */
  readonly model = { formFields: [] as FieldConfig[], opened: {} as Answers, nameInForm: '', formId: 0, responseId: 0 };
  readonly requests = new ScreenRequests(inject(DestroyRef));
  @ViewChild(NgForm, { static: true }) private readonly form!: NgForm;
  @ViewChild('submitter', { static: true }) private readonly submitter!: { nativeElement: HTMLElement };
  private readonly notifications = inject(NotificationsUtility);
  private readonly service = inject(FormsService);
  private readonly fields = inject(FormFieldsService);
  private readonly visibility = inject(FormFieldVisibilityService);
  private readonly translate = inject(TranslateService);
  private loading?: Subscription;

  /**
   * Zero, a negative number or a missing id loads nothing, so a parent may bind the id before it
   * knows it.
   */
  @Input() set id(id: number) {
    if (id > 0) this.init(id);
  }

  /**
   * The earlier load is dropped first. Otherwise a slow answer for the former id could arrive last
   * and replace the submission asked for now. An empty answer leaves the model as it was.
   */
  init(id: number): void {
    this.loading?.unsubscribe();
    this.loading = this.requests.load(this.service.getFormResponse(id), (vm) => vm && this.show(vm));
  }

  /**
   * Clicking the hidden button makes the browser raise a real submit event, so the form's
   * directives take part and ngSubmit leads to save().
   */
  submit(): void {
    this.submitter.nativeElement.click();
  }

  protected save(): void {
    if (this.form.invalid || this.isView) return;
    const { responseId } = this.model;
    // The stored submission is read again right before saving, because the merge needs its present
    // answers and fields. When nothing comes back, the filter ends the chain and no update is
    // sent.
    const request = this.service.getFormResponse(responseId).pipe(
      filter((now) => !!now),
      switchMap((now) => this.saveChanges(now)),
    );
    this.requests.save(request, ({ ResultData, Message }) => {
      // An accepted request can still have stored nothing. The general message is shown just when
      // the answer brings no Message of its own.
      if (!isStored(ResultData)) {
        if (!Message) this.notifications.showMessage(this.translate.instant('forms.noLongerAvailable'), 'error');
        return;
      }
      this.submissionUpdated.emit(true);
      // A new file or signature has its stored id only now, and the profile may differ in other ways.
      this.init(responseId);
    });
  }

  /** A colleague may have corrected other answers, or the form may ask for more, since this was opened. */
  private saveChanges(now: FormUserEntryVm): Observable<JsonActionResult<FormSubmitResult>> {
    const { model } = this;
    const newest = this.fieldsOf(now);
    // Three states go into the merge: the answers as opened, as they stand on the screen and as
    // stored now. The result is keyed by field id and covers the newest fields.
    const answers = withOwnChanges(model.opened, answersOf(model.formFields), answersOf(newest));
    // What a newer condition hides keeps its answer; what this correction hides is emptied.
    const shown = newest.filter((field) => !this.visibility.isFieldHidden(field, newest));
    // The fields visible under the stored answers were picked out above, before this loop
    // overwrites those answers. All values must be in place before the clearing starts, since
    // whether one field is hidden can depend on the value of another.
    for (const field of newest) field.value = answers[String(field.id)];
    for (const field of shown) this.fields.clearFieldValueIfHidden(field, newest);
    const entry = this.fields.getFormUserEntry(newest, model.formId, model.responseId);
    const request = this.service.saveUserEntry(entry, 'UpdateUserEntry');
    // After a refusal the screen goes on with the merged fields, so questions added meanwhile
    // become visible. After acceptance the model is left alone here, as save() loads it anew.
    return request.pipe(tap((answer) => !isAccepted(answer) && (model.formFields = newest)));
  }

  private fieldsOf(vm: FormUserEntryVm): FieldConfig[] {
    // Sorting works in place, so a copy is sorted and the view model, which is later emitted to
    // the parent, keeps its order.
    const records = [...(vm.FormFields ?? [])].sort((a, b) => a.DisplayOrder - b.DisplayOrder);
    const formFields = this.fields.getFormFields(records, vm.FormUserEntry, { withFiles: true });
    // Both the opened and the newest answers pass through here, so surrounding spaces cannot make
    // two equal texts differ.
    for (const field of formFields) if (typeof field.value === 'string') field.value = field.value.trim();
    return formFields;
  }

  private show(vm: FormUserEntryVm): void {
    const formFields = this.fieldsOf(vm);
    // A deep copy is needed because a value can be an object, such as a name, and editing that in
    // place would change the opened answers with it.
    const opened = objectDeepCopy(answersOf(formFields));
    // The last filled name field counts. A missing part becomes empty text but the space stays: a
    // first name 'Ann' alone gives 'Ann '.
    const name = formFields.findLast((field) => field.ControlType === ControlType.Name && field.value)?.value;
    const nameInForm = name ? `${name.firstName ?? ''} ${name.lastName ?? ''}` : '';
    // The model is filled before the event goes out, so a listener that reads it finds the
    // submission just loaded.
    Object.assign(this.model, { formFields, opened, nameInForm, formId: vm.FormUserEntry.FormId, responseId: vm.Id });
    this.requestEnd.emit(vm);
  }
}
