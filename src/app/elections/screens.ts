export { ElectionStagesComponent } from './stages/election-stages.component';
