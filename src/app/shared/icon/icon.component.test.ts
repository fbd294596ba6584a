import { TestBed } from '@angular/core/testing';
import { IconComponent } from './icon.component';
import { IconReference } from './icon-drawing';

describe('pn-icon', () => {
  const drawn = (icon: IconReference, fixture = TestBed.createComponent(IconComponent)) => {
    fixture.componentInstance.icon = icon;
    fixture.detectChanges();
    return fixture.nativeElement.querySelector('use')?.getAttribute('href');
  };

  it.each<[IconReference, string]>([
    ['times', 'regular.svg#x'],
    [['times', 's'], 'fill.svg#x'],
    [['times', 'd'], 'duotone.svg#x'],
    ['whatsapp', 'brands.svg#whatsapp'],
    [['election', 'c'], 'own.svg#election'],
  ])('draws %j', (icon, file) => {
    expect(drawn(icon)).toBe(`assets/icons/${file}`);
  });

  it('redraws when code changes its icon', () => {
    const created = TestBed.createComponent(IconComponent);
    drawn('check', created);
    expect(drawn('trash', created)).toContain('#trash');
  });

  it('shows a neutral mark for a name that nobody drew, and says so', () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    expect(drawn('no-such-icon')).toContain('#circle-dashed');
    expect(warn).toHaveBeenCalledOnce();
  });
});
