import { NgModule } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { CardLayoutComponent } from './card-layout.component';

@NgModule({ imports: [CardLayoutComponent, MatMenuModule], exports: [CardLayoutComponent, MatMenuModule] })
export class CardLayoutModule {}
