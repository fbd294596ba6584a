import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { FormControl } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { type ChurchServiceFeatureDto, withSwitchTurned } from '../records/church-service-feature';

/** The switches of a church service's features; one that depends on another stands under it. */
@Component({
  selector: 'pn-feature-switches',
  imports: [MatSlideToggle],
  template: `@for (feature of control.value; track feature.ConstructSlug) {
    <mat-slide-toggle
      [class.ms-4]="feature.ParentFeatureSlug"
      [checked]="feature.IsFeatureChecked"
      [disabled]="feature.IsFeatureDisabled"
      (change)="enableDisableFeature(feature, $event.checked)"
      >{{ feature.Description }}</mat-slide-toggle
    >
  }`,
  host: { class: 'd-flex flex-column gap-3' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FeatureSwitchesComponent {
  @Input({ required: true }) control!: FormControl<ChurchServiceFeatureDto[] | null> | FormControl<ChurchServiceFeatureDto[]>;
  @Input({ required: true }) asLoaded!: readonly ChurchServiceFeatureDto[];

  protected enableDisableFeature({ ConstructSlug }: ChurchServiceFeatureDto, isOn: boolean): void {
    this.control.setValue(withSwitchTurned(this.control.value ?? [], this.asLoaded, ConstructSlug, isOn));
  }
}
