import { FormControl } from '@angular/forms';
import { setChartMajorUnit } from './chart-major-unit';
import { WidgetControlsUtility } from './widget-controls.utility';

describe('WidgetControlsUtility', () => {
  it('reloads the widget that stands on the element now', () => {
    const widgets = new WidgetControlsUtility();
    const told: string[] = [];
    const leave = widgets.announceWidget('chart', () => told.push('old page'));
    widgets.announceWidget('chart', () => told.push('new page'));
    leave();
    widgets.refreshChart('chart');
    widgets.reloadControlData('elsewhere');
    expect(told).toEqual(['new page']);
  });

  it('keeps two dates in order, moving the one that the person did not touch', () => {
    const [march, may] = [new Date(2024, 2, 1), new Date(2024, 4, 1)];
    const from = new FormControl(may);
    const to = new FormControl(march);
    new WidgetControlsUtility().fromChanged(to, from);
    expect(to.value).toEqual(may);
    to.setValue(march);
    new WidgetControlsUtility().toChanged(from, to);
    expect(from.value).toEqual(march);
  });

  it.each([
    [95, 1, 10],
    [40, 4, 4],
    [4, 1, 1],
    [0, 1, 1],
  ])('gives an axis up to %i with step %i the step %i', (max, majorUnit, step) => {
    const axis = { max, majorUnit };
    expect([setChartMajorUnit(axis), axis.majorUnit]).toEqual([majorUnit !== step, step]);
  });
});
