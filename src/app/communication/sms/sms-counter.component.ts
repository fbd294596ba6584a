import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { sentText, SmsCounter, withoutPlaceholders } from './sms-counter';

/** The line under a text message: its length, the length of one part, and the number of parts; with placeholders the least. */
@Component({
  selector: 'pn-sms-counter',
  imports: [TranslatePipe],
  template: `@if (hasPlaceholders() && count().messages < 2) {
      {{ 'messagePage.newMessageModal.minOneMessage' | translate }}
    } @else {
      <bdi dir="ltr" [title]="'messagePage.newMessageModal.counterHint' | translate: count()"
        >{{ hasPlaceholders() ? '≥ ' : '' }}{{ count().length }} / {{ count().per_message }} ({{ count().messages }})</bdi
      >
    }`,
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
  readonly hasPlaceholders = input(false);
  protected readonly count = computed(() => {
    const text = sentText(this.text() ?? '');
    return SmsCounter.count(this.hasPlaceholders() ? withoutPlaceholders(text) : text);
  });
}
