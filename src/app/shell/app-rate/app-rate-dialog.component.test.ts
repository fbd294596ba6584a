import { TestBed } from '@angular/core/testing';
import { MatDialogRef } from '@angular/material/dialog';
import { provideStore } from '@ngrx/store';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { AppRateDialogComponent } from './app-rate-dialog.component';

describe('the question how the product is', () => {
  it.each<[string, number, (keyof AppRateDialogComponent)[], object]>([
    ['closed at once', 0, ['close'], { Rate: 0, IsReviewClosed: true }],
    ['three stars', 3, ['submitResponse'], { Rate: 3, IsReviewClosed: false, IsClickedOnReview: false }],
    ['five stars without a review', 5, ['submitResponse', 'close'], { Rate: 5, IsReviewClosed: false, IsClickedOnReview: false }],
    [
      'five stars and a review',
      5,
      ['submitResponse', 'writeReview'],
      { Rate: 5, IsReviewClosed: false, IsClickedOnReview: true },
    ],
  ])('%s ends with one answer', (_, rate, steps, answer) => {
    const close = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        provideStore(),
        { provide: MatDialogRef, useValue: { close } },
        { provide: PnNavigation, useValue: { openUrlInBrowser: vi.fn() } },
      ],
    });
    const dialog = TestBed.runInInjectionContext(() => new AppRateDialogComponent());
    dialog.model.rate = rate;
    steps.forEach((step) => (dialog[step] as () => void)());
    expect(close.mock.calls).toEqual([[expect.objectContaining(answer)]]);
  });
});
