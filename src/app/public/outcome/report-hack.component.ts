import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { BaseComponent } from '@app/core/base/base-component';
import { ReportHackService } from './report-hack.service';

/** Opened from an e-mail about a changed password: tells the server that it was somebody else. */
@Component({ selector: 'pn-report-hack', template: '', changeDetection: ChangeDetectionStrategy.Eager })
export class ReportHackComponent extends BaseComponent {
  constructor() {
    super('ReportHackComponent');
    const [c, e] = ['c', 'e'].map((name) => this.url.getParameterByName(name));
    inject(ReportHackService).reportHack(c, e).subscribe();
  }
}
