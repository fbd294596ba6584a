import { LocationUtility } from './location.utility';

function at(address: string) {
  const { origin, protocol, host, pathname, search, hash, href } = new URL(address);
  const page = { location: { origin, protocol, host, pathname, search, hash, href }, history: { pushState: vi.fn() } };
  return { page, location: new LocationUtility(page as unknown as Window) };
}

describe('LocationUtility', () => {
  const { location } = at('https://42.church.test/42/Core/Dashboard?a=1#b');

  it.each([
    ['/Core/Dashboard', true],
    ['Member/RegisterFamily', false],
    ['/Account/Login', true],
    ['/Calendar/5', false],
    ['/en/Register', false],
    ['/guest?returnUrl=/Core/Dashboard', false],
    ['/guest(modal:ManageMember/5)', false],
    ['/public/articles/x1', false],
  ])('knows whether %s belongs to a church service: %s', (url, needed) => {
    expect(location.isNeedServiceIdInUrl(url)).toBe(needed);
  });

  it.each([
    ['/42/Core/Dashboard', '42'],
    ['/42/profile(modal:forms/7)?x=/Core/', '42'],
    ['/Core/Dashboard', ''],
    ['Core/Dashboard', ''],
    ['/ar/forms/7', ''],
    ['/null/Core/Dashboard', ''],
    ['/7/public/pages/x1', '7'],
  ])('finds in %s the id "%s"', (url, id) => {
    expect(location.getServiceIdFromUrl(url)).toBe(id);
  });

  it.each([
    ['Core/Member/Index', '/42/Core/Member/Index'],
    ['/Core/Member/Index?gid=142', '/42/Core/Member/Index?gid=142'],
    ['/Core/Group/Edit/42', '/42/Core/Group/Edit/42'],
    ['/42/Core/Dashboard', '/42/Core/Dashboard'],
    ['/17/Core/Dashboard', '/42/Core/Dashboard'],
    ['/null/Core/Dashboard', '/42/Core/Dashboard'],
    ['/events/x1?bookingId=5', '/42/event/x1?bookingId=5'],
    ['/events/?a=1', '/42/events/?a=1'],
    ['/guest', '/guest'],
  ])('brings the id into %s: %s', (url, expected) => {
    expect(location.addServiceIdWhereNeeded(url, '42')).toBe(expected);
    expect(location.addServiceIdWhereNeeded(url, '')).toBe(url);
  });

  it('takes the id out of a path that has it, and leaves any other alone', () => {
    expect(location.getUrlWithoutServiceId('/42/Core/Dashboard?x=1')).toBe('/Core/Dashboard?x=1');
    expect(location.getUrlWithoutServiceId('/Core/Dashboard', '42')).toBe('/Core/Dashboard');
    expect(location.href).toBe('https://42.church.test/Core/Dashboard?a=1#b');
  });

  it.each(['/7/guest', '/Register/7', '/FR/Register/7', '/Calendar/7', '/guest?pnId=7'])(
    'finds the church that %s names',
    (path) => {
      expect(at(`https://church.test${path}`).location.churchOfPage).toBe('7');
    },
  );

  it('loads web pages only', () => {
    const { page, location } = at('https://church.test/');
    for (const address of ['javascript:alert(1)', 'data:text/html,x', '/home', 'https://']) location.href = address;
    expect(page.location.href).toBe('/home');
  });

  it.each(['/Account/Login', 'capacitor://localhost', 'https://give.church.test/'])(
    "leads from the iPhone app's pages, which aren't at a web address, to %s",
    (address) => {
      const { page, location } = at('capacitor://localhost/Account/churchAccess');
      for (const one of ['javascript:alert(1)', 'capacitor://elsewhere/', address]) location.href = one;
      expect(page.location.href).toBe(address);
    },
  );
});
