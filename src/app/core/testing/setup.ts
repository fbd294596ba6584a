import { Injector, ProviderToken } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { appInjector } from '../base/app-injector';

// What is made with `new` finds the services of the test that runs.
const ofTest = { get: <T>(token: ProviderToken<T>) => TestBed.inject(token) } as Injector;

beforeEach(() => appInjector.use(ofTest));

// On a busy machine something that loads late takes longer than the second that is usual.
const PATIENCE_MS = 20_000;
const { waitFor, waitUntil } = vi;
vi.waitFor = (look, options = PATIENCE_MS) => waitFor(look, options);
vi.waitUntil = (look, options = PATIENCE_MS) => waitUntil(look, options);
