/*
 * Draws one heading with Angular and zone change detection, so that loading it costs little beyond
 * the framework itself.
 */
import { ChangeDetectionStrategy, Component, provideZoneChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';

@Component({ selector: 'app-root', template: '<h1>Ready</h1>', changeDetection: ChangeDetectionStrategy.OnPush })
class EmptyComponent {}

void bootstrapApplication(EmptyComponent, { providers: [provideZoneChangeDetection()] });
