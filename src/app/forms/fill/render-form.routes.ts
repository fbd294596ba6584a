import '@app/shared/dialogs/overlay-settings';
import '@app/shared/forms/field-settings';
import type { Routes } from '@angular/router';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { RenderFormComponent } from './render-form.component';

export const renderFormRoutes: Routes = [{ path: '', component: RenderFormComponent, canDeactivate: [CanDeactivateGuard] }];
