import { TestBed } from '@angular/core/testing';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { DashboardCard } from './dashboard-card';
import { DashboardStatisticWidgetComponent } from './dashboard-statistic-widget.component';

const open = (card: Partial<DashboardCard>) => {
  const navigate = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: PnNavigation, useValue: { navigate } }] });
  const fixture = TestBed.createComponent(DashboardStatisticWidgetComponent);
  fixture.componentRef.setInput('model', { CardValue: 5, Class: '', PercentageValue: 0, SecondValue: null, ...card });
  fixture.detectChanges();
  const part = (selector: string) => fixture.nativeElement.querySelector(selector) as HTMLElement | null;
  return { navigate, figure: part('.figure')!, strip: part('.strip'), main: part('.main')! };
};

describe('a dashboard figure', () => {
  it.each<[Partial<DashboardCard>, string, string | null]>([
    [{ Class: 'negative', PercentageValue: 3 }, 'text-red', null],
    [{ CardValue: '80%', PercentageValue: 2 }, 'text-yellow', null],
    [{ PercentageValue: 0, SecondValue: 4 }, '', 'text-black'],
    [{ PercentageValue: 3, SecondValue: 4, SecondText: '% of all' }, '', 'text-green'],
  ])('%j is drawn in its colour', (card, figureColor, stripColor) => {
    const colorOf = (element: Element) => /text-\w+/.exec(element.className)?.[0] ?? '';
    const { figure, strip } = open(card);
    expect(colorOf(figure)).toBe(figureColor);
    expect(strip && colorOf(strip)).toBe(stripColor);
  });

  it('leads to the page behind it', () => {
    const { main, navigate } = open({ PageUrl: '/Core/Member' });
    main.click();
    expect(navigate).toHaveBeenCalledWith('/Core/Member');
  });
});
