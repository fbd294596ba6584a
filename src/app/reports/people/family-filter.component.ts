import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { KeyValue } from '@app/core/data/key-value';
import { AddressService } from '@app/people';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ReportFilterComponent } from '@app/shared/report-page/report-page';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { AgeRangeComponent } from './age-range.component';
import type { FamilyCriteria } from './people-records';

export const ALL_FAMILIES: Readonly<FamilyCriteria> = { AgeFrom: null, AgeTo: null, SearchText: '', AreaId: null };

/** What families and households are found by; every change counts at once. */
@Component({
  selector: 'pn-family-filter',
  imports: [AgeRangeComponent, ComboBoxComponent, FieldLabelComponent, ReportFilterComponent, SearchComponent, TranslatePipe],
  template: `<pn-report-filter>
    <pn-search [placeholder]="'family.searchByPlaceHolder' | translate" (filterText)="change({ SearchText: $event })" />
    <pn-age-range
      [youngest]="1"
      (fromChange)="change({ AgeFrom: $event ?? null })"
      (toChange)="change({ AgeTo: $event ?? null })"
    />
    <div>
      <lbl for="family-area" [label]="'common.area' | translate" />
      <pn-combobox
        id="family-area"
        preventAddNewValue
        [data]="areas"
        [placeholder]="'common.all' | translate"
        (pnModelChange)="change({ AreaId: $event })"
      />
    </div>
  </pn-report-filter>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FamilyFilterComponent implements OnInit {
  readonly filterChange = output<FamilyCriteria>();
  protected areas: KeyValue[] = [];
  private criteria = ALL_FAMILIES;
  private readonly addresses = inject(AddressService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    this.requests.load(this.addresses.listAreasByCity(false), (areas) => (this.areas = areas));
  }

  protected change(changed: Partial<FamilyCriteria>): void {
    this.criteria = { ...this.criteria, ...changed };
    this.filterChange.emit(this.criteria);
  }
}
