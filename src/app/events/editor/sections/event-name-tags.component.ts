import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  Injector,
  Input,
  OnInit,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { takesAnswer } from '@app/core/enums/control-kinds';
import { MemberEntryType } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { MemberUtilityService } from '@app/people';
import { CheckInCardTagComponent } from '@app/shared/check-in-card-tag/check-in-card-tag.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { EditedEvent } from '../edited-event';

/** Whether name tags are printed at check-in and with which of the church's own fields, with a preview. */
@Component({
  selector: 'pn-event-name-tags',
  imports: [CheckInCardTagComponent, FormsModule, IconComponent, MatSlideToggle, SelectComponent, TranslatePipe],
  templateUrl: './event-name-tags.component.html',
  styleUrl: './section.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventNameTagsComponent implements OnInit {
  @Input({ required: true }) eventVm!: EditedEvent;

  protected isIncludeCustomFieldOpened = false;
  protected isInPreviewTagMode = false;
  protected readonly checkInDate = new Date();
  protected readonly uniqueKey = 'A3224';
  private readonly formats = inject(DateFormatService);
  protected readonly customFields = inject(MemberUtilityService)
    .prepareCustomFields(null, inject(MemberSecurityService).getMemberRoleFieldsConfigurations())
    .filter((field) => takesAnswer(field) && field.MemberEntryType !== MemberEntryType.File)
    .map((field) => ({
      Key: field['ChurchServiceMemberFieldId'] as number,
      Value: field.Alias ?? '',
      sample: { alias: field.Alias ?? '', value: this.getCustomFieldDefaultValue(field) },
    }));
  private readonly preview = viewChild<ElementRef<HTMLElement>>('preview');
  private readonly injector = inject(Injector);

  protected get sampleField() {
    return this.customFields.find(({ Key }) => Key === this.eventVm.ChurchServiceMemberFieldId)?.sample;
  }

  ngOnInit(): void {
    this.isIncludeCustomFieldOpened = !!this.eventVm.ChurchServiceMemberFieldId;
  }

  includeCustomFieldChange(): void {
    if (!this.isIncludeCustomFieldOpened) this.eventVm.ChurchServiceMemberFieldId = 0;
  }

  togglePreview(): void {
    this.isInPreviewTagMode = !this.isInPreviewTagMode;
    const show = () => this.preview()?.nativeElement.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
    afterNextRender(show, { injector: this.injector });
  }

  private getCustomFieldDefaultValue({ MemberEntryType: type, MemberFieldListValues: choices }: FieldConfig): string {
    if (type === MemberEntryType.Date) return this.formats.getDateFormat(this.checkInDate);
    if (type === MemberEntryType.List) return (Array.isArray(choices) && choices[0]?.Value) || '';
    return type === MemberEntryType.Number ? '123' : 'ABC';
  }
}
