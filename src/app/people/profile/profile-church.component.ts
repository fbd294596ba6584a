import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ControlContainer, FormGroupDirective, FormsModule, ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { CustomFieldRowComponent } from '../custom-fields/custom-field-row.component';
import { ProfileBlock } from './profile-block';
import { ProfileFieldComponent } from './profile-field.component';
import { ReadOnlyValueComponent } from './read-only-value.component';

/** The person's confessor and church, and their rank if they are a deacon. */
@Component({
  selector: 'pn-profile-church',
  imports: [
    CustomFieldRowComponent,
    FieldLabelComponent,
    FormsModule,
    ProfileFieldComponent,
    ReactiveFormsModule,
    ReadOnlyValueComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './profile-church.component.html',
  viewProviders: [{ provide: ControlContainer, useExisting: FormGroupDirective }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ProfileChurchComponent extends ProfileBlock {
  protected readonly isDeaconChoices = [
    { Key: null, Value: this.translate.instant('common.Unknown') },
    { Key: false, Value: this.translate.instant('common.No') },
    { Key: true, Value: this.translate.instant('common.Yes') },
  ];

  protected get deaconText(): string {
    return this.isDeaconChoices.find(({ Key }) => Key === this.member.SpiritualInfo.IsDeacon && Key !== null)?.Value ?? '';
  }

  protected get rankText(): string {
    return (this.form.data.RanksOfDeacons ?? []).find(({ Key }) => Key === this.member.SpiritualInfo.Rank)?.Value ?? '';
  }
}
