import { ChangeDetectionStrategy, Component, Input } from '@angular/core';

/** A value of a person that can only be read here; dashes stand for none. */
@Component({
  selector: 'pn-read-only-value',
  template: `<div class="label">{{ label }}</div>
    @if (text) {
      <p class="m-0">
        <bdi>{{ text }}</bdi>
      </p>
    } @else {
      <p class="empty-value">ــــــــ</p>
    }`,
  styles: `
    .label {
      color: var(--text-soft);
      font-size: var(--text-s);
    }
    p {
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReadOnlyValueComponent {
  @Input() label = '';
  @Input() text: string | null | undefined = '';
}
