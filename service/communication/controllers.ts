import { Controllers } from '../framework/method';
import { realtimeController } from './realtime.controller';

export const communicationControllers: Controllers = { 'Core/Realtime': realtimeController };
