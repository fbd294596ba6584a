import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { EventPrivacy } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { CardLayoutComponent } from '@app/shared/card-layout/card-layout.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { OccurrenceCardVm } from './occurrence-card-vm';

const PRIVACY_ICONS: Readonly<Record<EventPrivacy, string>> = {
  [EventPrivacy.Users]: 'user-lock',
  [EventPrivacy.Members]: 'users',
  [EventPrivacy.Public]: 'globe-americas',
};

/** Occurrences of events, one card each: when, what and for whom. */
@Component({
  selector: 'pn-instance-card',
  imports: [CardLayoutComponent, IconComponent, MatTooltip, NoDataResultComponent, TranslatePipe],
  templateUrl: './instance-card.component.html',
  styleUrl: './instance-card.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class InstanceCardComponent extends BaseComponent {
  @Input() instances: readonly OccurrenceCardVm[] | null | undefined = [];
  @Input() widthClass = '';
  @Input() showIcons = false;
  private readonly formats = inject(DateFormatService);
  private readonly translate = inject(TranslateService);

  constructor() {
    super('InstanceCardComponent');
  }

  protected part(date: string, format: string): string {
    return this.formats.getFormat(date, format, true);
  }

  protected privacyOf({ Privacy }: OccurrenceCardVm): { icon: string; text: string } {
    const text = this.translate.privacyEvents.find(({ value }) => value === Privacy)?.text ?? '';
    return { icon: PRIVACY_ICONS[Privacy], text };
  }
}
