export * from './currency.pipe';
export * from './date.pipes';
export * from './list.pipes';
export * from './safe.pipe';
export * from './text.pipes';
