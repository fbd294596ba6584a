import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { ColorPaletteComponent } from './color-palette.component';
import { MultipleColorPaletteComponent } from './multiple-color-palette.component';

@Component({
  imports: [ColorPaletteComponent, ReactiveFormsModule],
  template: `<color-picker [formControl]="color" />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class CalendarEditor {
  readonly color = new FormControl('');
}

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

  it('gives the form its default colour when there is none yet, and leaves a stored one untouched', async () => {
    const fixture = TestBed.createComponent(CalendarEditor);
    const { color } = fixture.componentInstance;
    fixture.detectChanges();
    await vi.waitFor(() => expect(color.value).toBe('#0B8043'));
    color.reset('#616161');
    expect([color.value, color.dirty]).toEqual(['#616161', false]);
    color.reset();
    expect(color.value).toBe('#0B8043');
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
