import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ColorPaletteComponent } from './color-palette.component';
import { MultipleColorPaletteComponent } from './multiple-color-palette.component';

describe('color-picker', () => {
  beforeEach(() => {
    vi.stubGlobal(
      'ResizeObserver',
      class {
        observe() {}
        disconnect() {}
      },
    );
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  });
  afterEach(() => vi.unstubAllGlobals());

  it('gives the form its default colour when there is none yet', () => {
    const palette = TestBed.createComponent(ColorPaletteComponent).componentInstance;
    const told = vi.fn();
    palette.registerOnChange(told);
    palette.writeValue(null);
    expect(told).toHaveBeenCalledWith('#0B8043');
  });

  it("shows the program's own records first, skips unknown ones, and appends what is chosen again", () => {
    const palette = TestBed.createComponent(MultipleColorPaletteComponent).componentInstance;
    palette.bind = { key: 'Id', display: 'Name' };
    palette.dataSource = [
      { Id: 1, Name: 'Choir', Color: 'red' },
      { Id: 2, Name: 'Youth', Color: 'blue', IsSystem: true },
    ];
    palette.writeValue([1, 2, 9]);
    expect(palette.chosenNames).toBe('Youth, Choir');
    palette.toggle(1);
    palette.toggle(1);
    expect(palette.value).toEqual([2, 9, 1]);
  });
});
