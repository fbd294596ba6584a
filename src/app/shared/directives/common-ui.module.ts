import { CommonModule } from '@angular/common';
import { NgModule } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** What nearly every template needs. */
@NgModule({ imports: [CommonModule, TranslatePipe], exports: [CommonModule, TranslatePipe] })
export class CommonUiModule {}
