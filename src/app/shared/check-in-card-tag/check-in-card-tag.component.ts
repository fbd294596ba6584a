import { booleanAttribute, ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PnDateTimePipe } from '../pipes';

/** A name tag of the check-in: the child's, or the parents' with the same code. */
@Component({
  selector: 'pn-check-in-card-tag',
  imports: [PnDateTimePipe, TranslatePipe],
  templateUrl: './check-in-card-tag.component.html',
  styleUrl: './check-in-card-tag.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckInCardTagComponent {
  @Input({ transform: booleanAttribute }) isParentMode = false;
  @Input() checkInDate?: Date | string | null;
  @Input() uniqueKey = '';
  @Input() memberFirstName = '';
  @Input() memberFamilyName = '';
  @Input() customField?: { alias: string | null; value: string | null } | null;
}
