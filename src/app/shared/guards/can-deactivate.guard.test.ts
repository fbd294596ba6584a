import { ChangeDetectionStrategy, Component, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { appInjector } from '@app/core/base/app-injector';
import { DialogService } from '../dialogs/dialog.service';
import { CanDeactivateGuard } from './can-deactivate.guard';
import { UnsavedChanges } from './unsaved-changes';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class Settings {
  readonly form = { name: 'St Mary' };
  readonly changes = new UnsavedChanges(() => this.form);
  readonly canDeactivate = () => this.changes.canDeactivate();
}

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class Plain {}

describe('leaving a page with changes', () => {
  it('asks once, stays on a refusal and goes on after a confirmation', async () => {
    const answers: (boolean | undefined)[] = [undefined, true];
    const openDefaultConfirmMsg = vi.fn((_config, onResult, onComplete) => {
      onResult(answers.shift());
      onComplete();
    });
    const guarded = { canDeactivate: [CanDeactivateGuard] };
    TestBed.configureTestingModule({
      providers: [
        { provide: DialogService, useValue: { openDefaultConfirmMsg } },
        provideRouter([
          { path: 'settings', component: Settings, ...guarded },
          { path: 'plain', component: Plain, ...guarded },
        ]),
      ],
    });
    appInjector.use(TestBed.inject(Injector));
    const harness = await RouterTestingHarness.create();
    const router = TestBed.inject(Router);
    const go = async (url: string) => {
      await router.navigateByUrl(url);
      return router.url;
    };

    const page = await harness.navigateByUrl('/settings', Settings);
    page.form.name = 'St Mark';
    expect(await go('/plain')).toBe('/settings');
    expect(page.changes.exist).toBe(true);
    expect(await go('/plain')).toBe('/plain');
    expect(page.changes.exist).toBe(false);
    expect(await go('/settings')).toBe('/settings');
    expect(await go('/plain')).toBe('/plain');
    expect(openDefaultConfirmMsg).toHaveBeenCalledTimes(2);
  });
});
