/*
 * Shows the subject, body and files of one notification in a dialog. The opener passes the content
 * as the dialog's data, so nothing is requested here.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { FilesViewerComponent } from '@app/shared/files-viewer/files-viewer.component';
import { TrackAnchorLinksDirective } from '@app/shared/layout/track-anchor-links.directive';
import { SafePipe } from '@app/shared/pipes';

/**
 * Names just the fields that the dialog needs, so an opener can pass a fuller record.
 */
export interface NotificationContentData {
  Subject: string;
  /** HTML. */
  Body: string;
  /**
   * null when the notification has no files, which the template has to allow for.
   */
  Attachments: { FileName: string; Path: string; Size: number }[] | null;
}

/** Shows one notification as it was sent. */
@Component({
  selector: 'pn-notification-content-dialog',
  imports: [FilesViewerComponent, ModalTemplateComponent, SafePipe, TrackAnchorLinksDirective],
  templateUrl: './notification-content-dialog.component.html',
  styleUrl: './notification-content-dialog.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NotificationContentDialogComponent {
  /**
   * Taken once when the dialog is created; another notification needs a new dialog.
   */
  readonly model = { selectedNotification: inject<NotificationContentData>(MAT_DIALOG_DATA) };
}
