import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SmsCounter } from './sms-counter';

/** The line under a text message: its length, the length of one part, and the number of parts. */
@Component({
  selector: 'pn-sms-counter',
  imports: [TranslatePipe],
  template: `<bdi dir="ltr" [title]="'messagePage.newMessageModal.counterHint' | translate: count()"
    >{{ count().length }} / {{ count().per_message }} ({{ count().messages }})</bdi
  >`,
  styles: `
    :host {
      color: var(--text-soft);
      font-size: var(--text-s);
      font-variant-numeric: tabular-nums;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SmsCounterComponent {
  readonly text = input.required<string | null | undefined>();
  protected readonly count = computed(() => SmsCounter.count(this.text() ?? ''));
}
