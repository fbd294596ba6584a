import '../base/install-helpers';
import { Injector, ProviderToken } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { appInjector } from '../base/app-injector';

// What is made with `new` finds the services of the test that runs.
const ofTest = { get: <T>(token: ProviderToken<T>) => TestBed.inject(token) } as Injector;

beforeEach(() => appInjector.use(ofTest));
