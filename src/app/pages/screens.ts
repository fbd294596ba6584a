export * from './member-screens';
export { BuilderComponent } from './builder/builder.component';
export { cardEditComponents } from './card-editors/card-edit-components';
export { cardBindingComponents } from './cards/card-binding-components';
