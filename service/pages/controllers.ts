import { Controllers } from '../framework/method';
import { dashboardBuilderController, memberCardsController } from './dashboard-builder.controller';

export const pageControllers: Controllers = {
  'Core/DashboardBuilder': dashboardBuilderController,
  'Member/Home': memberCardsController,
};
