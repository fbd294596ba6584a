/*
 * Shows the subject, body and attachments of a single e-mail in a dialog. The opener fetches the
 * e-mail first and passes it as the dialog's data, so nothing is loaded here until an attachment
 * is clicked, which hands that attachment to MemberService for download.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import type { EmailContent } from '@app/communication';
import { MemberService } from '@app/people';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { TrackAnchorLinksDirective } from '@app/shared/layout/track-anchor-links.directive';
import { SafePipe } from '@app/shared/pipes';

/** Shows one e-mail as it was written. */
@Component({
  imports: [IconComponent, ModalTemplateComponent, SafePipe, TrackAnchorLinksDirective],
  template: `<pn-modalTemplate hideActions>
    <ng-container ngProjectAs="[title]">{{ email.Subject }}</ng-container>
    <div content>
      <div class="stored-text" dir="auto" pnTrackAnchorLinks [innerHTML]="email.Body | safe"></div>
      @if (email.Attachments?.length) {
        <hr />
        <ul class="list-unstyled">
          @for (attachment of email.Attachments; track $index) {
            <li>
              <button type="button" class="btn-link" (click)="members.donwloadFileById(attachment)">
                <pn-icon class="me-1" icon="paperclip" /><bdi>{{ attachment.FileName }}</bdi>
              </button>
            </li>
          }
        </ul>
      }
    </div>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EmailContentDialogComponent {
  /**
   * Attachments may be absent while the other fields stay required, so an opener can pass an
   * e-mail that has none. The template therefore tests the length with "?." and leaves out the
   * line and the list when there is nothing to show.
   */
  protected readonly email = inject<Omit<EmailContent, 'Attachments'> & Partial<EmailContent>>(MAT_DIALOG_DATA);
  protected readonly members = inject(MemberService);
}
