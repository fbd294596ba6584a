import { Injectable } from '@angular/core';

/** White itself never comes out: it would not show on the page. */
const WHITE = 0xffffff;

/** Colours for the parts of a chart. */
@Injectable({ providedIn: 'root' })
export class RandomColorService {
  getRandomColor(): string {
    return `#${Math.floor(Math.random() * WHITE)
      .toString(16)
      .padStart(6, '0')}`;
  }

  getRandomListOfColors(first: string, count: number): string[] {
    return [first, ...Array.from({ length: Math.max(0, count - 1) }, () => this.getRandomColor())];
  }
}
