import { readCondition, writeCondition } from '@app/shared/custom-fields/field-condition';
import type { BuilderControl } from './builder-records';

/** Takes the condition off a control whose source is no longer among the controls; its Hidden flag stays. */
export function clearLostCondition(control: BuilderControl, controls: readonly BuilderControl[]): void {
  const { hidden, conditions } = readCondition(control.config);
  const source = conditions?.[0]?.field;
  if (source === undefined || controls.some(({ uniqueId }) => String(uniqueId) === String(source))) return;
  control.config = writeCondition({ hidden });
}
