/*
 * Tests the public frame around a small page in a working router: the church's name, logo and
 * icon, the options in the address, and the making anew of the page. Each test has to call open
 * first, since it sets up the services and assigns the frame that element() reads.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideStore, Store } from '@ngrx/store';
import { accountStateReducer, updateAccountSettings } from '@app/core/state/account-state';
import { Globals } from '@app/core/state/globals';
import { playServer } from '@app/core/testing/data-layer';
import { applicationSettings } from '@app/core/testing/records';
import { provideTexts } from '@app/core/translate/translation.module';
import { PublicLayoutComponent } from './public-layout.component';

/**
 * Counts the pages made since the last open, so "page 2" in the text proves that a second instance
 * was created.
 */
let pages = 0;

@Component({ template: 'page {{ number }}', changeDetection: ChangeDetectionStrategy.Eager })
class PageComponent {
  readonly number = ++pages;
}

describe('the public frame', () => {
  let frame: RouterTestingHarness;

  const open = async (address: string) => {
    pages = 0;
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        observe() {}
      },
    );
    playServer(
      provideTexts(),
      provideStore({ accountState: accountStateReducer }),
      provideRouter([{ path: '', component: PublicLayoutComponent, children: [{ path: '**', component: PageComponent }] }]),
    );
    // Must be set before the address is opened, because the frame reads the name and logo while it
    // is constructed.
    TestBed.inject(Globals).ApplicationSettings = applicationSettings({
      IsStandaloneEnabled: true,
      ChurchServiceName: 'Grace Church',
      LogoPath: '/api/files/grace.svg',
    });
    frame = await RouterTestingHarness.create(address);
  };
  const element = () => frame.routeNativeElement!;

  it("wears the site's church, or the one that a page names", async () => {
    // The frame changes an icon link that it finds but adds none, so there has to be one.
    document.head.innerHTML = '<link rel="icon" href="x" />';
    await open('/guest');
    const shown = () => [
      element().querySelector('h1')?.textContent,
      document.title,
      document.querySelector('link')?.getAttribute('href'),
    ];
    expect(shown()).toEqual(['Grace Church', 'Grace Church', '/api/files/grace.svg']);
    // A name and logo from a page go before the site's own. The default photo is shown as the logo
    // but not as the tab's icon, which falls back to the product's.
    TestBed.inject(Store).dispatch(updateAccountSettings('St. Mark', 'assets/images/church-default-photo.png'));
    frame.detectChanges();
    expect(shown()).toEqual(['St. Mark', 'St. Mark', 'assets/images/favico.png']);
  });

  // The second row has a bare logo key, which counts as on, and isEmbed=false, which counts as
  // off. Without a logo key the header is shown.
  it.each([
    ['/events', false, true, ''],
    ['/events?isEmbed=false&logo', false, true, ''],
    ['/events?isEmbed&logo=false&bg=red', true, false, 'red'],
  ])('%s: embedded %s, with its header %s, on "%s"', async (address, isEmbedded, hasHeader, background) => {
    await open(address);
    expect(element().classList.contains('embedded')).toBe(isEmbedded);
    expect(element().querySelector('header') !== null).toBe(hasHeader);
    expect(element().querySelector('main')!.style.backgroundColor).toBe(background);
  });

  it('makes the page anew when the program asks for it, and keeps the address', async () => {
    await open('/events?pnId=7');
    const done = vi.fn();
    TestBed.inject(Globals).reloadApp(null, done);
    await vi.waitFor(() => expect(done).toHaveBeenCalled());
    // The callback comes once the outlet is switched on again but before it is drawn; this check
    // creates the second page.
    frame.detectChanges();
    expect(element().textContent).toContain('page 2');
    expect(TestBed.inject(Router).url).toBe('/events?pnId=7');
  });
});
