/*
 * Passes the standalone component on to code that imports NgModules.
 */
import { NgModule } from '@angular/core';
import { MemberInfoComponent } from './member-info.component';

@NgModule({ imports: [MemberInfoComponent], exports: [MemberInfoComponent] })
export class MemberInfoModule {}
