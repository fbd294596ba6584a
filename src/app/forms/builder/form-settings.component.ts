import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, OnInit, ViewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin } from 'rxjs';
import { PlaceholderPickerComponent } from '@app/communication/screens';
import { FormFields } from '@app/core/constants/fields';
import type { KeyValue } from '@app/core/data/key-value';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { type AdvancedSearchVm, type MemberFilterDto, MemberService } from '@app/people';
import { MemberSearchComponent } from '@app/people/screens';
import { ColorPickerComponent } from '@app/shared/color-picker/color-picker.component';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { EditorComponent } from '@app/shared/editor/editor.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { FormSettings, MOST_RESPONSES } from '../records/form-records';

const EMAIL_VARIABLES = [
  [FormFields.firstName, 'manageMemberFields.fields.FirstName'],
  [FormFields.lastName, 'member.lastName'],
  [FormFields.email, 'membersPage.email'],
  [FormFields.formName, 'forms.formNamePlaceholder'],
];

/** Edits a form's settings in place. The criteria are read from their search by `keepCriteria`. */
@Component({
  selector: 'pn-form-settings',
  imports: [
    ColorPickerComponent,
    DatePickerComponent,
    EditorComponent,
    FieldLabelComponent,
    FormsModule,
    MatCheckbox,
    MatSlideToggle,
    MemberSearchComponent,
    MultiSelectComponent,
    NumericComponent,
    PlaceholderPickerComponent,
    TranslatePipe,
  ],
  templateUrl: './form-settings.component.html',
  styleUrl: './form-settings.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FormSettingsComponent implements OnInit {
  @Input({ required: true }) form!: FormSettings;
  @Input() recipients: KeyValue<number, string>[] = [];
  /** The total limit can't lie below it. */
  @Input() submissionsCount = 0;

  protected readonly mostResponses = MOST_RESPONSES;
  protected searchLists?: { lists: AdvancedSearchVm; groups: KeyValue<number, string>[] };

  @ViewChild(MemberSearchComponent) private readonly search?: MemberSearchComponent;
  private readonly dateUtility = inject(DateUtility);
  private readonly members = inject(MemberService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly translate = inject(TranslateService);
  protected readonly emailVariables = EMAIL_VARIABLES.map(([Key, textKey]) => ({
    Key,
    Description: Key,
    Value: this.translate.instant(textKey) as string,
  }));

  protected get criteria(): MemberFilterDto | null {
    return this.form.AdvancedSearchFilter as MemberFilterDto | null;
  }

  protected get isPastItsEnd(): boolean {
    const { ExpireDate } = this.form;
    return !!ExpireDate && ExpireDate < this.dateUtility.getDateMomentFormat(new Date())!;
  }

  ngOnInit(): void {
    this.restrictWzCriteriaChange();
  }

  /** While the search's lists are still on their way, or the form is open to all for now, the stored criteria stay. */
  keepCriteria(): void {
    const { form, search } = this;
    if (!form.RestrictFormToMemberCriteria) form.AdvancedSearchFilter = null;
    else if (search) form.AdvancedSearchFilter = search.getMemberFilterDto();
  }

  protected restrictWzCriteriaChange(): void {
    if (this.searchLists || !this.form.RestrictFormToMemberCriteria) return;
    const asked = forkJoin({ lists: this.members.loadAdvancedSearchLists(true), groups: this.members.listGroupsWithAll() });
    this.requests.load(asked, (answers) => (this.searchLists = answers));
  }

  protected maxResponsesChanged(limit: number | null): void {
    const { form } = this;
    form.MaxResponses = limit || null;
    if (limit && form.LimitMemberResponses) form.LimitMemberResponses = Math.min(form.LimitMemberResponses, limit);
  }

  protected expiryChanged(day: Date | null): void {
    this.form.ExpireDate = this.dateUtility.getDateMomentFormat(day);
  }
}
