import { Controllers } from '../framework/method';
import { dashboardBuilderController } from './dashboard-builder.controller';

export const pageControllers: Controllers = {
  'Core/DashboardBuilder': dashboardBuilderController,
};
