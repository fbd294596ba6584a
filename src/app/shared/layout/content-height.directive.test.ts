import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ContentHeightDirective } from './content-height.directive';
import { FreeHeightService } from './free-height.service';

@Component({
  imports: [ContentHeightDirective],
  template: `<div #room="contentHeight" contentHeight [props]="props()" [subtract]="subtract()">{{ room.maxHeight }}</div>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class ListScreen {
  readonly props = signal<ContentHeightDirective['props']>({ max: true });
  readonly subtract = signal<HTMLElement | null>(null);
}

it('tells the free height, follows an element below that comes later, and gives the size back to the page', async () => {
  const watch: FreeHeightService['watch'] = (_element, changed, options) => {
    queueMicrotask(() => changed({ top: options?.below ? 150 : 100, bottom: 700 }));
    return () => {};
  };
  TestBed.configureTestingModule({ providers: [{ provide: FreeHeightService, useValue: { watch } }] });
  const fixture = TestBed.createComponent(ListScreen);
  const list = fixture.nativeElement.querySelector('div') as HTMLElement;
  const shows = (...expected: string[]) =>
    vi.waitFor(() => expect([list.textContent, list.style.height, list.style.maxHeight]).toEqual(expected));
  fixture.autoDetectChanges();
  await shows('600', '', '600px');
  fixture.componentInstance.subtract.set(document.createElement('footer'));
  await shows('550', '', '550px');
  fixture.componentInstance.props.set({});
  await shows('550', '', '');
});
