import '../../../../public/assets/js/server-config.js';
import { settings } from '../settings/settings';

const { serverConfig } = globalThis as unknown as { serverConfig: { url(origin?: string): string } };

describe('serverConfig', () => {
  it.each([
    ['https://gracechurch.verezezo.app', settings.hosts.productionApi],
    ['https://verezezo.app', settings.hosts.productionApi],
    ['https://grace-stage.verezezo.app', 'https://api-stage.verezezo.app/'],
    ['https://stage.verezezo.app', 'https://api-stage.verezezo.app/'],
    ['https://firstagerie.verezezo.app', settings.hosts.productionApi],
    ['http://dev.verezezo.app', 'http://api-dev.verezezo.app/'],
    ['https://grace-dev.verezezo.app', 'https://api-dev.verezezo.app/'],
    ['https://stage.gracechurch.org', settings.hosts.productionApi],
    ['http://intranet', settings.hosts.productionApi],
    ['http://127.0.0.1:4200', 'http://127.0.0.1:4200/api/'],
    ['http://localhost:4200', 'http://localhost:4200/api/'],
    ['http://grace.localhost:4200', 'http://grace.localhost:4200/api/'],
  ])('gives a page on %s the API at %s', (origin, api) => {
    expect(serverConfig.url(origin)).toBe(api);
  });

  it('takes the page itself when no origin is given', () => {
    expect(serverConfig.url()).toBe(serverConfig.url(location.origin));
  });
});
