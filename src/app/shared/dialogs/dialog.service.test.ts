/*
 * Drives the shared dialogs as callers do and reads the outcome from the document, where the
 * overlays are drawn outside any test fixture. No translations are loaded, so the keys themselves
 * appear as the texts to look for. Dialogs open and close asynchronously, hence a `settle` after
 * each step.
 */
import { ChangeDetectionStrategy, Component, TemplateRef, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { settle } from '@app/core/testing/data-layer';
import { DialogService } from './dialog.service';
import { DialogUtilityService } from './dialog-utility.service';

@Component({ template: '<ng-template #own><i>own</i></ng-template>', changeDetection: ChangeDetectionStrategy.Eager })
class Caller {
  /**
   * Static, so the template is there right after `createComponent`, without a round of change
   * detection.
   */
  @ViewChild('own', { static: true }) readonly own!: TemplateRef<unknown>;
  closeConfirmDialog?: () => void;
}

describe('alerts and confirmations', () => {
  let service: DialogService;
  const pane = () => document.querySelector<HTMLElement>('.cdk-overlay-pane');
  // Compares the whole trimmed text; a missing button comes back as undefined despite the `!`.
  const button = (text: string) => [...document.querySelectorAll('button')].find((each) => each.textContent?.trim() === text)!;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: 'elsewhere', children: [] }]),
        provideTranslateService(),
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
      ],
    });
    // Creating the service also puts `ConfirmDialog` on the window, which the first test calls.
    service = TestBed.inject(DialogService);
  });

  afterEach(async () => {
    service.closeAll();
    // Lets the overlays leave the document, or the next test's `pane()` could find an old one.
    await settle(20);
  });

  it('asks through the page global, and tells the answer before it is done', async () => {
    const heard: unknown[] = [];
    const { ConfirmDialog } = window as unknown as Record<'ConfirmDialog', (...args: unknown[]) => void>;
    ConfirmDialog(
      (result: unknown) => heard.push(result),
      () => heard.push('done'),
      '',
    );
    await settle(20);
    const texts = ['dialog.confirmDialog.title', 'dialog.confirmDialog.contentMsg', 'dialog.cancel', 'common.Delete'];
    texts.forEach((text) => expect(pane()!.textContent).toContain(text));
    // No size was given, so the ordinary width applies.
    expect(pane()!.style.width).toBe('400px');
    expect(button('common.Delete').classList).toContain('btn-danger');
    button('common.Delete').click();
    await settle(20);
    // The answer arrives before the completion, and each just once.
    expect(heard).toEqual([true, 'done']);
  });

  it('shows given texts before those of keys, as HTML without anything that runs', async () => {
    // Both dialogs are open at the same time, since the second doesn't replace the first.
    service.openAlertDialog({ msg: '<b>Too large</b><img src=x onerror="window.ran = true">', msgKey: 'a.key' });
    service.openDefaultConfirmMsg({ actionText: 'Leave', actionKey: 'a.key' });
    await settle(20);
    expect(document.body.textContent).not.toContain('a.key');
    expect(button('Leave')).toBeTruthy();
    expect(document.querySelector('pn-alert-dialog b')?.textContent).toBe('Too large');
    expect(document.querySelector('[onerror]')).toBeNull();
  });

  it("shows the caller's own template, which only the caller closes", async () => {
    const caller = TestBed.createComponent(Caller).componentInstance;
    const onClose = vi.fn();
    service.openConfirmMsg({ dialogTemplate: caller.own, parentComponent: caller, onClose, disableClose: true });
    await settle(20);
    // A click beside the dialog would normally close it; with `disableClose` the pane must still
    // be there.
    document.querySelector<HTMLElement>('.cdk-overlay-backdrop')!.click();
    await settle(20);
    expect(pane()!.textContent).toBe('own');
    // The function was put on the caller when the dialog opened.
    caller.closeConfirmDialog!();
    await settle(20);
    expect([pane(), onClose.mock.calls.length]).toEqual([null, 1]);
  });

  it('opens no dialog over another page than the one where it was asked for', async () => {
    const utility = TestBed.inject(DialogUtilityService);
    // Plays a dialog whose code takes a while to load.
    const code = () => settle(20).then(() => Caller);
    // Not awaited: after the change of page this promise never settles, and the test would hang.
    void utility.openWhenLoaded(code());
    await TestBed.inject(Router).navigateByUrl('/elsewhere');
    await settle(40);
    expect(pane()).toBeNull();
    // The same loading without a navigation does open the dialog, which shows that the wait above
    // was long enough.
    void utility.openWhenLoaded(code());
    await settle(40);
    expect(pane()).toBeTruthy();
  });

  it('knows three widths by name', () => {
    const utility = TestBed.inject(DialogUtilityService);
    // `huge` and a missing size both fall back to 400.
    expect(['sm', 'md', 'lg', 'huge', undefined].map((size) => utility.getSizeDialogInPixel(size))).toEqual([
      300, 600, 1000, 400, 400,
    ]);
  });
});
