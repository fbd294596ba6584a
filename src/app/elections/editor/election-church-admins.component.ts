/*
 * Lets the user add, change and remove the churches of an election, with one card for each entry.
 * Edits go straight into the array given by the parent, so a parent that wants to be able to drop
 * them must pass a copy. The parent collects the result with getChurches, which merges entries
 * that name the same church.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, ElementRef, inject, Injector, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { KeyValue } from '@app/core/data/key-value';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { ChurchAdminsDto } from '../records/election';
import { ManageChurchAdminsComponent } from './manage-church-admins.component';

/** The churches of a diocese in which an election is held. It edits the list that it is given. */
@Component({
  selector: 'pn-election-church-admins',
  imports: [IconComponent, ManageChurchAdminsComponent, TranslatePipe],
  template: `@for (entry of churchAdmins; track entry; let place = $index) {
      <pn-manage-church-admins
        class="pn-card mb-3"
        [accountChurches]="accountChurches"
        [church]="entry"
        (churchUpdate)="update(entry, $event)"
        (delete)="churchAdmins.splice(place, 1)"
      />
    }
    @if (churchAdmins.length < accountChurches.length) {
      <button type="button" class="btn btn-link" (click)="addChurch()">
        <pn-icon icon="plus-circle" />{{ 'elections.addChurch' | translate }}
      </button>
    }`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ElectionChurchAdminsComponent {
  @Input({ required: true }) accountChurches: KeyValue<number, string>[] = [];
  @Input({ required: true }) churchAdmins: ChurchAdminsDto[] = [];

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  /** One entry for each church, with everybody who was named for it. */
  getChurches(): ChurchAdminsDto[] {
    return [...new Set(this.churchAdmins.map(({ ChurchId }) => ChurchId))].map((ChurchId) => {
      // Two cards may name the same church. Entries 5 with A, 7 with B and 5 with A and C become 5
      // with A and C, and 7 with B; the Map keeps one member for each Key.
      const named = this.churchAdmins.filter((entry) => entry.ChurchId === ChurchId).flatMap(({ Members }) => Members);
      return { ChurchId, Members: [...new Map(named.map((member) => [member.Key, member])).values()] };
    });
  }

  protected update(entry: ChurchAdminsDto, change: ChurchAdminsDto): void {
    // The entry is changed in place because the template tracks entries by identity. A new object
    // would rebuild the card, and its list of people would start afresh.
    Object.assign(entry, change);
  }

  protected addChurch(): void {
    // Suggests the first church that has no entry yet, so that a new card doesn't repeat one.
    const unused = this.accountChurches.find(({ Key }) => !this.churchAdmins.some(({ ChurchId }) => ChurchId === Key));
    if (unused) this.churchAdmins.push({ ChurchId: unused.Key, Members: [] });
    // The new card is in the page only after the next render, so scrolling has to wait for it. The
    // injector is passed because a click handler runs outside an injection context.
    afterNextRender(() => this.host.scrollIntoView({ behavior: 'smooth', block: 'end' }), { injector: this.injector });
  }
}
