import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { untilAnswered } from '@app/shared/requests/until-answered';
import { ReportHackService } from './report-hack.service';

/** Opened from an e-mail about a changed password: tells the server that it was somebody else. */
@Component({ selector: 'pn-report-hack', template: '', changeDetection: ChangeDetectionStrategy.Eager })
export class ReportHackComponent {
  private readonly url = inject(UrlUtility);

  constructor() {
    const [c, e] = ['c', 'e'].map((name) => this.url.getParameterByName(name));
    inject(ReportHackService).reportHack(c, e).pipe(untilAnswered()).subscribe();
  }
}
