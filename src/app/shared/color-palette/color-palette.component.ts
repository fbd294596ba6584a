import { ChangeDetectionStrategy, Component, forwardRef } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';
import { ColorPaletteBase } from './color-palette-base';

const PRESETS =
  '#AD1457 #F4511E #E4C441 #0B8043 #3F51B5 #8E24AA #D81B60 #EF6C00 #C0CA33 #009688 #7986CB #795548 ' +
  '#D50000 #F09300 #7CB342 #039BE5 #B39DDB #616161 #E67C73 #F6BF26 #33B679 #4285F4 #9E69AF #A79B8E';
const DEFAULT_COLOR = '#0B8043';

/** Picks one of the colours that tell calendars apart. */
@Component({
  selector: 'color-picker:not([multiple])',
  imports: [IconComponent, MatMenuModule, TranslatePipe],
  templateUrl: './color-palette.component.html',
  styleUrl: './color-palette.scss',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => ColorPaletteComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ColorPaletteComponent extends ColorPaletteBase<string> {
  readonly colorList = PRESETS.split(' ');
  override innerValue = DEFAULT_COLOR;
  private isWrittenEmpty = false;

  /** The form learns of the default, so that it is saved even when nobody opens the menu. */
  override writeValue(color: string | null): void {
    this.isWrittenEmpty = !color;
    super.writeValue(color || DEFAULT_COLOR);
    if (!color) this.value = DEFAULT_COLOR;
  }

  /** A form writes its first value before it listens, and is being drawn at that moment. */
  override registerOnChange(callback: (color: string) => void): void {
    super.registerOnChange(callback);
    setTimeout(() => this.isWrittenEmpty && callback(this.value));
  }
}
