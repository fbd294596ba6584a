/*
 * Opens a small dialog with the real action buttons in it and presses Enter in three kinds of
 * field. Each `confirmed` from the buttons raises `saved`, so that counter shows which key presses
 * set off the main button.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { playServer, settle } from '@app/core/testing/data-layer';
import { DialogActionsComponent } from './dialog-actions.component';
import { ModalTemplateComponent } from './modal-template.component';

@Component({
  imports: [DialogActionsComponent, ModalTemplateComponent],
  template: `<pn-modalTemplate>
    <form content><input id="name" /><input id="chosen" type="checkbox" /><textarea id="note"></textarea></form>
    <pn-dialog-actions actions [isBusy]="isBusy" (confirmed)="saved = saved + 1" />
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class ShortDialog {
  saved = 0;
  isBusy = false;
}

it('Enter in a single line saves, in a text of several lines it does not', async () => {
  playServer(provideRouter([]), provideTranslateService());
  const { componentInstance: dialog } = TestBed.inject(MatDialog).open(ShortDialog);
  // Renders the dialog; before this the fields can't be relied on to be in the document.
  TestBed.tick();
  const enter = async (id: string) => {
    // A scripted key press makes the browser submit nothing, so a save can only come from a
    // listener, which the bubbling event reaches.
    const key = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true });
    document.getElementById(id)!.dispatchEvent(key);
    await settle(1);
    return dialog.saved;
  };
  // The entries are running totals, taken in this order: 0 after the text area, 0 after the
  // checkbox, 1 after the single line.
  expect([await enter('note'), await enter('chosen'), await enter('name')]).toEqual([0, 0, 1]);
});
