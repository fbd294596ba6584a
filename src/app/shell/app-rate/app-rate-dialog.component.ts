import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { settings } from '@app/core/settings/settings';
import { updateSessionRecorderData } from '@app/core/state/session.actions';
import { StarRatingComponent } from '@app/shared/controls/star-rating.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { RateExperienceDto } from './rate-experience.dto';

const ALL_STARS = 5;

/** Asks how the product is. Who likes it best is invited to say so in public. */
@Component({
  selector: 'pn-app-rate-dialog',
  imports: [FormsModule, IconComponent, MatDialogTitle, StarRatingComponent, TranslatePipe],
  templateUrl: './app-rate-dialog.component.html',
  styleUrl: './app-rate-dialog.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AppRateDialogComponent {
  readonly appName = 'Verezezo';
  readonly reviewPage = settings.links.newReview;
  readonly model = { rate: 0, description: '', thanksReviewForm: false, isClickedOnReview: false };
  private readonly dialog = inject<MatDialogRef<AppRateDialogComponent, RateExperienceDto>>(MatDialogRef);
  private readonly navigation = inject(PnNavigation);
  private readonly store = inject(Store);

  submitResponse(): void {
    if (this.model.rate === ALL_STARS) this.model.thanksReviewForm = true;
    else this.dialog.close(this.createRateExperience(false));
  }

  writeReview(): void {
    this.model.isClickedOnReview = true;
    this.navigation.openUrlInBrowser(this.reviewPage);
    this.dialog.close(this.createRateExperience(false));
  }

  close(): void {
    this.dialog.close(this.createRateExperience(!this.model.thanksReviewForm));
  }

  createRateExperience(IsReviewClosed: boolean): RateExperienceDto {
    const { rate, description, isClickedOnReview } = this.model;
    const extraProps = { closeReview: IsReviewClosed, rating: rate, comment: description, isClickedOnReview };
    this.store.dispatch(updateSessionRecorderData({ extraProps }));
    return { Rate: rate, Comment: description, IsClickedOnReview: isClickedOnReview, IsReviewClosed };
  }
}
