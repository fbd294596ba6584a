import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { settle } from '@app/core/testing/data-layer';
import { MobileFilterMenuComponent } from './mobile-filter-menu.component';

@Component({
  imports: [MobileFilterMenuComponent],
  template: `
    <pn-modal />
    <section [hidden]="hidden">
      <p>before</p>
      @if (drawn) {
        <div action-menu-filter>
          one <input type="checkbox" /> <button apply-action-btn (click)="applied = true">apply</button>
        </div>
      }
      @if (note) {
        <p>note</p>
      }
      <p>between</p>
      <div action-menu-filter>two</div>
      <p>after</p>
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Page {
  @ViewChild(MobileFilterMenuComponent) menu!: MobileFilterMenuComponent;
  drawn = true;
  hidden = false;
  note = false;
  applied = false;
}

describe('the filter of narrow screens', () => {
  const show = (state: Partial<Page> = {}) => {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        provideTranslateService(),
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
      ],
    });
    const fixture = TestBed.createComponent(Page);
    Object.assign(fixture.componentInstance, state);
    fixture.autoDetectChanges();
    (window as unknown as { updateFilterMenu(): void }).updateFilterMenu();
    return {
      page: fixture.componentInstance,
      fixture,
      texts: () => fixture.nativeElement.querySelector('section').textContent.replace(/\s+/g, ''),
    };
  };

  it.each([
    [{}, true],
    [{ hidden: true }, false],
  ])('offers a filter for a page with %j: %s', async (state, offered) => {
    const { page } = show(state);
    await settle(20);
    expect(page.menu.showFilter).toBe(offered);
  });

  // Enter in a field presses the page's own button.
  it.each(['footer button', '[apply-action-btn]'])('moves the blocks into a dialog until %s applies them', async (button) => {
    const { page, fixture, texts } = show();
    await settle(20);
    page.menu.openModal();
    await settle(20);
    expect(texts()).toBe('beforebetweenafter');
    const box = document.querySelector<HTMLInputElement>('input[type=checkbox]')!;
    box.click();
    expect(box.checked).toBe(true);
    page.note = true;
    fixture.detectChanges();
    document.querySelector<HTMLElement>(button)!.click();
    await settle(20);
    expect([page.applied, texts()]).toEqual([true, 'beforeoneapplynotebetweentwoafter']);
  });
});
