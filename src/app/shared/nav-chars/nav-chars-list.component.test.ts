import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NavCharsListComponent, NavCharsSelection } from './nav-chars-list.component';

const people = (...names: string[]) => names.map((Name) => ({ Name }));

describe('pn-nav-char-list', () => {
  let fixture: ComponentFixture<NavCharsListComponent>;
  let last: { names: string[]; buttonClicked: boolean };
  const width = window.innerWidth;

  const give = async (...names: string[]) => {
    fixture.componentRef.setInput('dataSource', people(...names));
    fixture.detectChanges();
    await fixture.whenStable();
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
  };
  const buttons = () => [...fixture.nativeElement.querySelectorAll('button')] as HTMLButtonElement[];
  const labels = () =>
    buttons()
      .slice(1)
      .map((button) => button.textContent!.replace(/\s+/g, ''));
  const press = (label: string) => buttons()[labels().indexOf(label) + 1].click();

  const open = (innerWidth: number) => {
    window.innerWidth = innerWidth;
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    fixture = TestBed.createComponent(NavCharsListComponent);
    fixture.componentRef.setInput('columnFilterName', 'Name');
    fixture.componentInstance.selectionChange.subscribe(({ data, buttonClicked }: NavCharsSelection) => {
      last = { names: data.map(({ Name }) => Name), buttonClicked };
    });
  };

  afterEach(() => (window.innerWidth = width));

  it('offers the initials that occur and narrows the list to one of them', async () => {
    open(1400);
    await give('bob', 'anna', 'Adam', '');
    expect(labels()).toEqual(['A', 'B']);
    expect(last).toEqual({ names: ['bob', 'anna', 'Adam', ''], buttonClicked: false });
    press('A');
    expect(last).toEqual({ names: ['anna', 'Adam'], buttonClicked: true });
  });

  it('keeps the chosen initial while new records have it, else shows them all', async () => {
    open(1400);
    await give('anna', 'bob');
    press('B');
    await give('carl', 'bea');
    expect(last.names).toEqual(['bea']);
    await give('carl', 'dora');
    expect(last).toEqual({ names: ['carl', 'dora'], buttonClicked: false });
  });

  it('puts two initials on a button of a phone, and drops a pair that the new records form otherwise', async () => {
    open(390);
    await give('a', 'b', 'c', 'd', 'e');
    expect(labels()).toEqual(['AB', 'CD', 'E']);
    press('AB');
    expect(last.names).toEqual(['a', 'b']);
    for (const [turned, names] of [
      [1400, ['a']],
      [390, ['a', 'b']],
    ] as const) {
      window.innerWidth = turned;
      window.dispatchEvent(new Event('resize'));
      expect(last.names).toEqual(names);
    }
    await give('a', 'c');
    expect(last.names).toEqual(['a', 'c']);
    expect(buttons()[0].classList).toContain('active');
  });
});
