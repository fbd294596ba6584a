/*
 * Edits one entry: its church, unless that choice is hidden, and the people named for it. The
 * church setter loads an entry and resets all that belongs to the previous one. The multi-select
 * asks for options through offer, which merges the people found with those already chosen;
 * choosePeople then looks the chosen ids up in these options. Both kinds of change leave through
 * churchUpdate as a whole entry.
 */
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Input,
  Output,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { AccountService } from '@app/core/api/account.service';
import { createGuid } from '@app/core/base/values';
import type { KeyValue } from '@app/core/data/key-value';
import { pressCount } from '@app/core/layers/press-count';
import type { ItemsRequest } from '@app/shared/controls/items-control';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { ChurchAdminsDto } from '../records/election';

type Choice = KeyValue<number, string>;

/** One church with the people who run the election there. */
@Component({
  selector: 'pn-manage-church-admins',
  imports: [FieldLabelComponent, FormsModule, MultiSelectComponent, SelectComponent, TranslatePipe],
  template: `@if (!hideSelectChurch) {
      <div class="d-flex align-items-end gap-3 mb-3">
        <div class="flex-fill">
          <lbl [for]="'church-' + id" [label]="'manageMemberFields.fields.Church' | translate" />
          <pn-select
            [name]="'church-' + id"
            [list]="accountChurches"
            [ngModel]="entry.ChurchId"
            (selectionChange)="chooseChurch($event)"
          />
        </div>
        <button type="button" class="btn btn-link pn-danger" (click)="pressCount($event) !== 2 && delete.emit()">
          {{ 'common.remove' | translate }}
        </button>
      </div>
    }
    <!-- Another entry gets a new list, which knows nothing of the people offered before. -->
    @for (listed of [entry]; track listId) {
      <lbl [for]="listId" [label]="'elections.electionAdmins' | translate" />
      <pn-multiSelect [id]="listId" [pnModel]="selectedIds" (read)="offer($event)" (valueChange)="choosePeople($event ?? [])" />
    }`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageChurchAdminsComponent {
  @Input() accountChurches: Choice[] = [];
  @Input({ transform: booleanAttribute }) hideSelectChurch = false;
  @Output() readonly churchUpdate = new EventEmitter<ChurchAdminsDto>();
  @Output() readonly delete = new EventEmitter<void>();

  protected readonly pressCount = pressCount;
  protected readonly id = createGuid();
  /**
   * Tracked by the template's loop, so a new value destroys the multi-select and creates another.
   */
  protected listId = '';
  protected entry: ChurchAdminsDto = { ChurchId: 0, Members: [] };
  protected selectedIds: number[] = [];
  /**
   * The people last offered. The multi-select reports ids alone, so this is where their names come
   * from.
   */
  private options: Choice[] = [];
  private newestQuestion?: ItemsRequest;
  private readonly accounts = inject(AccountService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  /**
   * Copies the two fields into an object of its own, so later choices replace this.entry and leave
   * the parent's object alone until it handles churchUpdate.
   */
  @Input({ required: true }) set church({ ChurchId, Members }: ChurchAdminsDto) {
    this.entry = { ChurchId, Members };
    this.options = Members;
    this.selectedIds = Members.map(({ Key }) => Key);
    this.listId = `admins-${createGuid()}`;
    // An answer still on its way belongs to the old church; without a newest question it is
    // dropped.
    this.newestQuestion = undefined;
  }

  protected chooseChurch(ChurchId: number): void {
    // Goes through the setter above, which also renews the list. The members are emptied because
    // they were chosen for the other church.
    this.church = { ChurchId, Members: [] };
    this.churchUpdate.emit(this.entry);
  }

  protected choosePeople(ids: number[]): void {
    this.selectedIds = ids;
    // The result follows the order of the options, not of the ids, and an id that isn't among the
    // options is left out.
    this.entry = { ChurchId: this.entry.ChurchId, Members: this.options.filter(({ Key }) => ids.includes(Key)) };
    this.churchUpdate.emit(this.entry);
  }

  /** The chosen people stay among the options whatever is typed, so that they keep their names. */
  protected offer(question: ItemsRequest): void {
    this.newestQuestion = question;
    const answer = (found: unknown = []) => {
      // Answers can arrive out of order. One for an earlier text would otherwise replace the
      // options of the latest.
      if (question !== this.newestQuestion) return;
      const all = [...((found as Choice[] | null) ?? []), ...this.entry.Members];
      // Keeps the first of several people with the same Key. Found 4 and 9 with chosen 9 and 2
      // gives 4, 9, 2, where 9 is the one just found.
      this.options = all.filter(({ Key }, place) => all.findIndex((other) => other.Key === Key) === place);
      question.callBack(this.options);
    };
    // Without a church, whose id is then 0, there is nobody to look up; the question is still
    // answered, with the people already chosen.
    if (!this.entry.ChurchId) return answer();
    this.requests.ask(this.accounts.getChurchServiceMembersHaveAccounts(question.text ?? '', this.entry.ChurchId), answer, () =>
      question.callBack(this.options, true),
    );
  }
}
