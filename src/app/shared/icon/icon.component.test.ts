import { TestBed } from '@angular/core/testing';
import { settle } from '@app/core/testing/data-layer';
import { IconComponent } from './icon.component';
import { IconReference } from './icon-drawing';
import { BRANDS, ICONS } from './icon-names';

describe('pn-icon', () => {
  const requests: string[] = [];

  beforeEach(() => {
    // Each file holds every drawing, marked with the file's own name.
    vi.stubGlobal('fetch', async (file: string) => {
      requests.push(file);
      const ids = [...new Set([...Object.values(ICONS), ...Object.values(BRANDS), 'election', 'circle-dashed'])];
      const symbols = ids.map(
        (id) => `<symbol id="${id}" viewBox="0 0 9 9"><path class="${file.split('/').pop()} ${id}"/></symbol>`,
      );
      return new Response(`<svg xmlns="http://www.w3.org/2000/svg">${symbols.join('')}</svg>`);
    });
  });
  afterEach(() => vi.unstubAllGlobals());

  const drawn = async (icon: IconReference, fixture = TestBed.createComponent(IconComponent)) => {
    fixture.componentInstance.icon = icon;
    await vi.waitFor(() => expect(fixture.nativeElement.querySelector('svg[viewBox]')).toBeTruthy());
    await settle();
    return fixture.nativeElement.querySelector('path').getAttribute('class');
  };

  it.each<[IconReference, string]>([
    ['times', 'regular.svg x'],
    [['times', 's'], 'fill.svg x'],
    [['times', 'd'], 'duotone.svg x'],
    ['whatsapp', 'brands.svg whatsapp'],
    [['election', 'c'], 'own.svg election'],
  ])('draws %j', async (icon, drawing) => {
    expect(await drawn(icon)).toBe(drawing);
  });

  it('redraws when code changes its icon, without asking for the same file again', async () => {
    const created = TestBed.createComponent(IconComponent);
    await drawn('check', created);
    expect(await drawn('trash', created)).toBe('regular.svg trash');
    expect(new Set(requests).size).toBe(requests.length);
  });

  it('shows a neutral mark for a name that nobody drew, and says so', async () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    expect(await drawn('no-such-icon')).toBe('regular.svg circle-dashed');
    expect(warn).toHaveBeenCalledOnce();
  });
});
