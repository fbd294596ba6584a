import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { ChildBlockComponent } from './child-block.component';
import { LayoutBlocksComponent } from './layout-blocks.component';

interface Block {
  name: string;
  col?: 1 | 2;
  hidden?: boolean;
}

@Component({
  imports: [ChildBlockComponent, LayoutBlocksComponent],
  template: `<pn-layout-blocks>
    @for (block of blocks; track block.name) {
      <pn-child-block [col]="block.col" [hidden]="!!block.hidden"><input [id]="block.name" /></pn-child-block>
    }
    @if (hasMore) {
      <pn-child-block #more="block" rows="3">
        @if (more.isNear) {
          <input id="more" />
        }
      </pn-child-block>
    }
  </pn-layout-blocks>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Form {
  blocks: Block[] = [];
  hasMore = false;
}

describe('pn-layout-blocks', () => {
  let page: ComponentFixture<Form>;
  const width = window.innerWidth;

  const resize = (pixels: number) => {
    window.innerWidth = pixels;
    window.dispatchEvent(new Event('resize'));
  };
  const columns = () =>
    [...page.nativeElement.querySelectorAll('.column:not([hidden])')].map((column: HTMLElement) =>
      [...column.querySelectorAll('input')].map((input) => input.id).join(' '),
    );
  const show = async (...blocks: Block[]) => {
    page.componentInstance.blocks = blocks;
    page.detectChanges();
    await page.whenStable();
  };

  let comeInSight: (entries: object[]) => void;

  beforeEach(() => {
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        constructor(report: (entries: object[]) => void) {
          comeInSight = report;
        }
        observe = vi.fn();
        unobserve = vi.fn();
        disconnect = vi.fn();
      },
    );
    window.innerWidth = 1000;
    page = TestBed.createComponent(Form);
  });
  afterAll(() => (window.innerWidth = width));

  it.each<[Block[], string[]]>([
    [
      [{ name: 'a' }, { name: 'b' }, { name: 'c' }],
      ['a c', 'b'],
    ],
    [
      [{ name: 'a', col: 2 }, { name: 'b' }, { name: 'c' }],
      ['b c', 'a'],
    ],
    [
      [{ name: 'a' }, { name: 'b', hidden: true }, { name: 'c' }],
      ['a', 'c'],
    ],
  ])('shares %j out among two columns', async (blocks, expected) => {
    await show(...blocks);
    expect(columns()).toEqual(expected);
  });

  it('draws content that can wait when somebody comes near', async () => {
    const drawn = () => page.nativeElement.querySelector('#more') !== null;
    page.componentInstance.hasMore = true;
    await show({ name: 'a' });
    page.detectChanges();
    const place = page.nativeElement.querySelector('.column + .column .block-item');
    expect(drawn()).toBe(false);
    comeInSight([{ isIntersecting: false, target: place }]);
    page.detectChanges();
    expect(drawn()).toBe(false);
    comeInSight([{ isIntersecting: true, target: place }]);
    page.detectChanges();
    expect(drawn()).toBe(true);
  });

  it('draws the rest when somebody types, not when a dialog places the cursor', async () => {
    vi.stubGlobal('requestIdleCallback', (action: () => void) => action());
    page.componentInstance.hasMore = true;
    await show({ name: 'a' });
    const isDrawnAfter = (event: string) => {
      page.nativeElement.querySelector('#a').dispatchEvent(new Event(event, { bubbles: true }));
      page.detectChanges();
      return page.nativeElement.querySelector('#more') !== null;
    };
    expect(isDrawnAfter('focusin')).toBe(false);
    expect(isDrawnAfter('input')).toBe(true);
  });

  it('tells a field that a turned phone takes its focus, so that what was typed there is kept', async () => {
    await show({ name: 'a' }, { name: 'b' }, { name: 'c' });
    const field = page.nativeElement.querySelector('#b');
    const left = vi.fn();
    field.addEventListener('blur', left);
    field.focus();
    resize(1100);
    expect(left).not.toHaveBeenCalled();
    resize(700);
    expect(left).toHaveBeenCalledOnce();
  });

  it('takes a block out as soon as it hides, and keeps what was typed while blocks move', async () => {
    const [a, b, c] = [{ name: 'a' }, { name: 'b' }, { name: 'c' }];
    await show(a, b, c);
    page.nativeElement.querySelector('#c').value = 'typed';
    await show({ ...a, hidden: true }, b, c);
    expect(columns()).toEqual(['b', 'c']);
    resize(700);
    page.detectChanges();
    expect(columns()).toEqual(['b c']);
    resize(1000);
    await show(a, b, c);
    expect(columns()).toEqual(['a c', 'b']);
    expect(page.nativeElement.querySelector('#c').value).toBe('typed');
  });
});
