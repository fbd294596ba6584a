import './dialog-settings';
import { ChangeDetectionStrategy, Component, TemplateRef, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatDialog, MatDialogState } from '@angular/material/dialog';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { Layers } from '@app/core/layers/layers';
import { AlertControllerService } from '@app/core/native/alert-controller.service';
import { NativeBackButtonService } from '@app/core/native/native-back-button.service';
import { installPhone } from '@app/core/native/testing/phone-bridge';
import { settle } from '@app/core/testing/data-layer';
import { ConfirmTemplateComponent } from './confirm-template.component';
import { dialogQuestions } from './dialog-questions';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class Plain {}

@Component({
  template: '<button dialog-back-btn (click)="asked = true">Back</button>',
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Asking {
  asked = false;
}

@Component({
  imports: [ConfirmTemplateComponent],
  template: `<ng-template
    ><confirm-template><span title>Leave it?</span></confirm-template></ng-template
  >`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class WithOwnQuestion {
  readonly question = viewChild.required(TemplateRef);
}

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTranslateService(),
      { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
    ],
  });
});

it.each([
  ['Escape', () => document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27 }))],
  ['a click beside it', () => document.querySelector<HTMLElement>('.cdk-overlay-backdrop')!.click()],
])('asks before %s closes a dialog from a step inside it, and then gives no answer', async (_way, leave) => {
  const dialog = TestBed.inject(MatDialog).open(Plain);
  const closed = firstValueFrom(dialog.afterClosed());
  await settle(10);
  const frame = document.createElement('pn-modaltemplate');
  document.getElementById(dialog.id)!.append(frame);
  let answer!: (leaves: boolean) => void;
  dialogQuestions.set(frame, () => (given) => (answer = given));
  TestBed.inject(Layers).add({ isOpen: () => true, back: () => undefined });
  leave();
  expect(dialog.getState()).toBe(MatDialogState.OPEN);
  answer(true);
  expect(await closed).toBeUndefined();
});

it("names a question that is a part of another dialog's template by its own title", async () => {
  const dialogs = TestBed.inject(MatDialog);
  const below = dialogs.open(WithOwnQuestion);
  await settle(10);
  const { id } = dialogs.open(below.componentInstance.question());
  await settle(10);
  const title = document.getElementById(id)!.getAttribute('aria-labelledby')!;
  expect(document.getElementById(title)?.textContent).toBe('Leave it?');
  dialogs.closeAll();
  await settle(10);
});

it('covers a dialog with another one, but leaves the keyboard to somebody who is typing there when an alert comes', async () => {
  const dialogs = TestBed.inject(MatDialog);
  const isCovered = () => document.getElementById(below.id)!.closest<HTMLElement>('.cdk-global-overlay-wrapper')!.inert;
  const below = dialogs.open(Plain);
  await settle(10);
  const field = document.getElementById(below.id)!.appendChild(document.createElement('input'));
  field.focus();
  const alert = await TestBed.inject(AlertControllerService).create({ header: 'A newer version is here' });
  await settle(10);
  expect(document.activeElement).toBe(field);
  expect(isCovered()).toBe(false);
  alert.close();
  await settle(10);
  const above = dialogs.open(Plain, { autoFocus: 'dialog', delayFocusTrap: false });
  await settle(10);
  expect(isCovered()).toBe(true);
  above.close();
  expect(isCovered()).toBe(false);
  dialogs.closeAll();
  await settle(10);
});

it("closes one thing with each press of the phone's Back, and the app at last", async () => {
  const phone = installPhone({ platform: 'android' });
  await TestBed.inject(NativeBackButtonService).init();
  const dialogs = TestBed.inject(MatDialog);
  document.body.insertAdjacentHTML(
    'beforeend',
    `<div id="shell">
      <button navbar-toggler aria-expanded="true"></button><button back-btn></button>
    </div>`,
  );
  const shell = document.getElementById('shell')!;
  const heard: string[] = [];
  const menu = shell.querySelector('[navbar-toggler]')!;
  menu.addEventListener('click', () => {
    heard.push('menu');
    menu.setAttribute('aria-expanded', 'false');
  });
  const header = shell.querySelector('[back-btn]')!;
  header.addEventListener('click', () => heard.push('page'));
  const press = async () => {
    phone.back();
    await settle(10);
    return dialogs.openDialogs.length;
  };

  const asking = dialogs.open(Asking);
  dialogs.open(Plain);
  const stubborn = dialogs.open(Plain, { disableClose: true });
  expect(await press()).toBe(3);
  stubborn.close();
  expect(await press()).toBe(1);
  expect(await press()).toBe(1);
  expect(asking.componentInstance.asked).toBe(true);
  asking.close();
  await settle(10);

  await press();
  await press();
  expect(heard).toEqual(['menu', 'page']);
  header.classList.add('hidden-animated');
  await press();
  await vi.waitFor(() => expect(phone.calls.at(-1)).toContain('Toast.show'));
  await press();
  await vi.waitFor(() => expect(phone.calls.at(-1)).toContain('App.exitApp'));
  shell.remove();
});
