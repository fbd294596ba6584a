import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Subscription } from 'rxjs';
import { AddressService } from '@app/people';
import { AddressStateLabelComponent, ZipCodeLabelComponent } from '@app/people/screens';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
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
export class ChurchAddressComponent {
  @Input({ required: true }) form!: FormGroup;
  /** The lists of states and cities are replaced in it as the person chooses. */
  @Input({ required: true }) places!: PlaceLists;
  @Input() showCountry = true;
  /** The `AreaId` of a typed city. */
  @Input() unlistedAreaId: 0 | null = 0;

  private readonly service = inject(AddressService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private loading?: Subscription;

  protected countryChosen(countryId: number): void {
    this.forgetCity();
    this.loading?.unsubscribe();
    this.loading = this.requests.load(this.service.listCities(countryId), (states) => {
      const CityId = states[0]?.Key ?? 0;
      this.places.Cities = states;
      this.form.patchValue({ CityId });
      this.loadCities(CityId);
    });
  }

  protected stateChosen(stateId: number): void {
    this.forgetCity();
    this.loadCities(stateId);
  }

  /** At once: one that is typed while the lists are on their way stays. */
  private forgetCity(): void {
    this.form.patchValue({ AreaId: 0, AreaName: '' });
  }

  private loadCities(stateId: number): void {
    this.loading?.unsubscribe();
    this.loading = this.requests.load(this.service.listAreas(stateId), (cities) => (this.places.Areas = cities));
  }

  protected cityChosen(AreaName: string, listedId: number | null): void {
    this.form.patchValue({ AreaName, AreaId: listedId ?? (AreaName ? this.unlistedAreaId : 0) });
  }
}
