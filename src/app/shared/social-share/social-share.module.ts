import { NgModule } from '@angular/core';
import { SocialShareComponent } from './social-share.component';

@NgModule({ imports: [SocialShareComponent], exports: [SocialShareComponent] })
export class SocialShareModule {}
