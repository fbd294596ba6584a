import { ChangeDetectionStrategy, Component, inject, OnDestroy, OnInit } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Dates } from '@app/core/constants/formats';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { settings } from '@app/core/settings/settings';
import { Globals } from '@app/core/state/globals';
import { languages } from '@app/core/translate/languages';
import { TranslateService } from '@app/core/translate/translate.service';
import { ColorPickerComponent } from '@app/shared/color-picker/color-picker.component';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ConfirmTemplateComponent } from '@app/shared/dialogs/confirm-template.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ManagePhotoComponent } from '@app/shared/manage-photo/manage-photo.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import { ChurchAddressComponent } from '../parts/church-address.component';
import { EmailSettingsComponent } from '../parts/email-settings.component';
import { FeatureSwitchesComponent } from '../parts/feature-switches.component';
import { isWebAddressValid } from '../records/church-service-settings';
import { DeleteChurchServiceComponent } from './delete-church-service.component';
import { formatChoices } from './format-choices';
import { SettingsManager } from './settings.manager';

/** The settings of the current church service. */
@Component({
  imports: [
    ChurchAddressComponent,
    ColorPickerComponent,
    ConfirmTemplateComponent,
    DatePickerComponent,
    EmailSettingsComponent,
    FeatureSwitchesComponent,
    IconComponent,
    ManagePhotoComponent,
    MatInputModule,
    MobileActionDirective,
    ReactiveFormsModule,
    ScrollToInvalidControlDirective,
    SelectComponent,
    SlideToggleComponent,
    TranslatePipe,
  ],
  providers: [SettingsManager],
  templateUrl: './settings.component.html',
  styleUrl: './settings.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SettingsComponent extends BaseComponent implements GuardedPage, OnInit, OnDestroy {
  protected readonly manager = inject(SettingsManager);
  protected readonly form = this.manager.form;
  protected readonly model = this.manager.model;
  protected readonly dialogs = inject(DialogUtilityService);
  private readonly dates = inject(DateFormatService);
  private readonly user = inject(Globals).currentUserSettingsVm;

  protected readonly languageOptions = languages.map(({ id, display }) => ({ Key: id, Value: display }));
  protected readonly formats = this.user?.IsInsideEgypt ? null : formatChoices(inject(TranslateService), this.dates);
  protected readonly isElectionsAllowed = this.user?.IsDiocese || this.user?.IsSeparateDbTenantAccess;
  protected readonly domain = settings.hosts.productionDomain;
  protected readonly dateDayMonthFormat = Dates.dateDayMonthFormat;

  protected get isUrlValid(): boolean {
    return isWebAddressValid(this.form.controls.SubDomain.value?.trim() ?? '', this.model.saved?.SubDomain ?? '');
  }

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.manager.getChurchServiceSetting();
  }

  ngOnDestroy(): void {
    this.manager.showSavedColor();
  }

  canDeactivate(): Observable<boolean> {
    return this.manager.changes.canDeactivate();
  }

  protected setGradeDate(day: Date | null): void {
    this.form.controls.GradeUpdateDate.setValue(this.dates.getDateMomentFormat(day));
  }

  protected openDeleteDialog(): void {
    const dialog = this.dialogs.openDialog(DeleteChurchServiceComponent, null, 'md');
    // Nothing can be saved in a cancelled account, so leaving must not ask.
    dialog.beforeClosed().subscribe((result) => result?.isDeleted && this.manager.changes.saved());
  }
}
