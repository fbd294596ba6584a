import { Controllers } from '../framework/method';
import { formController } from './form.controller';

export const formControllers: Controllers = {
  'Core/Form': formController,
};
