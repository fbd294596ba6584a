import { ChangeDetectionStrategy, Component, forwardRef, Input } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';
import { ColorPaletteBase } from './color-palette-base';

export type ColoredRecord = Record<string, any> & { Color: string; IsSystem?: boolean };

/** Picks any number of coloured records, such as the calendars to show. */
@Component({
  selector: 'color-picker[multiple]',
  imports: [IconComponent, MatMenuModule, TranslatePipe],
  templateUrl: './multiple-color-palette.component.html',
  styleUrl: './color-palette.scss',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => MultipleColorPaletteComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MultipleColorPaletteComponent extends ColorPaletteBase<unknown[]> {
  @Input() dataSource?: ColoredRecord[] | null;
  /** The fields that hold a record's value and its name. */
  @Input({ required: true }) bind!: { key: string; display: string };
  override innerValue: unknown[] = [];

  get colorList(): unknown[] {
    return this.value;
  }

  /** The program's own records first, then by name. */
  get chosenRecords(): ColoredRecord[] {
    const { key, display } = this.bind;
    return this.colorList
      .flatMap((chosen) => this.dataSource?.find((record) => record[key] === chosen) ?? [])
      .sort(
        (one, other) =>
          Number(!!other.IsSystem) - Number(!!one.IsSystem) || String(one[display]).localeCompare(String(other[display])),
      );
  }

  get chosenNames(): string {
    return this.chosenRecords.map((record) => record[this.bind.display]).join(', ');
  }

  override writeValue(keys: unknown[] | null | undefined): void {
    if (keys) this.value = keys;
    this.changeDetector?.markForCheck();
  }

  toggle(key: unknown): void {
    this.value = this.value.includes(key) ? this.value.filter((chosen) => chosen !== key) : [...this.value, key];
    this.change.emit(this.value);
  }
}
