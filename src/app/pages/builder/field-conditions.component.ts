/*
 * Edits the one condition under which a field is shown. Each change of an input is read into the
 * chosen source and answer, and the user's choices leave as a new `conditions` list. The component
 * never writes `config` itself: the host merges the list into it, and the result comes back as an
 * input.
 */
import { ChangeDetectionStrategy, Component, EventEmitter, Input, OnChanges, Output } from '@angular/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { takesAnswer } from '@app/core/enums/control-kinds';
import { ControlType } from '@app/core/enums/enums';
import { SELECT } from '@app/shared/controls/option-list/choose-by-typing.directive';
import { FieldCondition, readCondition } from '@app/shared/custom-fields/field-condition';
import type { FieldOption } from '@app/shared/custom-fields/field-config';
import { builderFieldToControlConfig } from '@app/shared/custom-fields/field-settings';
import type { BuilderControl } from './builder-records';
import { sourceOf, waitsFor } from './lost-conditions';

/**
 * Stored as the option when no particular answer is required, and also assumed when there is no
 * condition.
 */
const ANY_ANSWER = 0;

/** "Show only if": names the other field, and the answer to it, on which a field depends. */
@Component({
  selector: 'pn-field-conditions',
  imports: [MatFormFieldModule, SELECT, MatSlideToggle, TranslatePipe],
  templateUrl: './field-conditions.component.html',
  styles: `
    :host(:not(:empty)) {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
    }

    :host(:empty) {
      display: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FieldConditionsComponent implements OnChanges {
  @Input({ required: true }) currentControl!: BuilderControl;
  @Input() config?: string | null;
  @Input() availableControls: BuilderControl[] = [];
  /** The new `conditions`; the Hidden flag is not this editor's. */
  @Output() readonly conditionChanged = new EventEmitter<FieldCondition>();

  protected readonly anyAnswer = ANY_ANSWER;
  protected openConditions = false;
  protected source?: BuilderControl;
  private sources: BuilderControl[] = [];
  protected selectedOptionId: number | string = ANY_ANSWER;

  /** Read each time, as the answers below: the other field's editor may be open too. */
  protected get controls(): BuilderControl[] {
    // The chosen source stays on offer even if it has come to wait for this control, so that the
    // selection still has an entry to show. Others that would close a circle are left out.
    return this.sources.filter((one) => one === this.source || !waitsFor(one, this.currentControl, this.availableControls));
  }

  protected get answers(): FieldOption[] {
    return builderFieldToControlConfig(this.source ?? {}).options;
  }

  ngOnChanges(): void {
    // Only the first condition is read, and `choose` stores just one.
    const [condition] = readCondition(this.config).conditions ?? [];
    const isSource = (one: BuilderControl) => takesAnswer(one) && one.ControlType !== ControlType.Address;
    this.sources = this.availableControls.filter((one) => one !== this.currentControl && isSource(one));
    // Searched among the permitted sources only, so a condition that names a removed field, an
    // address or this control itself gives no source.
    this.source = sourceOf({ config: this.config }, this.sources);
    this.selectedOptionId = condition?.option ?? ANY_ANSWER;
    // This only ever opens. Someone who has switched the condition on but not yet chosen a field
    // has nothing stored, and the next input change must not close the choice again.
    this.openConditions ||= !!condition;
  }

  protected idOf({ uniqueId, key }: FieldOption): number | string {
    // New options all have the key 0, which would read as any answer, so the unique id goes first.
    return uniqueId ?? key;
  }

  protected addConditionChanged(isOn: boolean): void {
    this.openConditions = isOn;
    // The list must be sent empty rather than left out, because the host spreads the change over
    // the stored condition and would otherwise keep the old one. Switching on sends nothing, as no
    // field is chosen yet.
    if (!isOn) this.conditionChanged.emit({ conditions: [] });
  }

  protected choose({ uniqueId }: BuilderControl, option: number | string): void {
    // Replaces the whole list. Field 1 with any answer becomes `{ field: 1, option: 0 }`. The
    // source must have a `uniqueId`, by which `sourceOf` finds it again.
    this.conditionChanged.emit({ conditions: [{ field: uniqueId!, option }] });
  }
}
