import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PnDateTimePipe } from '@app/shared/pipes';
import type { MemberCommunicationItem } from '../records/communication-records';

/** A thread of texts, the oldest on top, opened at its end. */
@Component({
  selector: 'pn-member-communication',
  imports: [PnDateTimePipe, TranslatePipe],
  template: `
    <div class="scroller" role="log" tabindex="0" [attr.aria-label]="'messagePage.newMessageModal.textMsgs' | translate">
      <div>
        @for (message of communications; track $index) {
          <article [class.reply]="message.IsReply">
            <header>
              <bdi>{{ message.SenderName }}</bdi>
              <small
                ><bdi>{{ message.SenderDate | pnDateTime }}</bdi></small
              >
            </header>
            <p [textContent]="message.Content"></p>
          </article>
        }
      </div>
    </div>
  `,
  styleUrl: './member-communication.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MemberCommunicationComponent {
  @Input({ required: true, transform: oldestFirst }) communications!: readonly MemberCommunicationItem[];
}

function oldestFirst(messages: readonly MemberCommunicationItem[]): MemberCommunicationItem[] {
  return [...messages].sort((a, b) => Date.parse(a.SenderDate) - Date.parse(b.SenderDate) || 0);
}
