import type { Routes } from '@angular/router';
import { RenderFormComponent } from './render-form.component';

export const renderFormRoutes: Routes = [{ path: '', component: RenderFormComponent }];
