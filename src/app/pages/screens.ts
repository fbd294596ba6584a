export { BuilderComponent } from './builder/builder.component';
