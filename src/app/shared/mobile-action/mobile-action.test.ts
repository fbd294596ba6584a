import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { REQUEST_ACTIVITY } from '@app/core/data/request-activity';
import { DisableButtonFormSubmitDirective } from '../form-directives/disable-button-form-submit.directive';
import { MobileActionDirective } from './mobile-action.directive';
import { MobileActionService } from './mobile-action.service';

@Component({
  imports: [DisableButtonFormSubmitDirective, MobileActionDirective],
  template: `
    @if (isShown) {
      <button mobileAction="export" title="Export" order="2" [disabled]="isDisabled" (click)="clicks = clicks + 1"></button>
    }
    <mat-dialog-container class="cdk-overlay-pane" id="pane-1">
      <button mobileAction="" mostUsed [pnDisableButtonFormSubmit]="{ valid: true }" withLoading (click)="clicks = clicks + 1">
        Save &amp; close
      </button>
    </mat-dialog-container>
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Page {
  isShown = true;
  isDisabled = false;
  clicks = 0;
}

describe('mobileAction', () => {
  let page: ComponentFixture<Page>;
  const actions = async () => {
    page.changeDetectorRef.markForCheck();
    page.detectChanges();
    await Promise.resolve();
    return firstValueFrom(TestBed.inject(MobileActionService).actions);
  };

  beforeEach(() => {
    page = TestBed.createComponent(Page);
  });

  it('offers a button while it exists, as it is, in the title bar that it belongs to', async () => {
    const [exporting, saving] = await actions();
    expect(exporting).toMatchObject({
      key: 'export',
      order: 2,
      icon: 'arrow-alt-to-bottom',
      name: 'Export',
      mostUsed: false,
      outlet: undefined,
    });
    expect(saving).toMatchObject({ name: 'Save &amp; close', mostUsed: true, outlet: 'modal-pane-1' });
    exporting.clickFn();
    expect(page.componentInstance.clicks).toBe(1);

    page.componentInstance.isDisabled = true;
    const [disabled] = await actions();
    disabled.clickFn();
    expect([disabled.disabled, page.componentInstance.clicks]).toEqual([true, 1]);

    page.componentInstance.isShown = false;
    expect(await actions()).toHaveLength(1);
  });

  it('lets a save button act once until its request has come back', async () => {
    vi.useFakeTimers();
    const requestActivity = TestBed.inject(REQUEST_ACTIVITY);
    const [, saving] = await actions();
    saving.clickFn();
    requestActivity.next(1);
    vi.advanceTimersByTime(5000);
    saving.clickFn();
    expect(page.componentInstance.clicks).toBe(1);
    expect((await actions())[1].loading).toBe(true);
    requestActivity.next(0);
    vi.advanceTimersByTime(100);
    saving.clickFn();
    expect(page.componentInstance.clicks).toBe(2);
    vi.useRealTimers();
  });
});
