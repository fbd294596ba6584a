import { ChangeDetectionStrategy, Component, inject, Input, OnDestroy } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { AddressService, type ChosenPlaces, PlacePicker, type Places } from '@app/people';
import { AddressStateLabelComponent, ZipCodeLabelComponent } from '@app/people/screens';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import type { PlaceLists } from '../records/church';

/** A church's address: a country offers its states, a state its cities, and a city that isn't listed may be typed. */
@Component({
  selector: 'pn-church-address',
  imports: [
    AddressStateLabelComponent,
    ComboBoxComponent,
    MatInputModule,
    ReactiveFormsModule,
    SelectComponent,
    TranslatePipe,
    ZipCodeLabelComponent,
  ],
  templateUrl: './church-address.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChurchAddressComponent implements ChosenPlaces, OnDestroy {
  @Input({ required: true }) form!: FormGroup;
  /** The lists of states and cities are replaced in it as the person chooses. */
  @Input({ required: true }) places!: PlaceLists;
  @Input() showCountry = true;
  /** The `AreaId` of a typed city. */
  @Input() unlistedAreaId: 0 | null = 0;

  protected readonly picker = new PlacePicker(inject(AddressService), this);

  ngOnDestroy(): void {
    this.picker.stop();
  }

  showStates(states: Places): void {
    const CityId = states[0]?.Key ?? 0;
    this.places.Cities = states;
    this.form.patchValue({ CityId });
    if (CityId) this.picker.stateChosen(CityId);
  }

  showCities(cities: Places): void {
    this.places.Areas = cities;
  }

  forgetCity(): void {
    this.form.patchValue({ AreaId: 0, AreaName: '' });
  }

  protected cityChosen(AreaName: string, listedId: number | null): void {
    this.form.patchValue({ AreaName, AreaId: listedId ?? (AreaName ? this.unlistedAreaId : 0) });
  }
}
