import { Routes } from '@angular/router';
import { HomeComponent } from './home.component';
import { provideHome } from './home.effects';

export const homeRoutes: Routes = [{ path: '', component: HomeComponent, providers: [provideHome()] }];
