import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { map, of, switchMap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
import { AppURLs } from '@app/core/constants/actions';
import { ServiceType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { HelpIconDirective } from '@app/shared/directives/help.directives';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { IconAsImageComponent } from '@app/shared/icon-as-image/icon-as-image.component';
import { ManagePhotoComponent } from '@app/shared/manage-photo/manage-photo.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { FeatureSwitchesComponent } from '../parts/feature-switches.component';
import { recordForm, trimmedValue } from '../parts/record-form';
import { withLockedChildren, withStatusOfSwitches } from '../records/church-service-feature';
import type { MinistryDto, MinistryViewModel } from '../records/ministry';
import { ServicesService } from './services.service';

const EMPTY_MINISTRY: MinistryDto = {
  MinistryId: null,
  MinistryName: null,
  ParentMinistryId: null,
  AccountId: null,
  IsPrivateService: null,
  PhotoFile: null,
  PhotoPath: null,
  ChurchServiceFeatures: null,
  ServiceType: null,
};

/** Adds a ministry or edits one, and then gives way to the list of church services. */
@Component({
  imports: [
    FeatureSwitchesComponent,
    HelpIconDirective,
    IconAsImageComponent,
    IconComponent,
    ManagePhotoComponent,
    MatInputModule,
    MatRadioModule,
    MobileActionDirective,
    ModalTemplateComponent,
    ReactiveFormsModule,
    ScrollToInvalidControlDirective,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-service.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageServiceComponent implements ModalPage, OnInit {
  protected readonly model = { selectedMinistryId: '', churchServiceVm: null as MinistryViewModel | null };
  protected readonly form = recordForm(EMPTY_MINISTRY);
  protected readonly requests = new ScreenRequests(inject(DestroyRef));

  /** None for a new ministry. */
  private opened?: MinistryDto;
  private readonly service = inject(ServicesService);
  private readonly modals = inject(PnModalService);
  private readonly hub = inject(ModalCommunication);
  private readonly globals = inject(Globals);

  constructor() {
    this.form.controls.MinistryName.addValidators(Validators.requiredValidators);
  }

  protected get isEdit(): boolean {
    return !!this.model.selectedMinistryId;
  }

  protected get showHiddenAndFeaturesOptions(): boolean {
    const view = this.model.churchServiceVm;
    const parent = view?.AvailableParentChurchServices?.find(({ Key }) => Key === this.form.controls.ParentMinistryId.value);
    return !!(view?.DisplayVisibilityOption || parent?.DisplayVisibilityOption);
  }

  closeDialog(): void {}

  setUrl(id: string): void {
    this.model.selectedMinistryId = id;
  }

  ngOnInit(): void {
    const request = this.isEdit
      ? this.service.editMinistry(this.model.selectedMinistryId)
      : this.service.getNewMinistryViewModel();
    const close = () => this.closeDialog();
    this.requests.loadRecord(request, (view) => (view ? this.afterGettingMinistryInfo(view) : close()));
  }

  protected parentMinistryChanged(): void {
    this.form.controls.IsPrivateService.setValue(false);
  }

  protected saveChurchServiceSettings(): void {
    if (!this.model.churchServiceVm || !this.form.valid) return;
    const { ministry, opened } = this;
    const merged = opened
      ? this.service
          .editMinistry(this.model.selectedMinistryId, true)
          .pipe(map((stored) => withOwnChanges(opened, ministry, stored?.Model ?? ministry, ['ConstructSlug'])))
      : of(ministry);
    this.requests.save(merged.pipe(switchMap((sent) => this.service.addUpdateMinistry(sent))), () => {
      this.modals.openModal(AppURLs.CoreUrls.ServicesUrl);
      // The side menu lists the ministries, and follows the current one's name and features.
      this.globals.reloadApp(null, null, null, false);
      this.hub.announceMinistriesChanged();
    });
  }

  /** As it is sent. */
  private get ministry(): MinistryDto {
    const ministry = trimmedValue(this.form);
    if (ministry.ServiceType === ServiceType.Church) ministry.IsPrivateService = false;
    else ministry.ChurchServiceFeatures = withStatusOfSwitches(ministry.ChurchServiceFeatures ?? []);
    return ministry;
  }

  private afterGettingMinistryInfo(view: MinistryViewModel): void {
    const { Model, AvailableParentChurchServices } = view;
    const parents = AvailableParentChurchServices ?? [];
    this.model.churchServiceVm = view;
    this.form.patchValue({ ...Model, ChurchServiceFeatures: withLockedChildren(Model.ChurchServiceFeatures ?? []) });
    if (this.isEdit) {
      this.opened = this.ministry;
      return this.form.controls.IsPrivateService.disable();
    }
    const parent = parents.find(({ Description }) => !Description) ?? parents[0];
    if (parent) this.form.patchValue({ ParentMinistryId: parent.Key, IsPrivateService: false });
  }
}
