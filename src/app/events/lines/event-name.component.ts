import { booleanAttribute, ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/** Used as a pair, header and second line, so that no name shows twice. */
@Component({
  selector: 'pn-event-name',
  template: `@if (text()) {
    <bdi>{{ text() }}</bdi>
  }`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EventNameComponent {
  readonly eventName = input<string | null>();
  readonly name = input<string | null>();
  readonly isMainHeaderView = input(false, { transform: booleanAttribute });

  protected readonly text = computed(() =>
    this.isMainHeaderView() ? this.eventName() || this.name() : this.eventName() && this.name(),
  );
}
