import { NgModule } from '@angular/core';
import { MemberAddressComponent } from '../address/member-address.component';
import { MemberDataComponent } from './member-data.component';

const FORM = [MemberAddressComponent, MemberDataComponent];

@NgModule({ imports: FORM, exports: FORM })
export class MemberDataModule {}
