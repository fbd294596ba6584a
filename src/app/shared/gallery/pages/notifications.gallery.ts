/*
 * Shows one button for each sample message and passes its text, type and options to the
 * notification service on a click. A further button blocks the page for a short time. New cases
 * need only an entry in the list, not a change to the template.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { ToastOptions, ToastType } from '@app/core/utilities/notifications.utility';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';

interface Sample {
  /**
   * Button label and track key at once, so it must be unique among the samples.
   */
  name: string;
  type: ToastType;
  text: string;
  /**
   * When left out, undefined is passed on to showMessage.
   */
  options?: ToastOptions;
}

@Component({
  selector: 'pn-notifications-gallery',
  imports: [MatButton],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <div class="d-flex flex-wrap gap-2">
      @for (sample of samples; track sample.name) {
        <button matButton="tonal" type="button" (click)="notifications.showMessage(sample.text, sample.type, sample.options)">
          {{ sample.name }}
        </button>
      }
      <button matButton="tonal" type="button" (click)="block()">Blocked for two seconds</button>
    </div>
  `,
})
export class NotificationsGallery {
  readonly samples: Sample[] = [
    { name: 'Success', type: 'success', text: 'The family was saved.' },
    { name: 'Error', type: 'error', text: 'This e-mail address belongs to somebody else.', options: { closeButton: true } },
    { name: 'Attention', type: 'attention', text: 'Three of the ten people have no phone number, so the message reaches seven.' },
    {
      name: 'Running task',
      type: 'attention',
      text: 'Deleting 120 people',
      options: { title: 'In progress …', hint: "Please don't reload the page; you can move around.", foldable: true, timeOut: 0 },
    },
    { name: 'Finished task', type: 'success', text: '120 people were deleted.', options: { closeLabel: 'Dismiss', timeOut: 0 } },
    {
      name: 'Message',
      type: 'info',
      text: 'The choir meets at seven tonight, in the small hall beside the garden.',
      options: { title: 'Choir', closeButton: true, timeOut: 0 },
    },
  ];

  private readonly notifications = inject(NotificationsUtility);

  block(): void {
    this.notifications.blockUI();
    // The timer is not tied to the component, so the page is unblocked even if the user has left
    // this view in the meantime. The arrow function keeps this pointing at the component.
    setTimeout(() => this.notifications.unblockUI(), 2000);
  }
}
