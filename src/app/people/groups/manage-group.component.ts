import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, map, type Observable, of, switchMap, tap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
import { Actions } from '@app/core/constants/actions';
import { type JsonActionResult, JsonActionResultMode } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { AttachmentType, GroupPrivacy } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { IconAsImageComponent } from '@app/shared/icon-as-image/icon-as-image.component';
import { ManagePhotoComponent } from '@app/shared/manage-photo/manage-photo.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import type { Group } from '../records/group';
import { GroupService } from '../records/group.service';

const NEW_PHOTO = {
  AltText: '',
  AttachmentType: AttachmentType.GroupImage,
  FileName: 'group_img.png',
  Path: '',
  Size: 0,
  Uid: '',
};

/** Adds a group or edits one. */
@Component({
  selector: 'pn-manage-group',
  imports: [
    ComboBoxComponent,
    DisableButtonFormSubmitDirective,
    IconAsImageComponent,
    IconComponent,
    ManagePhotoComponent,
    MatFormFieldModule,
    MatInput,
    MobileActionDirective,
    ModalTemplateComponent,
    ReactiveFormsModule,
    ScrollToInvalidControlDirective,
    SelectComponent,
    SlideToggleComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-group.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageGroupComponent implements ModalPage, OnInit {
  private readonly url = inject(UrlUtility);
  private readonly translate = inject(TranslateService);

  readonly model = {
    currentUrl: '',
    isGroupEditMode: false,
    showPrivacy: false,
    privacyGroups: [
      { Key: GroupPrivacy.Users, Value: this.translate.instant('schedulePage.privacyEvent.users') },
      { Key: GroupPrivacy.Members, Value: this.translate.instant('schedulePage.privacyEvent.members') },
    ],
    group: { GroupImage: null } as Partial<Group>,
    /** A photo that was chosen and isn't at the service yet. */
    newPhoto: null as string | null,
    isFormSubmitted: false,
    /** Why the service refused the name. */
    groupExistMessgage: '',
    hasLegacyLeader: false,
    responsiblesList: [] as KeyValue<number, string>[],
  };
  readonly form = inject(NonNullableFormBuilder).group({
    Name: ['', Validators.requiredValidators],
    Description: '',
    Privacy: GroupPrivacy.Users as GroupPrivacy | null,
    IsVisibleOnMemberAccess: false,
    imgPath: '',
  });

  protected readonly rights = inject(PermissionService).holders;
  private opened: Partial<Group> = {};
  private readonly service = inject(GroupService);
  private readonly hub = inject(ModalCommunication);
  private readonly globals = inject(Globals);
  private readonly navigation = inject(PnNavigation);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  /** A name in the old leader's box counts only when it is one of the list. */
  protected get isResponsibleValid(): boolean {
    return !!this.model.group.ResponsibleId || !this.model.group.ResponsibleName;
  }

  closeDialog(): void {}
  closeDialogWithoutChangeUrl(): void {}

  setUrl(url: string): void {
    this.model.currentUrl = url;
    this.model.isGroupEditMode = url.indexOf('Edit') > 0;
    this.model.showPrivacy = this.url.getParameterByName('showPrivacy', url) === 'true';
  }

  ngOnInit(): void {
    if (!this.model.isGroupEditMode) return;
    const id = this.url.getIdInQueryString(this.model.currentUrl.split('?')[0]);
    // An empty form in place of the group would invite to fill it in.
    const close = () => this.closeDialog();
    this.requests.loadRecord(this.service.editGroup(id), (group: Group | null) => (group ? this.show(group) : close()));
  }

  photoChanged(photo: string | null): void {
    this.model.newPhoto = photo;
    if (!photo) this.model.group.GroupImage = null;
  }

  save(): void {
    const { model } = this;
    model.isFormSubmitted = true;
    if (!this.form.valid || !this.isResponsibleValid) return;
    const { Name, Description, Privacy, IsVisibleOnMemberAccess } = this.form.getRawValue();
    Object.assign(model.group, { Name: Name.trim(), Description: Description.trim(), Privacy, IsVisibleOnMemberAccess });
    const request = this.uploadPhoto().pipe(
      filter(Boolean),
      switchMap(() => (model.isGroupEditMode ? this.update(model.group) : this.service.addGroup(model.group))),
      tap((answer) => {
        if (answer.JsonActionResultMode === JsonActionResultMode.Custom) model.groupExistMessgage = answer.Message;
      }),
    );
    this.requests.save(request, (answer) => answer.JsonActionResultMode !== JsonActionResultMode.Custom && this.saved());
  }

  protected readonly openUsersPage = (): void => {
    void this.navigation.navigate(Actions.Account.Users.usersPageUrl);
    this.closeDialogWithoutChangeUrl();
  };

  /** Its leaders, and whatever else was changed elsewhere meanwhile, stay. */
  private update(group: Partial<Group>): Observable<JsonActionResult> {
    return this.service
      .editGroup(group.Id!)
      .pipe(switchMap((stored) => this.service.updateGroup(withOwnChanges(this.opened, group, stored ?? group, ['Key']))));
  }

  /** Part of saving, so that a quick Save can't overtake the photo. Yields false when the service refused it. */
  private uploadPhoto(): Observable<boolean> {
    const { model } = this;
    if (!model.newPhoto) return of(true);
    return this.service.uploadImage(model.newPhoto).pipe(
      map((AttachmentId) => {
        if (!AttachmentId) return false;
        model.group.GroupImage = { ...NEW_PHOTO, AttachmentId };
        model.newPhoto = null;
        return true;
      }),
    );
  }

  private saved(): void {
    const settings = this.globals.currentUserSettingsVm;
    if (settings && !this.model.isGroupEditMode) settings.IsGroupEnabled = true;
    this.closeDialog();
    this.hub.announceGroupsChanged();
  }

  private show(group: Group): void {
    const { model } = this;
    model.group = group;
    this.opened = { ...group };
    this.form.patchValue({ ...group, Description: group.Description ?? '', imgPath: group.GroupImage?.Path ?? '' });
    if (!group.ResponsibleId) return;
    model.hasLegacyLeader = true;
    this.requests.load(
      this.service.listGroupResponsibleMembers(group.ResponsibleId),
      (leaders) => (model.responsiblesList = leaders),
    );
  }
}
