import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { map, of, startWith, switchMap, timer } from 'rxjs';
import { fetchProfileMissingData, selectUserState, setMissingDataCheckTime } from '@app/core/state/user-state';
import { IconComponent } from '@app/shared/icon/icon.component';
import { OwnProfile } from '../profile/own-profile';

const REMIND_AFTER = 600_000;

/** Asks a member to fill in what the church needs to know. */
@Component({
  selector: 'pn-profile-missing-data',
  imports: [IconComponent, TranslatePipe],
  template: `
    @if (profile.canEdit && isDue()) {
      <div class="pn-notice bad" role="status">
        <span>
          {{ 'memberAccess.missingProfileDataPartOne' | translate }}
          <button type="button" class="btn-link bold-text" (click)="profile.edit()">
            {{ 'memberAccess.editProfile' | translate }}
          </button>
          {{ 'memberAccess.missingProfileDataPartTwo' | translate }} (<span class="text-red">*</span>).
        </span>
        <button type="button" class="btn-link ms-auto" (click)="remindMeLater()">
          {{ 'memberAccess.remindLater' | translate }} <pn-icon icon="times" />
        </button>
      </div>
    }
  `,
  styles: `
    :host {
      display: block;

      @media (width <= 769px) {
        position: sticky;
        inset-block-start: 0;
        z-index: 1;
      }
    }

    div {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      margin-block-end: var(--space-3);
    }

    button {
      color: inherit;
      text-decoration: underline;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ProfileMissingDataComponent {
  protected readonly profile = inject(OwnProfile);
  private readonly store = inject(Store);

  protected readonly isDue = toSignal(
    this.store.select(selectUserState).pipe(
      switchMap(({ profileMissingData, profileMissingDataRemindMeOn: remindOn }) => {
        const isMissing = !!profileMissingData?.IsMissingData;
        const wait = (remindOn?.getTime() ?? 0) - Date.now();
        return wait > 0
          ? timer(wait).pipe(
              map(() => isMissing),
              startWith(false),
            )
          : of(isMissing);
      }),
    ),
  );

  constructor() {
    if (this.profile.canEdit) this.store.dispatch(fetchProfileMissingData());
  }

  protected remindMeLater(): void {
    this.store.dispatch(setMissingDataCheckTime({ remindMeOn: new Date(Date.now() + REMIND_AFTER) }));
  }
}
