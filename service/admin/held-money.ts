import { Store } from '../framework/store';

type MoneyTest = (store: Store, serviceId: number) => boolean;

const tests: MoneyTest[] = [];

/** A kind of record with money in it says so in one line. Its church service can't be deleted: the books would lose it. */
export function holdsMoney(test: MoneyTest): void {
  tests.push(test);
}

export function hasMoney(store: Store, serviceId: number): boolean {
  return tests.some((test) => test(store, serviceId));
}
