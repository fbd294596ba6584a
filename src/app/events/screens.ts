export { InstanceCardComponent } from './instance-card.component';
