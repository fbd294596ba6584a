/*
 * Mounts one control with its editor open and drives it through the rendered page, checking what
 * ends up in the control record itself. `edit` builds the common state: a field with uniqueId 2
 * that waits for the field with uniqueId 1. The tests then click the switches and Cancel, or
 * replace `allControls`, to cover undoing, conditions that were lost meanwhile, and the choice of
 * possible sources.
 */
import { TestBed } from '@angular/core/testing';
import { Validators } from '@angular/forms';
import { ControlType } from '@app/core/enums/enums';
import { playServer } from '@app/core/testing/data-layer';
import { provideTexts } from '@app/core/translate/translation.module';
import type { BuilderControl } from './builder-records';
import { ControlHostComponent } from './control-host.component';

const CONDITION = '{"conditions":[{"field":1,"option":0}]}';
const source: BuilderControl = { ControlType: ControlType.TextField, alias: 'Source', uniqueId: 1 };

async function edit() {
  playServer(provideTexts());
  // With `editMode` true the host opens the editor in its `ngOnInit` and takes the copy that
  // Cancel puts back, so these values are what the tests expect after Cancel.
  const control: BuilderControl = {
    ControlType: ControlType.TextField,
    alias: 'Town',
    uniqueId: 2,
    config: CONDITION,
    editMode: true,
  };
  const fixture = TestBed.createComponent(ControlHostComponent);
  const inputs = { control, withValidations: true, isAllowAddControlCondition: true, allControls: [source, control] };
  // The inputs must be set before the first change detection, because `ngOnInit` already reads
  // `control`.
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const element: HTMLElement = fixture.nativeElement;
  // The switches are told apart only by their order in the page, so moving one in the templates
  // changes what these names refer to.
  const [mandatory, hidden, showIf] = element.querySelectorAll<HTMLElement>('[role=switch]');
  const cancel = element.querySelector<HTMLElement>('.cancel')!;
  return { fixture, control, mandatory, hidden, showIf, cancel, label: element.querySelector('input')! };
}

it('Hidden and the condition are stored side by side, and Cancel undoes them with the label and Mandatory', async () => {
  const { control, mandatory, hidden, showIf, cancel, label } = await edit();
  label.value = 'City';
  label.dispatchEvent(new Event('input', { bubbles: true }));
  mandatory.click();
  hidden.click();
  expect(JSON.parse(control.config!)).toEqual({ hidden: true, ...JSON.parse(CONDITION) });
  // The condition was open from the start, so this click switches it off: an empty `conditions`
  // list is merged over the stored one and only the Hidden flag is left in `config`.
  showIf.click();
  expect(control).toMatchObject({ alias: 'City', validations: [Validators.required], config: '{"hidden":true}' });
  cancel.click();
  expect(control).toMatchObject({ alias: 'Town', validations: undefined, config: CONDITION, editMode: false });
});

it.each([
  ['was deleted', []],
  ['waits for this one', [{ ...source, config: '{"conditions":[{"field":2,"option":0}]}' }]],
])('Cancel does not bring back a condition whose source %s meanwhile', async (_, others) => {
  const { fixture, control, cancel } = await edit();
  // In the first case field 1 is gone; in the second it waits for field 2, which closes a circle.
  // Cancel first restores the old `config` and then clears its condition, and with no Hidden flag
  // either, nothing is left to store.
  fixture.componentRef.setInput('allControls', [...others, control]);
  fixture.detectChanges();
  cancel.click();
  expect(control.config).toBeNull();
});

it('offers no field to wait for that waits for this one, also by way of another', async () => {
  const { fixture, control } = await edit();
  const waiting = (uniqueId: number, field: number): BuilderControl => ({
    ...{ ControlType: ControlType.TextField, alias: `Waits for ${field}`, uniqueId },
    config: JSON.stringify({ conditions: [{ field, option: 0 }] }),
  });
  const free = { ...source, uniqueId: 5, alias: 'Free' };
  // Field 3 waits for 2 directly and field 4 by way of 3, so both drop out. Field 1 stays although
  // this control waits for it, since only the opposite direction would close a circle.
  fixture.componentRef.setInput('allControls', [source, control, waiting(3, 2), waiting(4, 3), free]);
  fixture.detectChanges();
  fixture.nativeElement.querySelector('mat-select').click();
  await fixture.whenStable();
  // The options are looked up in the whole document because Material draws the open panel in an
  // overlay, outside the component's element.
  const options = [...document.querySelectorAll('mat-option')].map(({ textContent }) => textContent!.trim());
  expect(options).toEqual(['Source', 'Free']);
});
