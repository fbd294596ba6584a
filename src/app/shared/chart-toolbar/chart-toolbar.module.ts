import { NgModule } from '@angular/core';
import { ChartToolbarComponent } from './chart-toolbar.component';

@NgModule({ imports: [ChartToolbarComponent], exports: [ChartToolbarComponent] })
export class ChartToolbarModule {}
