import { NgModule } from '@angular/core';
import { MemberSearchComponent } from './member-search.component';

@NgModule({ imports: [MemberSearchComponent], exports: [MemberSearchComponent] })
export class MemberSearchModule {}
