import { ChangeDetectionStrategy, Component, EventEmitter } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatDialog } from '@angular/material/dialog';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { settle } from '@app/core/testing/data-layer';
import { ModalCommunication } from './modal-communication';
import { ModalTemplateComponent } from './modal-template.component';

@Component({
  imports: [ModalTemplateComponent],
  template: `<pn-modalTemplate (beforeLeave)="answer = $event" />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class AskingPage {
  answer?: EventEmitter<boolean>;
}

@Component({
  imports: [ModalTemplateComponent],
  template: `<pn-modalTemplate customClose (onclose)="closes = closes + 1" />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class ClosingPage {
  closes = 0;
}

@Component({ template: 'Sure?', changeDetection: ChangeDetectionStrategy.OnPush })
class Question {}

describe('the frame of dialogs', () => {
  let dialogs: MatDialog;
  const press = (name: string) => document.querySelector<HTMLElement>(`[aria-label="common.${name}"]`)!.click();

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        provideTranslateService(),
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
      ],
    });
    dialogs = TestBed.inject(MatDialog);
  });

  afterEach(async () => {
    dialogs.closeAll();
    await settle(10);
  });

  it('stays open until the page that asks lets it go, and then gives no answer', async () => {
    const dialog = dialogs.open(AskingPage);
    const page = dialog.componentInstance;
    let answer: unknown = 'none yet';
    dialog.afterClosed().subscribe((given) => (answer = given));
    await settle(10);
    press('back');
    await settle(10);
    expect(dialogs.openDialogs).toHaveLength(1);
    page.answer!.emit(true);
    await settle(10);
    expect(dialogs.openDialogs).toHaveLength(0);
    expect(answer).toBeUndefined();
  });

  it('leaves the closing to a page that closes itself', async () => {
    const page = dialogs.open(ClosingPage).componentInstance;
    await settle(10);
    press('back');
    press('close');
    await settle(10);
    expect([page.closes, dialogs.openDialogs.length]).toEqual([2, 1]);
  });

  it('is what the hub looks for when it closes dialogs', async () => {
    const hub = TestBed.inject(ModalCommunication);
    dialogs.open(Question);
    expect(hub.checkIfModalOpenedAndCloseIt()).toBe(false);
    dialogs.open(ClosingPage);
    expect(hub.checkIfModalOpenedAndCloseIt(true)).toBe(false);
    expect(dialogs.openDialogs).toHaveLength(2);
    expect(hub.checkIfModalOpenedAndCloseIt()).toBe(true);
    await settle(10);
    expect(dialogs.openDialogs).toHaveLength(0);
  });
});
