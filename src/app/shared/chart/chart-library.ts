// The parts of the drawing library that charts use; loaded when the first one is drawn.
import { BarChart, LineChart, PieChart } from 'echarts/charts';
import { GridComponent, LegendComponent, MarkAreaComponent, TitleComponent, TooltipComponent } from 'echarts/components';
import { init, use } from 'echarts/core';
import { LabelLayout } from 'echarts/features';
import { SVGRenderer } from 'echarts/renderers';

use([BarChart, LineChart, PieChart]);
use([GridComponent, LegendComponent, MarkAreaComponent, TitleComponent, TooltipComponent, LabelLayout, SVGRenderer]);

export const createDrawing = (element: HTMLElement) => init(element, null, { renderer: 'svg' });
