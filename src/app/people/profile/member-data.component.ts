import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  inject,
  Injector,
  Input,
  OnInit,
  Output,
  ViewChild,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable, of } from 'rxjs';
import { objectDeepCopy } from '@app/core/base/values';
import { MemberFields } from '@app/core/constants/fields';
import { SectionType, SocialStatus } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { nextRender } from '@app/core/utilities/next-render';
import { SmartFollowUpDialogService } from '@app/follow-up';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { hasValue } from '@app/shared/custom-fields/values/field-value';
import { ChangeAction, type MemberChangeEvent, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { FieldErrorComponent } from '@app/shared/error/field-error.component';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ManagePhotoComponent } from '@app/shared/manage-photo/manage-photo.component';
import { MemberFieldHostDirective } from '@app/shared/member-fields/member-field-host.directive';
import { ParentEmptyValueDirective } from '@app/shared/member-fields/parent-empty-value.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import { ToggleCheckMarkComponent } from '@app/shared/toggles/toggle-check-mark.component';
import { MemberAddressComponent } from '../address/member-address.component';
import { CustomFieldRowComponent } from '../custom-fields/custom-field-row.component';
import { MemberUtilityService } from '../custom-fields/member-utility.service';
import { FamilyManager } from '../family/family.manager';
import { MemberFamilyComponent } from '../family/member-family.component';
import { HomeChurchComponent } from '../home-church/home-church.component';
import { LayoutBlocksComponent } from '../layout-blocks/layout-blocks.component';
import { LayoutBlocksModule } from '../layout-blocks/layout-blocks.module';
import { emptyMemberVm } from '../records/empty-member';
import type { MemberModel } from '../records/member-model';
import type { MemberVm } from '../records/member-vm';
import { SimilarMembersComponent } from '../similar/similar-members.component';
import { SimilarPeopleManager } from '../similar/similar-people.manager';
import { MemberDataManager } from './member-data.manager';
import { MemberDataModel } from './member-data-model';
import { MemberFieldValidatorsService } from './member-field-validators.service';
import { MemberFormService } from './member-form.service';
import type { MemberFormValue } from './member-form-value';
import { ProfileChanges } from './profile-changes';
import { ProfileChurchComponent } from './profile-church.component';
import { ProfileContext, ProfileFieldRights } from './profile-context';
import { ProfileEducationComponent } from './profile-education.component';
import { ProfileFieldComponent } from './profile-field.component';
import { ProfileForm } from './profile-form';
import { ProfileGenderComponent } from './profile-gender.component';
import { ProfileGroupsComponent } from './profile-groups.component';
import { ProfileHeaderComponent } from './profile-header.component';
import { ProfileValidation } from './profile-validation';

/** The fields that the address block draws. */
const { AddressLine, Directions, CityName, AreaName, ZipCode, Building, Floor, Flat } = MemberFields;
const ADDRESS_FIELDS = [AddressLine, Directions, CityName, AreaName, ZipCode, Building, Floor, Flat];

interface FieldRights {
  isShown: boolean;
  isEditable: boolean;
}

let formCount = 0;

/** The one form that shows and edits a person, wherever that is. */
@Component({
  selector: 'pn-member-data',
  imports: [
    CustomFieldRowComponent,
    FieldErrorComponent,
    HomeChurchComponent,
    IconComponent,
    LayoutBlocksModule,
    ManagePhotoComponent,
    MatCheckbox,
    MemberAddressComponent,
    MemberFamilyComponent,
    MemberFieldHostDirective,
    ParentEmptyValueDirective,
    ProfileChurchComponent,
    ProfileEducationComponent,
    ProfileGroupsComponent,
    ProfileGenderComponent,
    ProfileFieldComponent,
    ProfileHeaderComponent,
    ReactiveFormsModule,
    ScrollToInvalidControlDirective,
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
    ProfileChanges,
    ProfileValidation,
    { provide: ProfileForm, useExisting: MemberDataComponent },
  ],
  host: { '(window:focus)': 'onFocus()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberDataComponent implements ProfileForm, OnInit {
  @Input() isView = false;
  @Input() isEdit = false;
  @Input() customId = 0;
  @Input() showFamliy = false;
  @Input() takeMember?: (id: number) => void;
  @Output() readonly pullMember = new EventEmitter<number>();
  @Output() readonly restoreMember = new EventEmitter<number>();

  readonly memberFormService = inject(MemberFormService);
  private readonly dateUtility = inject(DateUtility);
  readonly memberForm: FormModel<MemberFormValue> = this.memberFormService.memberForm;
  readonly memberSecurity = inject(MemberSecurityService);
  readonly context = inject(ProfileContext);
  readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);

  data: MemberVm = emptyMemberVm();
  churchServiceIdVal = 0;
  readonly model = new MemberDataModel(this.globals, this.context, this.memberFormService, inject(MemberFieldValidatorsService));
  readonly manager: MemberDataManager = new MemberDataManager(this, inject(MemberUtilityService));
  readonly family: FamilyManager = new FamilyManager(this);
  readonly similar = new SimilarPeopleManager(this);

  protected readonly memberFields = MemberFields;
  protected readonly addressFields = ADDRESS_FIELDS;
  protected readonly socialStatus = SocialStatus;

  @ViewChild(LayoutBlocksComponent, { static: true }) private readonly blocks!: LayoutBlocksComponent;
  @ViewChild(MemberAddressComponent) private readonly address?: MemberAddressComponent;
  private readonly hub = inject(ModalCommunication);
  private readonly followUps = inject(SmartFollowUpDialogService);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly changes = inject(ProfileChanges);
  private readonly validation = inject(ProfileValidation);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly id = `person-${++formCount}`;
  private readonly rights = new Map<string, FieldRights>();
  private isInitialised = false;
  private lastSent?: { form: string; record: MemberModel };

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

  get autocomplete() {
    const isOwn = (this.isRegisterFamily && this.isMainMember) || this.model.isCurrentUserProfile;
    return isOwn ? null : 'none';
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
    this.requests.listen(this.hub.membersChangeAnnounced$, (event) => this.membersChanged(event));
    this.placeCustomFields();
    this.showRecord();
  }

  /** Writes the form into the record and calls back, if everything is filled in as it must be. */
  submit(callback: () => void): void {
    const save = () => {
      this.writeFormIntoRecord();
      callback();
    };
    const validate = () => this.validation.whenValid(save);
    // A message may belong to a section that isn't drawn yet.
    if (this.isComplete()) validate();
    else void this.withAllSections(validate);
  }

  /**
   * What is sent of somebody who is stored already: their record as it is read now, with what was changed here. A new relative
   * may have been stored although the answer got lost; so the same form sends the same again, which does nothing twice.
   */
  withOwnChanges(read: Observable<MemberVm | null>): Observable<MemberModel> {
    const { member } = this;
    const form = JSON.stringify(member);
    if (this.lastSent?.form === form && member.FamilyMembers?.some(({ MemberData }) => MemberData))
      return of(this.lastSent.record);
    const addOwnChanges = this.changes.taken();
    const { ApplyPhoneToAllFamily, Address } = objectDeepCopy(member);
    return read.pipe(
      map((vm) => {
        // Whoever is gone by now is refused by the service, which says so.
        const record = vm?.Model?.Id ? addOwnChanges(vm.Model) : member;
        // These are wishes for this one save.
        Object.assign(record, { ApplyPhoneToAllFamily });
        record.Address = { ...record.Address, ApplyOnAllFamilyMembers: Address.ApplyOnAllFamilyMembers };
        completeRecord(record);
        this.lastSent = { form, record };
        return record;
      }),
    );
  }

  /** Shows all that is wrong, for a host whose own fields hold the save back. */
  markFormAsSubmitted(): Promise<void> {
    return this.withAllSections(() => this.validation.showMessages());
  }

  /** Also writes the form into the record. */
  isModelChanged(): boolean {
    this.memberFormService.updateModelFromMemberForm(this.member);
    return this.changes.isChanged;
  }

  /** The family can be given what was changed here, or what whoever has just joined may lack. Nothing empty goes to it. */
  isApplyOffered(part: 'Telephone' | 'Address'): boolean {
    const { changes, model } = this;
    if (!model.isCanApplyOnAllFamilyMembers || !this.isFilledIn(part)) return false;
    return changes.hasRelativeJoined || changes.isPartChanged(part);
  }

  updateMemberCountry(countryId: number): void {
    const country = this.memberForm.getControl('countryId', this.memberForm.getChildForm('address'));
    if (country.value === countryId) return;
    country.setValue(countryId);
    void this.withAllSections(() => this.address?.selectedCountryChanged());
  }

  addNewMember(): void {
    void this.withAllSections(() => {
      // Whoever comes back from the new person's dialog sees them here, as after a press on the last button.
      const buttons = this.host.querySelectorAll<HTMLElement>('pn-member-family button');
      buttons[buttons.length - 1]?.focus();
      this.family.addNewMember();
    });
  }

  isFieldShown(fieldKey: string): boolean {
    return this.rightsOn(fieldKey).isShown;
  }

  isControlInViewMode(fieldKey: string): boolean {
    return this.isView || !this.rightsOn(fieldKey).isEditable;
  }

  customFieldChange(): void {
    this.model.allCustomFieldsSectionsClone = objectDeepCopy(this.model.allCustomFieldsSections);
  }

  markForCheck(): void {
    this.changeDetector.markForCheck();
  }

  idOf(field: string): string {
    return `${this.id}-${field}`;
  }

  /** Rights don't change while a form is open, and every drawing asks for them. */
  private rightsOn(fieldKey: string): FieldRights {
    let rights = this.rights.get(fieldKey);
    if (!rights) {
      const isAdding = this.model.isAddModeOrEditTempMember;
      const isNeeded = fieldKey === MemberFields.Email && this.memberFormService.isEmailNeeded;
      const isEditable = isNeeded || this.memberSecurity.canAddOrEditField(fieldKey, isAdding);
      const isShown = isNeeded || (this.memberSecurity.isMemberFieldEnabled(fieldKey) && (isEditable || !isAdding));
      this.rights.set(fieldKey, (rights = { isEditable, isShown }));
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

  protected get isFamilyShown(): boolean {
    const { FamilyMember } = MemberFields;
    if (!this.model.isFamilySectionDisplayed || !this.memberSecurity.isMemberFieldEnabled(FamilyMember)) return false;
    return this.showFamliy || this.isControlInViewMode(FamilyMember);
  }

  protected photoChanged(picture: string | null): void {
    this.member.PhotoFile = picture;
    this.member.PhotoPath = picture;
  }

  protected get ageNote(): string {
    const { Birthdate } = this.member;
    if (!this.isView || !Birthdate) return '';
    return ` (${this.translate.instant('member.age', { count: this.dateUtility.diffDates(new Date(), Birthdate, 'years') })})`;
  }

  private showRecord(): void {
    const { model, member } = this;
    this.memberFormService.mainMemberId = member.Id;
    this.memberFormService.setMemberFormData(member);
    model.isCurrentUserProfile = model.isMemberAccess && this.globals.currentUserSettingsVm?.CurrentMembeId === member.Id;
    model.names = this.manager.detectNameSettings();
    this.family.checkFamilySectionVisibility();
    this.family.detectIsCanApplyOnAllFamilyMembers();
    this.setAreaNameIfEmpty();
    this.changes.startOver(this);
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
    this.changes.beforeChange();
    if (event.action !== ChangeAction.AddUpdateUser) {
      if (this.isMainMember && event.member) this.family.membersChanged(event);
    } else if (event.member?.Id === this.member.Id) this.memberForm.patchValue({ email: event.member.Email });
    this.markForCheck();
  }

  private writeFormIntoRecord(): void {
    const { member } = this;
    this.memberFormService.updateModelFromMemberForm(member);
    member.ApplyPhoneToAllFamily &&= this.isApplyOffered('Telephone');
    member.Address.ApplyOnAllFamilyMembers &&= this.isApplyOffered('Address');
    completeRecord(member);
  }

  /** The country and the state are there from the start. */
  private isFilledIn(part: 'Telephone' | 'Address'): boolean {
    const { telephone, address } = this.memberForm.value;
    const { applyOnAllFamilyMembers: _wish, countryId: _country, cityId: _state, ...place } = address;
    return part === 'Telephone' ? !!telephone : Object.values(place).some(Boolean);
  }

  private isComplete(): boolean {
    const isFilledIn = ({ validations, value }: FieldConfig) => !validations?.length || hasValue(value);
    return this.memberForm.isValid && this.model.allCustomFieldsSections.every(isFilledIn);
  }

  /** To open quickly, the form draws a section only when the user scrolls near it. */
  private async withAllSections(action: () => void): Promise<void> {
    if (this.blocks.isWaiting) {
      this.blocks.drawAll();
      this.markForCheck();
      await nextRender(this.injector);
      // The church's own fields join the form only after they were drawn.
      await nextRender(this.injector);
    }
    action();
  }

  private setAreaNameIfEmpty(): void {
    const address = this.member.Address.Model;
    if (address.AreaId && !address.AreaName)
      address.AreaName = (this.data.Areas ?? []).find(({ Key }) => Key === address.AreaId)?.Value ?? '';
  }
}

/** What follows from other fields of the record. */
function completeRecord(member: MemberModel): void {
  if (member.SelectedGroupsIds) member.SelectedGroups = member.SelectedGroupsIds.join(',');
  if (![SocialStatus.Married, SocialStatus.Widowed].includes(member.SocialStatus)) member.MarriageDate = null;
  if (member.SocialStatus !== SocialStatus.Engaged) member.EngagementDate = null;
}
