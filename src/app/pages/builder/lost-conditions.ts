import { readCondition, writeCondition } from '@app/shared/custom-fields/field-condition';
import type { BuilderControl } from './builder-records';

/** The control on which this one's condition depends. */
export function sourceOf(
  { config }: Pick<BuilderControl, 'config'>,
  controls: readonly BuilderControl[],
): BuilderControl | undefined {
  const [condition] = readCondition(config).conditions ?? [];
  return condition && controls.find(({ uniqueId }) => String(uniqueId) === String(condition.field));
}

/** Fields that wait for each other, directly or around a circle, would never show. */
export function waitsFor(control: BuilderControl, other: BuilderControl, controls: readonly BuilderControl[]): boolean {
  const seen = new Set<BuilderControl>();
  for (let one: BuilderControl | undefined = control; one && !seen.has(one); one = sourceOf(one, controls)) {
    if (one === other) return true;
    seen.add(one);
  }
  return false;
}

/** Takes the condition off a control whose source is no longer among the controls, or waits for it; its Hidden flag stays. */
export function clearLostCondition(control: BuilderControl, controls: readonly BuilderControl[]): void {
  const source = sourceOf(control, controls);
  if (source && !waitsFor(source, control, controls)) return;
  const { hidden, conditions } = readCondition(control.config);
  if (conditions?.length) control.config = writeCondition({ hidden });
}
