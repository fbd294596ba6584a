import { ChangeDetectionStrategy, Component, inject, Injector, Input } from '@angular/core';
import { ControlType } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { AttachmentService } from '../attachments/attachment.service';
import { SrcDirective } from '../images/src.directive';
import { SafePipe } from '../pipes';
import type { FieldConfig } from './field-config';
import { fieldAlias, selectedOptionsText } from './field-settings';

const NAME_PARTS = ['firstName', 'lastName', 'thirdName', 'fourthName'];
const HOUSE_PARTS = ['Building', 'Floor', 'Flat'];

/** A field's label and value for reading. What a person typed is shown as text, never as markup. */
@Component({
  selector: 'pn-field-view',
  imports: [SafePipe, SrcDirective],
  templateUrl: './field-view.component.html',
  styleUrl: './field-view.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FieldViewComponent {
  @Input({ required: true }) config!: FieldConfig;
  @Input({ required: true }) isForms!: boolean;

  readonly types = ControlType;
  private readonly translate = inject(TranslateService);
  private readonly dates = inject(DateFormatService);
  private readonly injector = inject(Injector);
  private readonly globals = inject(Globals);

  get alias(): string {
    return fieldAlias(this.config, this.translate);
  }

  /** No line stands for an empty field; false counts as empty, 0 is an answer. */
  get lines(): string[] {
    const value = selectedOptionsText(this.config.value, this.config.MemberFieldListValues);
    if (!value && value !== 0) return [];
    switch (this.config.ControlType) {
      case ControlType.DateField:
        return [this.dates.getDateFormat(value)];
      case ControlType.FileUploader:
        return [value.FileName].filter(Boolean);
      case ControlType.Name:
        return [NAME_PARTS.map((part) => value[part] ?? '').join(' ')];
      case ControlType.Address:
        return this.addressLines(value);
      case ControlType.Toggle:
        return [this.translate.instant('common.Yes')];
      default:
        return [String(value)];
    }
  }

  get isClickableLink(): boolean {
    const { ControlType: type, value } = this.config;
    return type === ControlType.FileUploader && !!value?.FileName && this.attachments.isClickable(value);
  }

  /** Looked up by a stored file only: it brings the preview dialog along. */
  private get attachments(): AttachmentService {
    return this.injector.get(AttachmentService);
  }

  valueClk(): void {
    this.attachments.getFile(this.config.value, this.isForms);
  }

  private addressLines(address: Record<string, any>): string[] {
    const { AddressLine, Directions, AreaName, CityName, CountryName, ZipCode } = address;
    const country = this.globals.ApplicationSettings?.EnableMultiCountries && CountryName;
    const place = (CityName || AreaName) && [AreaName, CityName, country].filter(Boolean).join(', ');
    const house = HOUSE_PARTS.map(
      (part) =>
        address[part] &&
        this.translate.instant('common.labelled', {
          label: this.translate.instant(`manageMemberFields.fields.${part}`),
          value: address[part],
        }),
    );
    return [AddressLine, Directions, place, ZipCode, ...house].filter(Boolean);
  }
}
