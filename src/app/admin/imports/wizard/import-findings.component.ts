import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** What the service found wrong in a file, under a heading; nothing when it found nothing. */
@Component({
  selector: 'pn-import-findings',
  imports: [TranslatePipe],
  template: `@if (texts?.length) {
    <div class="pn-notice mt-3" [class.bad]="!isWarning">
      <h2>{{ headingKey | translate }}</h2>
      <ul tabindex="0" [attr.aria-label]="headingKey | translate">
        @for (text of texts; track $index) {
          <li>
            <bdi>{{ text }}</bdi>
          </li>
        }
      </ul>
    </div>
  }`,
  styles: `
    h2 {
      margin: 0 0 var(--space-2);
      font-size: var(--text-m);
    }
    ul {
      max-height: 15rem;
      padding-inline-start: var(--space-4);
      overflow-y: auto;
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImportFindingsComponent {
  @Input({ required: true }) headingKey = '';
  @Input({ required: true }) texts?: readonly string[] | null;
  @Input() isWarning = false;
}
