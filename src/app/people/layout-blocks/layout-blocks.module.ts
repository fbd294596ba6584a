import { NgModule } from '@angular/core';
import { ChildBlockComponent } from './child-block.component';
import { LayoutBlocksComponent } from './layout-blocks.component';

const BLOCKS = [ChildBlockComponent, LayoutBlocksComponent];

@NgModule({ imports: BLOCKS, exports: BLOCKS })
export class LayoutBlocksModule {}
