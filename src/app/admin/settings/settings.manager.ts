import { DestroyRef, DOCUMENT, inject, Injectable } from '@angular/core';
import { switchMap, tap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
import { JsonActionResultMode } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { applyAppColor } from '@app/core/utilities/theme-color';
import { AddressService } from '@app/people';
import { askToConfirm } from '@app/shared/dialogs/loaded-dialogs';
import { Validators } from '@app/shared/forms/validators';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { backHere } from '@app/shared/requests/back-here';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { forgetUnfinishedTexts } from '@app/shared/requests/unfinished-fields';
import { recordForm, trimmedValue } from '../parts/record-form';
import { PLACE_FIELDS, type PlaceLists } from '../records/church';
import {
  type ChurchServiceFeatureDto,
  withLockedChildren,
  withStatusOfSwitches,
  withSwitchesOfStatus,
} from '../records/church-service-feature';
import { type ChurchServiceSettingsDto, dateFormats } from '../records/church-service-settings';
import { EMPTY_SETTINGS } from './empty-settings';
import { SettingsService } from './settings.service';

const NEW_ADDRESS = { msgKey: 'settingsPage.changeUrl', actionKey: 'common.save' };
const OFF_BELOW = { msgKey: 'settingsPage.featuresOffBelow', actionKey: 'common.save' };

/** As the page shows them. */
const withLocks = (record: ChurchServiceSettingsDto): ChurchServiceSettingsDto => ({
  ...record,
  ChurchServiceFeatures: withLockedChildren(record.ChurchServiceFeatures),
});

/** Loads, saves and resets the settings page's form, and keeps the running program in step with it. */
@Injectable()
export class SettingsManager {
  readonly form = recordForm(EMPTY_SETTINGS);
  readonly requests = new ScreenRequests(inject(DestroyRef));
  readonly changes = new UnsavedChanges(() => trimmedValue(this.form));
  readonly model = {
    /** As last loaded or saved. */
    saved: null as ChurchServiceSettingsDto | null,
    featuresAsLoaded: [] as ChurchServiceFeatureDto[],
    places: { Countries: [], Cities: [], Areas: [] } as PlaceLists,
    timeZones: [] as KeyValue<string, string>[],
    showGradeSection: inject(MemberSecurityService).isMemberFieldEnabled('Grades'),
    /** Why the service refused the web address. */
    addressRefusal: '',
  };

  private opened?: ChurchServiceSettingsDto;
  private readonly service = inject(SettingsService);
  private readonly addresses = inject(AddressService);
  private readonly dates = inject(DateFormatService);
  private readonly globals = inject(Globals);
  private readonly document = inject(DOCUMENT);

  constructor() {
    const { Name, EmailReplyTo, GradeUpdateDate } = this.form.controls;
    Name.addValidators(Validators.requiredValidators);
    EmailReplyTo.addValidators(Validators.emailValidator);
    if (this.model.showGradeSection) GradeUpdateDate.addValidators(Validators.requiredValidators);
  }

  getChurchServiceSetting(): void {
    const { model, requests } = this;
    requests.load(this.service.getSystemTimeZones(), (zones) => (model.timeZones = zones ?? []));
    requests.load(this.addresses.ListCountries(), (countries) => (model.places.Countries = countries));
    requests.loadRecord(this.service.getChurchServiceSetting(), (record) => {
      if (!record) return;
      model.featuresAsLoaded = record.ChurchServiceFeatures;
      model.saved = withLocks(record);
      this.show(model.saved);
    });
  }

  savechurchServiceSettings(): void {
    const { form, model } = this;
    form.markAllAsTouched();
    if (!model.saved || !form.valid) return;
    const before = this.opened!.SubDomain;
    if (!before || before === this.typed.SubDomain) return this.askAboutFeatures();
    askToConfirm(NEW_ADDRESS, (isConfirmed) => isConfirmed && this.askAboutFeatures());
  }

  /** What is switched off here is off in the churches and ministries below, too. */
  private askAboutFeatures(): void {
    const [before, now] = [this.opened!, this.typed];
    const isSwitchedOff =
      (before.IsElectionEnabled && !now.IsElectionEnabled) ||
      before.ChurchServiceFeatures.some(
        (one, place) => one.IsFeatureChecked && !now.ChurchServiceFeatures[place].IsFeatureChecked,
      );
    if (!isSwitchedOff || !this.globals.currentUserSettingsVm?.HasChildren) return this.save();
    askToConfirm(OFF_BELOW, (isConfirmed) => isConfirmed && this.save());
  }

  private save(): void {
    const { model } = this;
    let sent = this.typed;
    const request = this.service.getChurchServiceSetting(true).pipe(
      switchMap((stored) => {
        if (stored) sent = withOwnChanges(this.opened!, sent, withLocks(stored), ['ConstructSlug'], [PLACE_FIELDS]);
        return this.service.savechurchServiceSettings(sent);
      }),
      tap((answer) => (model.addressRefusal = answer.JsonActionResultMode === JsonActionResultMode.Custom ? answer.Message : '')),
    );
    this.requests.save(request, ({ ResultData }) => this.takeAsSaved(sent, ResultData?.TenantUrl), {
      notSaved: () => {
        this.showSavedColor();
        if (model.addressRefusal) this.document.getElementById('web-address')?.focus();
      },
    });
  }

  resetChurchServiceSettings(): void {
    const { saved } = this.model;
    if (!saved) return;
    this.model.addressRefusal = '';
    forgetUnfinishedTexts();
    this.show({ ...saved, ChurchServiceFeatures: withSwitchesOfStatus(saved.ChurchServiceFeatures) });
    this.showSavedColor();
  }

  showColor(color: string | null): void {
    applyAppColor(color || this.globals.defaultAppPrimaryColor, this.document);
    if (this.globals.ApplicationSettings) this.globals.ApplicationSettings.Color = color ?? '';
  }

  showSavedColor(): void {
    if (this.model.saved) this.showColor(this.model.saved.Color);
  }

  /** As it is sent. */
  private get typed(): ChurchServiceSettingsDto {
    const typed = trimmedValue(this.form);
    return {
      ...typed,
      GradeUpdateDate: this.dates.getDateMomentFormat(typed.GradeUpdateDate),
      ChurchServiceFeatures: withStatusOfSwitches(typed.ChurchServiceFeatures),
    };
  }

  private show(record: ChurchServiceSettingsDto): void {
    const { form, requests } = this;
    const { places } = this.model;
    form.patchValue(record);
    // Text credit is bought for one country.
    if (Number(record.SMSCredit) > 0) form.controls.CountryId.disable();
    else form.controls.CountryId.enable();
    this.takeAsOpened();
    requests.load(this.addresses.listCities(record.CountryId ?? 0), (states) => (places.Cities = states));
    requests.load(this.addresses.listAreas(record.CityId ?? 0), (cities) => (places.Areas = cities));
  }

  private takeAsOpened(): void {
    this.changes.saved();
    this.opened = this.typed;
  }

  private takeAsSaved(sent: ChurchServiceSettingsDto, newAddress: string | undefined): unknown {
    const { globals, model } = this;
    if (sent.DateFormatMode !== null && sent.DateFormatMode !== model.saved?.DateFormatMode)
      this.dates.updateFormat(dateFormats[sent.DateFormatMode]);
    model.saved = sent;
    this.form.patchValue(sent);
    this.takeAsOpened();
    this.showSavedColor();
    if (!newAddress || !globals.location.isWebAddress(newAddress)) return globals.reloadApp(null, null, null, false);
    globals.location.href = newAddress;
    return backHere();
  }
}
