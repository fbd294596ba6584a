import type { TemplateRef } from '@angular/core';
import type { DialogSize } from './dialog-utility.service';

export interface AlertDialogConfig {
  titleKey?: string;
  /** HTML; a value that a person typed is escaped by the caller. */
  msg?: string;
  /** Used when `msg` is empty. */
  msgKey?: string;
  /** A line under the message. */
  msgHintKey?: string;
  actionKey?: string;
  actionClass?: string;
  size?: DialogSize;
}

export interface ConfirmDialogConfig {
  titleKey?: string;
  /** HTML; a value that a person typed is escaped by the caller. */
  msg?: string;
  /** Used when `msg` is empty. */
  msgKey?: string;
  actionKey?: string;
  /** Shown instead of the text of `actionKey`. */
  actionText?: string;
  actionClass?: string;
  cancelKey?: string;
  size?: DialogSize;
}

/** The caller's own template as the whole dialog. */
export interface ConfirmTemplateConfig {
  dialogTemplate: TemplateRef<unknown>;
  /** Gets `closeConfirmDialog`, for the buttons of its template. */
  parentComponent: { closeConfirmDialog?: () => void };
  onClose?: () => void;
  size?: DialogSize;
  disableClose?: boolean;
}

/** Exactly one of the two is set. */
export interface ConfirmDialogData {
  defaultConfig?: ConfirmDialogConfig;
  templateConfig?: ConfirmTemplateConfig;
}
