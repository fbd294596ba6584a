import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { MatRadioModule } from '@angular/material/radio';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { FamilySearchType } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';

/** Whom a message reaches: the chosen people, their parents or their children; for a group, its leaders too. */
@Component({
  selector: 'pn-communicate-with',
  imports: [MatRadioModule, MatSlideToggle, TranslatePipe],
  template: `
    @if (isShown) {
      <span id="communicate-with">{{ 'communication.communicateWith' | translate }}</span>
      <mat-radio-group
        aria-labelledby="communicate-with"
        [value]="selectedType"
        [disabled]="isSelectionDisabled"
        (change)="filterChange.emit($event.value)"
      >
        <mat-radio-button [value]="scopes.All">{{ 'usersSearchType.all' | translate }}</mat-radio-button>
        @if (rights.communicateWzParents) {
          <mat-radio-button [value]="scopes.Parents">{{ 'membersPage.advancedSearch.parents' | translate }}</mat-radio-button>
        }
        @if (rights.communicateWzChildren) {
          <mat-radio-button [value]="scopes.Children">{{ 'membersPage.advancedSearch.children' | translate }}</mat-radio-button>
        }
      </mat-radio-group>
      @if (groupId > 0) {
        <mat-slide-toggle
          [checked]="hasLeaders"
          [disabled]="isSelectionDisabled"
          (change)="includeGroupLeadersChange.emit($event.checked ? groupId : 0)"
        >
          {{ 'communication.includeGroupLeaders' | translate }}
        </mat-slide-toggle>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-1) var(--space-3);
    }
    span {
      font-size: var(--text-s);
      font-weight: 500;
    }
    mat-radio-group {
      display: flex;
      gap: var(--space-2);
    }
  `,
  host: { '[class.d-none]': '!isShown' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CommunicateWithComponent {
  @Input() selectedType = FamilySearchType.All;
  @Input() isSelectionDisabled = false;
  /** Above 0: the people are this group's, whose leaders can be left out. */
  @Input() groupId = 0;
  @Input() hasLeaders = false;
  @Output() readonly filterChange = new EventEmitter<FamilySearchType>();
  /** The group's id, or 0 to leave its leaders out. */
  @Output() readonly includeGroupLeadersChange = new EventEmitter<number>();

  protected readonly rights = inject(PermissionService).holders.members;
  protected readonly scopes = FamilySearchType;

  protected get isShown(): boolean {
    return this.rights.communicateWzParents || this.rights.communicateWzChildren;
  }
}
