import type { ComponentType } from '@angular/cdk/portal';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatDialog } from '@angular/material/dialog';
import { provideTranslateService } from '@ngx-translate/core';
import { Globals } from '../state/globals';
import type { CurrentUserSettings } from '../state/user-settings';
import { playServer } from './data-layer';
import { userSettings } from './records';

/** Opens a dialog as its opener does, for a user with these settings. `closedWith` tells how it ended. */
export function openDialog<Dialog>(component: ComponentType<Dialog>, data: unknown, settings: Partial<CurrentUserSettings> = {}) {
  const server = playServer(provideTranslateService(), { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } });
  TestBed.inject(Globals).currentUserSettingsVm = userSettings(settings);
  const reference = TestBed.inject(MatDialog).open(component, { data });
  TestBed.tick();
  const closedWith = vi.fn();
  reference.afterClosed().subscribe(closedWith);
  return { server, dialog: reference.componentInstance, closedWith };
}
