import { KeyValue } from './key-value';

/** Query parameters in the order in which they are sent. */
export class ParamsList {
  private readonly items: KeyValue[] = [];

  getItems(): KeyValue[] {
    return this.items;
  }

  getItem(index: number): KeyValue | undefined {
    return this.items[index];
  }

  count(): number {
    return this.items.length;
  }

  add(item: KeyValue): void {
    this.items.push(item);
  }

  delete(index: number): void {
    this.items.splice(index, 1);
  }

  indexOfItem(item: KeyValue, from?: number): number {
    return this.items.indexOf(item, from);
  }
}
