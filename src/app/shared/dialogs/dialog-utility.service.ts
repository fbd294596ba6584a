import { ComponentType } from '@angular/cdk/portal';
import { Injectable, NgZone, TemplateRef, inject } from '@angular/core';
import { MatDialog, MatDialogRef } from '@angular/material/dialog';
import { ModalWidth } from '@app/core/constants/limits';

/** A name of the width table; any other gives the ordinary width. */
export type DialogSize = 'sm' | 'md' | 'lg' | (string & {});

export const FULL_WIDTH_ON_PHONES = 'full-width-mobile';

/** Opens any component or template as a dialog at one of the named widths. */
@Injectable({ providedIn: 'root' })
export class DialogUtilityService {
  private readonly dialogs = inject(MatDialog);
  private readonly zone = inject(NgZone);

  openDialog<T, R = any>(
    content: ComponentType<T> | TemplateRef<T>,
    data: unknown = null,
    size?: DialogSize,
    panelClass = '',
    disableClose = false,
  ): MatDialogRef<T, R> {
    return this.dialogs.open(content, {
      width: `${this.getSizeDialogInPixel(size)}px`,
      data,
      panelClass: panelClass || FULL_WIDTH_ON_PHONES,
      disableClose,
    });
  }

  /** For callers that the framework doesn't see, such as page globals and widget callbacks. */
  openDialogInsideZone<T, R = any>(...options: Parameters<typeof this.openDialog<T, R>>): MatDialogRef<T, R> {
    return this.zone.run(() => this.openDialog<T, R>(...options));
  }

  getSizeDialogInPixel(size?: DialogSize): number {
    return (ModalWidth as Record<string, number>)[size ?? ''] ?? ModalWidth.otherWise;
  }

  closeAll(): void {
    this.dialogs.closeAll();
  }
}
