import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import type { DateValue } from '../records/member-model';

@Component({ selector: 'pn-home-church', template: '', changeDetection: ChangeDetectionStrategy.Eager })
export class HomeChurchComponent {
  @Input() churchName = '';
  @Input() canEdit = false;
  @Input() memberId = 0;
  @Input() hasFamilyMembers = false;
  @Input() lastChangeDate: DateValue = null;
  @Output() readonly churchNameChange = new EventEmitter<string>();
  @Output() readonly canEditChange = new EventEmitter<boolean>();
  @Output() readonly lastChangeDateChange = new EventEmitter<DateValue>();
}
