import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { PlayedServer, playServer } from '@app/core/testing/data-layer';
import { PnMenuComponent } from './pn-menu.component';

describe('PnMenuComponent', () => {
  let server: PlayedServer;
  let account: PnMenuComponent;

  beforeEach(() => {
    server = playServer({ provide: Store, useValue: {} });
    account = TestBed.inject(PnMenuComponent);
  });

  it('opens no page in a church service that the server refuses', () => {
    const pages: string[] = [];
    const answers = [
      ['success', '/Core/Dashboard'],
      ['error', ''],
    ] as const;
    for (const [Type, page] of answers) {
      account.switchUserAccount('7').subscribe((route) => pages.push(route));
      server.answer('Account/SwitchUserAccount?churchServiceId=7', page, { Type });
    }
    expect(pages).toEqual(['/Core/Dashboard']);
  });
});
