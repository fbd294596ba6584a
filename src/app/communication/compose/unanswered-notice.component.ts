import { afterNextRender, ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Keeps a sender from sending twice what may have gone out. */
@Component({
  selector: 'pn-unanswered-notice',
  imports: [TranslatePipe],
  template: `{{ 'communication.mayHaveGoneOut' | translate }}`,
  host: { class: 'pn-notice bad', role: 'alert' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnansweredNoticeComponent {
  constructor() {
    const notice = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => notice.scrollIntoView({ block: 'nearest' }));
  }
}
