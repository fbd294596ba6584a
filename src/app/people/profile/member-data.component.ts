import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  NgZone,
  OnDestroy,
  OnInit,
  Output,
  ViewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, type Subscription, take } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { MemberFields } from '@app/core/constants/fields';
import { Gender, SectionType, SocialStatus } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { ErrorReporter } from '@app/core/reporting/error-reporter';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { SmartFollowUpDialogService } from '@app/follow-up';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { MultipleChoiceComponent } from '@app/shared/custom-fields/choice/multiple-choice.component';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ChangeAction, type MemberChangeEvent, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { FieldErrorComponent } from '@app/shared/error/field-error.component';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ManagePhotoComponent } from '@app/shared/manage-photo/manage-photo.component';
import { MemberFieldHostDirective } from '@app/shared/member-fields/member-field-host.directive';
import { ParentEmptyValueDirective } from '@app/shared/member-fields/parent-empty-value.directive';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import { ToggleCheckMarkComponent } from '@app/shared/toggles/toggle-check-mark.component';
import { MemberAddressComponent } from '../address/member-address.component';
import { CustomFieldRowComponent } from '../custom-fields/custom-field-row.component';
import { hasValue } from '../custom-fields/field-value';
import { MemberUtilityService } from '../custom-fields/member-utility.service';
import { FamilyManager } from '../family/family.manager';
import { MemberFamilyComponent } from '../family/member-family.component';
import { HomeChurchComponent } from '../home-church/home-church.component';
import { LayoutBlocksComponent } from '../layout-blocks/layout-blocks.component';
import { LayoutBlocksModule } from '../layout-blocks/layout-blocks.module';
import { emptyMemberVm } from '../records/empty-member';
import type { MemberModel } from '../records/member-model';
import type { MemberVm } from '../records/member-vm';
import type { SimilarMemberItem } from '../records/similar-member-item';
import { SimilarMembersComponent } from '../similar/similar-members.component';
import { SimilarPeopleManager } from '../similar/similar-people.manager';
import { MemberDataManager } from './member-data.manager';
import { MemberFieldValidatorsService } from './member-field-validators.service';
import { MemberFormService } from './member-form.service';
import type { MemberFormValue } from './member-form-value';
import { ProfileContext, ProfileFieldRights } from './profile-context';
import { ProfileFieldComponent } from './profile-field.component';
import { ProfileForm } from './profile-form';
import { ProfileHeaderComponent } from './profile-header.component';
import { ReadOnlyValueComponent } from './read-only-value.component';
import { schoolYear } from './school-year';

/** The controls settle for so long before what they hold counts as unchanged. */
const SETTLING_TIME = 500;
const MESSAGES_ARE_DRAWN = 150;
const GRADUATED = 16;
const YEARS_BACK = 100;

/** The fields that the address block draws. */
const { AddressLine, Directions, CityName, AreaName, ZipCode, Building, Floor, Flat } = MemberFields;
const ADDRESS_FIELDS = [AddressLine, Directions, CityName, AreaName, ZipCode, Building, Floor, Flat];

interface FieldRights {
  isShown: boolean;
  isOpen: boolean;
}

let forms = 0;

/** The one form that shows and edits a person, wherever that is. */
@Component({
  selector: 'pn-member-data',
  imports: [
    CustomFieldRowComponent,
    FieldErrorComponent,
    FieldLabelComponent,
    FormsModule,
    HomeChurchComponent,
    IconComponent,
    LayoutBlocksModule,
    ManagePhotoComponent,
    MatCheckbox,
    MemberAddressComponent,
    MemberFamilyComponent,
    MemberFieldHostDirective,
    MultipleChoiceComponent,
    MultiSelectComponent,
    NumericComponent,
    ParentEmptyValueDirective,
    ProfileFieldComponent,
    ProfileHeaderComponent,
    ReactiveFormsModule,
    ReadOnlyValueComponent,
    ScrollToInvalidControlDirective,
    SelectComponent,
    SimilarMembersComponent,
    SlideToggleComponent,
    ToggleCheckMarkComponent,
    TranslatePipe,
  ],
  templateUrl: './member-data.component.html',
  styleUrl: './member-data.component.scss',
  providers: [
    FormModel,
    ProfileContext,
    { provide: MemberSecurityService, useClass: ProfileFieldRights },
    MemberFieldValidatorsService,
    MemberFormService,
    { provide: ProfileForm, useExisting: MemberDataComponent },
  ],
  host: { '(window:focus)': 'onFocus()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberDataComponent extends BaseComponent implements ProfileForm, OnInit, OnDestroy {
  @Input() isView = false;
  @Input() isEdit = false;
  @Input() customId = 0;
  @Input() showFamliy = false;
  @Output() readonly pullMember = new EventEmitter<number>();
  @Output() readonly restoreMember = new EventEmitter<number>();

  readonly memberFormService = inject(MemberFormService);
  readonly memberForm: FormModel<MemberFormValue> = this.memberFormService.memberForm;
  readonly memberSecurity = inject(MemberSecurityService);
  readonly context = inject(ProfileContext);
  readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);
  private readonly fieldValidators = inject(MemberFieldValidatorsService);

  data: MemberVm = emptyMemberVm();
  churchServiceIdVal = 0;
  readonly model = this.initModel();
  readonly manager: MemberDataManager = new MemberDataManager(this, inject(MemberUtilityService));
  readonly family: FamilyManager = new FamilyManager(this);
  readonly similar = new SimilarPeopleManager(this);

  @ViewChild('formElement', { static: true }) private readonly formElement!: ElementRef<HTMLFormElement>;
  @ViewChild(LayoutBlocksComponent, { static: true }) private readonly blocks!: LayoutBlocksComponent;
  @ViewChild(MemberAddressComponent) private readonly address?: MemberAddressComponent;
  private readonly hub = inject(ModalCommunication);
  private readonly reporter = inject(ErrorReporter);
  private readonly followUps = inject(SmartFollowUpDialogService);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly destroyed = inject(DestroyRef);
  private readonly zone = inject(NgZone);
  private readonly id = `person-${++forms}`;
  private readonly rights = new Map<string, FieldRights>();
  private isInitialised = false;
  private snapshotTimer?: ReturnType<typeof setTimeout>;
  private snapshot?: string;
  private saveAfterChecks?: Subscription;

  constructor() {
    super('MemberDataComponent');
  }

  @Input() set isContactMode(isContact: boolean) {
    this.context.isContact = isContact;
  }
  get isContactMode(): boolean {
    return this.context.isContact;
  }

  @Input() set isRegisterFamily(isRegistering: boolean) {
    this.memberFormService.isRegisterFamily = isRegistering;
  }
  get isRegisterFamily(): boolean {
    return this.memberFormService.isRegisterFamily;
  }

  @Input() set isMainMember(isMain: boolean) {
    this.memberFormService.isMainMember = isMain;
  }
  get isMainMember(): boolean {
    return this.memberFormService.isMainMember;
  }

  /** The person; may be replaced at any time, first an empty record, then the loaded one. */
  @Input() set dataModel(data: MemberVm | null | undefined) {
    if (!data) return;
    this.data = data;
    if (this.isInitialised) this.showRecord();
  }

  @Input() set customFieldsSections(fields: FieldConfig[] | null | undefined) {
    this.model.allCustomFieldsSections = fields ?? [];
    if (this.isInitialised) this.placeCustomFields();
  }

  @Input() set churchServiceId(id: number | null | undefined) {
    this.churchServiceIdVal = id ?? 0;
    if (this.isInitialised) this.placeCustomFields();
  }

  get member(): MemberModel {
    return this.data.Model;
  }

  ngOnInit(): void {
    this.isInitialised = true;
    this.model.isAddModeOrEditTempMember = this.customId > 0 || (!this.isView && !this.isEdit);
    this.memberFormService.initForm(this.isView, this.model.isAddModeOrEditTempMember);
    if (this.customId > 0) this.memberFormService.customMemberId = this.customId;
    this.hub.membersChangeAnnounced$.pipe(takeUntilDestroyed(this.destroyed)).subscribe((event) => this.membersChanged(event));
    this.placeCustomFields();
    this.showRecord();
  }

  ngOnDestroy(): void {
    clearTimeout(this.snapshotTimer);
  }

  /** Writes the form into the record and calls back, if everything is filled in as it must be. */
  submit(callback: () => void): void {
    if (this.isComplete()) this.send(callback);
    // What is missing must be there to be seen.
    else this.whenDrawn(() => this.send(callback));
  }

  /** Shows all that is wrong, for a host whose own fields hold the save back. */
  markFormAsSubmitted(): void {
    this.whenDrawn(() => this.showMessages());
  }

  private isComplete(): boolean {
    const isFilledIn = ({ validations, value }: FieldConfig) => !validations?.length || hasValue(value);
    return this.memberForm.isValid && this.model.allCustomFieldsSections.every(isFilledIn);
  }

  /** Content that nobody came near isn't in the page yet. */
  private whenDrawn(action: () => void): void {
    if (!this.blocks.isWaiting) {
      action();
      return;
    }
    this.blocks.drawAll();
    // At once: the church's own fields join the form only after they were drawn.
    this.changes.detectChanges();
    setTimeout(action);
  }

  private showMessages(): void {
    this.formElement.nativeElement.dispatchEvent(new Event('submit', { cancelable: true }));
    // The way to the first wrong field is taken next, and may lead to one that was out of sight.
    this.changes.detectChanges();
  }

  private send(callback: () => void): void {
    this.showMessages();
    this.saveAfterChecks?.unsubscribe();
    const { form } = this.memberForm;
    if (form.pending) {
      // A number or address that is being checked is worth the moment it takes, however often the button is pressed.
      this.saveAfterChecks = form.statusChanges
        .pipe(
          filter((status) => status !== 'PENDING'),
          take(1),
          takeUntilDestroyed(this.destroyed),
        )
        .subscribe(() => this.finish(callback));
    } else this.finish(callback);
  }

  isModelChanged(): boolean {
    this.memberFormService.updateModelFromMemberForm(this.member);
    return this.snapshot !== undefined && this.snapshot !== this.contentOf(this.member);
  }

  updateMemberCountry(countryId: number): void {
    const country = this.memberForm.getControl('countryId', this.memberForm.getChildForm('address'));
    if (country.value === countryId) return;
    country.setValue(countryId);
    this.whenDrawn(() => this.address?.selectedCountryChanged());
  }

  addNewMember(): void {
    this.whenDrawn(() => {
      this.formElement.nativeElement.querySelector('pn-member-family')?.scrollIntoView({ behavior: 'smooth' });
      this.family.addNewMember();
    });
  }

  isFieldShown(fieldKey: string): boolean {
    return this.rightsOn(fieldKey).isShown;
  }

  isControlInViewMode(fieldKey: string): boolean {
    return this.isView || !this.rightsOn(fieldKey).isOpen;
  }

  customFieldChange(): void {
    this.model.allCustomFieldsSectionsClone = this.objectDeepCopy(this.model.allCustomFieldsSections);
  }

  markForCheck(): void {
    this.changes.markForCheck();
  }

  idOf(field: string): string {
    return `${this.id}-${field}`;
  }

  /** Rights don't change while a form is open, and every drawing asks for them. */
  private rightsOn(fieldKey: string): FieldRights {
    let rights = this.rights.get(fieldKey);
    if (!rights) {
      const isAdding = this.model.isAddModeOrEditTempMember;
      const isOpen = this.memberSecurity.canAddOrEditField(fieldKey, isAdding);
      const isShown = this.memberSecurity.isMemberFieldEnabled(fieldKey) && (isOpen || !isAdding);
      this.rights.set(fieldKey, (rights = { isOpen, isShown }));
    }
    return rights;
  }

  /** The user may be back from a call or a message; the phone app notices that by itself. */
  protected onFocus(): void {
    if (!this.isContactMode && !environment.isNative) this.followUps.checkSmartFollowUp();
  }

  protected isAnyShown(...fieldKeys: string[]): boolean {
    return fieldKeys.some((key) => this.isFieldShown(key));
  }

  protected isRequired(field: string): boolean {
    return this.memberForm.isControlRequired(field);
  }

  protected get isFamilyShown(): boolean {
    const { FamilyMember } = MemberFields;
    if (!this.model.isFamilySectionDisplayed || !this.memberSecurity.isMemberFieldEnabled(FamilyMember)) return false;
    return this.showFamliy || this.isControlInViewMode(FamilyMember);
  }

  protected photoChanged(picture: string | null): void {
    this.member.PhotoFile = picture;
    this.member.PhotoPath = picture;
  }

  protected get genderText(): string {
    const texts: Partial<Record<Gender, string>> = { [Gender.Male]: 'gender.male', [Gender.Female]: 'gender.female' };
    return this.translate.instant(texts[this.member.Gender] ?? 'common.Unknown');
  }

  protected get ageNote(): string {
    const { Birthdate } = this.member;
    if (!this.isView || !Birthdate) return '';
    return ` (${this.dateUtility.diffDates(new Date(), Birthdate, 'years')} ${this.translate.instant('member.age')})`;
  }

  protected get groupsText(): string {
    const ids = this.member.SelectedGroupsIds ?? [];
    const names = this.data.MemberGroups.filter(({ Key }) => ids.includes(Key)).map(({ Value }) => Value);
    return names.join(', ') || this.translate.instant('common.noGroup');
  }

  protected get deaconText(): string {
    return this.model.isDeaconChoices.find(({ Key }) => Key === this.member.SpiritualInfo.IsDeacon && Key !== null)?.Value ?? '';
  }

  protected get rankText(): string {
    return this.data.RanksOfDeacons.find(({ Key }) => Key === this.member.SpiritualInfo.Rank)?.Value ?? '';
  }

  private initModel() {
    const year = new Date().getFullYear();
    const settings = this.globals.currentUserSettingsVm;
    return {
      memberFields: MemberFields,
      addressFields: ADDRESS_FIELDS,
      socialStatus: SocialStatus,
      todayDate: new Date(),
      graduated: GRADUATED,
      graduationYears: { first: year - YEARS_BACK, last: year + 1 },
      isAddModeOrEditTempMember: false,
      isInsideEgypt: this.fieldValidators.isInsideEgypt(),
      isDiocese: this.globals.isDiocese,
      isMemberAccess: this.globals.memberAccess,
      isSeparateDbTenantAccess: !!settings?.IsSeparateDbTenantAccess,
      isGroupEnabled: this.memberFormService.isGroupEnabled(),
      isMemberDirectory: this.context.isMemberDirectory,
      isCurrentUserProfile: false,
      namePatternErrorMsgKey: this.fieldValidators.useArabicValidationInName()
        ? 'validationsMsg.arabicCharactersOnly'
        : 'validationsMsg.required',
      names: { thirdNameTranslateKey: '', isFourthNameDisplayed: false, fourthNameTranslateKey: '' },
      genders: [
        { uniqueId: Gender.Male, key: Gender.Male, value: this.translate.instant('gender.male') },
        { uniqueId: Gender.Female, key: Gender.Female, value: this.translate.instant('gender.female') },
      ],
      isDeaconChoices: [
        { Key: null, Value: this.translate.instant('common.Unknown') },
        { Key: false, Value: this.translate.instant('common.No') },
        { Key: true, Value: this.translate.instant('common.Yes') },
      ],
      gradeDescription: '',

      isFamilySectionDisplayed: false,
      canAddFamilyMember: false,
      isCanApplyOnAllFamilyMembers: false,
      similarMembers: [] as SimilarMemberItem[],
      similarMobileMembers: [] as SimilarMemberItem[],
      similarEmailMembers: [] as SimilarMemberItem[],
      similarSsnMembers: [] as SimilarMemberItem[],

      allCustomFieldsSections: [] as FieldConfig[],
      allCustomFieldsSectionsClone: [] as FieldConfig[],
      customFieldsSections: [] as ReturnType<MemberDataManager['customFieldsSections']>,
      addressCustomFields: [] as FieldConfig[],
      jobCustomFields: [] as FieldConfig[],
      churchInfoCustomFields: [] as FieldConfig[],
      deaconCustomFields: [] as FieldConfig[],
    };
  }

  private showRecord(): void {
    const { model, member } = this;
    this.memberFormService.mainMemberId = member.Id;
    this.memberFormService.setMemberFormData(member);
    model.isCurrentUserProfile = model.isMemberAccess && this.globals.currentUserSettingsVm?.CurrentMembeId === member.Id;
    model.names = this.manager.detectNameSettings();
    model.gradeDescription = this.gradeNote();
    this.family.checkFamilySectionVisibility();
    this.family.detectIsCanApplyOnAllFamilyMembers();
    this.setAreaNameIfEmpty();
    clearTimeout(this.snapshotTimer);
    // Nothing is to be drawn after it.
    this.zone.runOutsideAngular(() => (this.snapshotTimer = setTimeout(() => this.takeSnapshot(), SETTLING_TIME)));
  }

  private placeCustomFields(): void {
    const { model, manager } = this;
    const fields = model.allCustomFieldsSections;
    this.customFieldChange();
    model.customFieldsSections = manager.customFieldsSections(fields, this.churchServiceIdVal);
    model.addressCustomFields = manager.fieldsInBlock(fields, SectionType.Address);
    model.jobCustomFields = manager.fieldsInBlock(fields, SectionType.Job);
    model.churchInfoCustomFields = manager.fieldsInBlock(fields, SectionType.ChurchInfo);
    model.deaconCustomFields = manager.fieldsInBlock(fields, SectionType.Deacon);
  }

  private membersChanged(event: MemberChangeEvent): void {
    if (event.action !== ChangeAction.AddUpdateUser) {
      if (this.isMainMember && event.member) this.family.membersChanged(event);
    } else if (event.member?.Id === this.member.Id) this.memberForm.patchValue({ email: event.member.Email });
    this.markForCheck();
  }

  private finish(callback: () => void): void {
    if (!this.memberForm.isValid) {
      setTimeout(() => this.reportHiddenErrors(), MESSAGES_ARE_DRAWN);
      return;
    }
    const { member } = this;
    this.memberFormService.updateModelFromMemberForm(member);
    member.SelectedGroups = member.SelectedGroupsIds?.join(',');
    if (![SocialStatus.Married, SocialStatus.Widowed].includes(member.SocialStatus)) member.MarriageDate = null;
    if (member.SocialStatus !== SocialStatus.Engaged) member.EngagementDate = null;
    callback();
  }

  /** A form that can't be sent and doesn't say why is a fault of the program. */
  private reportHiddenErrors(): void {
    if (this.getFirstValidationError(this.formElement)) return;
    const faults = Object.entries(this.memberForm.form.controls)
      .filter(([, control]) => control.invalid)
      .flatMap(([name, { errors }]) =>
        errors
          ? Object.keys(errors).map((key) => [name + key, `Key control: ${name}, keyError: ${key}`])
          : [[name, 'invalid with no error']],
      );
    this.reporter.report(`Member validation went wrong = ${JSON.stringify(Object.fromEntries(faults))}`);
  }

  private setAreaNameIfEmpty(): void {
    const address = this.member.Address.Model;
    if (address.AreaId && !address.AreaName)
      address.AreaName = this.data.Areas.find(({ Key }) => Key === address.AreaId)?.Value ?? '';
  }

  private gradeNote(): string {
    const { GradeUpdateDate } = this.data;
    if (!GradeUpdateDate) return '';
    return ` (${this.translate.instant('manageMemberFields.gradeDescription')} ${schoolYear(GradeUpdateDate, new Date())})`;
  }

  private takeSnapshot(): void {
    const copy = this.objectDeepCopy(this.member);
    this.memberFormService.updateModelFromMemberForm(copy);
    this.snapshot = this.contentOf(copy);
  }

  private contentOf(member: MemberModel): string {
    return JSON.stringify([member, this.model.allCustomFieldsSections.map(({ value }) => value ?? null)]);
  }
}
