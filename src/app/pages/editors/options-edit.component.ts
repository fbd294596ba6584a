import { DragDropModule, moveItemInArray } from '@angular/cdk/drag-drop';
import { afterNextRender, ChangeDetectionStrategy, Component, ElementRef, inject, Injector, viewChildren } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { createGuid } from '@app/core/base/values';
import { ControlType } from '@app/core/enums/enums';
import { pressCount } from '@app/core/layers/press-count';
import type { FieldOption } from '@app/shared/custom-fields/field-config';
import { askToConfirm } from '@app/shared/dialogs/loaded-dialogs';
import { MoveByKeysDirective, RowMove } from '@app/shared/directives/move-by-keys.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ControlChange, EditControlBase } from './edit-control-base';
import { MatchesDirective } from './matches.directive';

const TITLES: Record<number, string> = {
  [ControlType.CheckboxGroup]: 'forms.checkboxTitle',
  [ControlType.Select]: 'forms.dropdownTitle',
  [ControlType.RadioGroup]: 'forms.multipleChoiceTitle',
};

/** Edits the label and the choices of a checkbox group, a dropdown or a multiple choice. */
@Component({
  selector: 'pn-options-edit',
  imports: [DragDropModule, FormsModule, IconComponent, MatInputModule, MatchesDirective, MoveByKeysDirective, TranslatePipe],
  templateUrl: './options-edit.component.html',
  styleUrl: './options-edit.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class OptionsEditComponent extends EditControlBase {
  protected readonly pressCount = pressCount;
  private readonly boxes = viewChildren<ElementRef<HTMLInputElement>>('box');
  private readonly injector = inject(Injector);

  /** An empty row stays in the editor and never reaches the control: the page may be saved while this is open. */
  override get state(): ControlChange {
    const numbered = this.options.map((option, index) => ({ ...option, order: index + 1 }));
    return { alias: this.label, options: numbered.filter(({ value }) => value.trim()) };
  }

  protected get titleKey(): string {
    return TITLES[this.controlType];
  }

  protected addItem(): void {
    this.options.push(createOption(''));
    afterNextRender(() => this.boxes().at(-1)?.nativeElement.focus(), { injector: this.injector });
  }

  protected removeItem(option: FieldOption): void {
    const remove = () => {
      this.options = this.options.filter((other) => other !== option);
      this.inputEvent();
    };
    if (!option.key) return remove();
    // Somebody may have chosen it.
    const question = { msgKey: 'forms.removeOptionMsg', actionKey: 'common.remove' };
    askToConfirm(question, (isConfirmed) => isConfirmed && remove());
  }

  protected sortOptions(direction: 'asc' | 'desc'): void {
    this.options.sort((a, b) => a.value.localeCompare(b.value) * (direction === 'asc' ? 1 : -1));
    this.inputEvent();
  }

  /** Several pasted lines become as many options, after the one they were pasted into. */
  protected onPast(event: ClipboardEvent, option: FieldOption): void {
    const lines = (event.clipboardData?.getData('text/plain') ?? '').split(/\r?\n/).filter((line) => line.trim());
    if (lines.length < 2) return;
    event.preventDefault();
    this.options.splice(this.options.indexOf(option) + 1, 0, ...lines.map(createOption));
    this.inputEvent();
  }

  protected drop({ previousIndex, currentIndex }: RowMove): void {
    moveItemInArray(this.options, previousIndex, currentIndex);
    this.inputEvent();
  }
}

function createOption(value: string): FieldOption {
  return { uniqueId: createGuid(), key: 0, value };
}
