import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { KeyValue } from '@app/core/data/key-value';
import { ContributionSearchType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { MemberService } from '@app/people';
import { AutocompleteMultiselectComponent } from '@app/shared/autocomplete-multiselect/autocomplete-multiselect.component';
import { type AutocompleteSearchRequest } from '@app/shared/autocomplete-multiselect/autocomplete-search-request';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { MainButtonDirective } from '@app/shared/form-directives/main-button.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { ContributionsService } from '../contributions.service';
import { type ContributorItem } from '../records/contribution';
import { ContributionsEmailFilter } from '../records/enums';
import { ContributionsManager, ContributionsView } from './contributions.manager';

/** Changes the page's filter; nothing loads before Apply, Clear or a search. */
@Component({
  selector: 'pn-contributions-filter',
  imports: [
    MainButtonDirective,
    MultiSelectComponent,
    NumericComponent,
    SelectComponent,
    AutocompleteMultiselectComponent,
    DateRangeComponent,
    FieldLabelComponent,
    FormsModule,
    MatRadioModule,
    SearchComponent,
    TranslatePipe,
  ],
  template: `
    @let filter = manager.filter;
    @let all = 'common.all' | translate;
    <pn-search
      [placeholder]="'common.searchPeople' | translate"
      [searchText]="filter.SearchText"
      (filterText)="manager.apply({ SearchText: $event })"
    />
    <h2>{{ 'membersPage.AdvancedSearchLabel' | translate }}</h2>
    <div>
      <lbl [label]="'member.searchType' | translate" />
      <mat-radio-group class="pair" [attr.aria-label]="'member.searchType' | translate" [(ngModel)]="filter.SearchType">
        <mat-radio-button [value]="types.All">{{ 'usersSearchType.all' | translate }}</mat-radio-button>
        <mat-radio-button [value]="types.People">{{ 'membersPage.members' | translate }}</mat-radio-button>
        <mat-radio-button [value]="types.Contact">{{ 'exportDialog.formatTypes.contacts' | translate }}</mat-radio-button>
        @if (manager.viewType !== views.Contributors) {
          <mat-radio-button [value]="types.Anonymous">{{ 'contributions.anonymous' | translate }}</mat-radio-button>
        }
      </mat-radio-group>
    </div>
    <pn-autocomplete-multiselect
      id="MemberId"
      display="MemberFullName"
      floatLabel="always"
      [displayTemplate]="person"
      [(ngModel)]="filter.selectedMembers"
      (get)="getPersons($event)"
    />
    <ng-template #person let-one
      ><bdi>{{ one.MemberDisplayName }}</bdi></ng-template
    >
    <pn-date-range
      fromLabelKey="common.from"
      toLabelKey="common.to"
      [from]="filter.From"
      [to]="filter.To"
      (fromChange)="filter.From = $event ?? null"
      (toChange)="filter.To = $event ?? null"
    />
    <div>
      <lbl for="Funds" [label]="'contributions.fund' | translate" /><pn-multiSelect
        id="Funds"
        [placeHolder]="all"
        [dataSource]="manager.pageData?.FundsList"
        [pnModel]="filter.Funds"
        (pnModelChange)="filter.Funds = $event ?? []"
      />
    </div>
    <div>
      <lbl for="Methods" [label]="'contributions.method' | translate" /><pn-multiSelect
        id="Methods"
        [placeHolder]="all"
        [dataSource]="manager.methods"
        [pnModel]="filter.Methods"
        (pnModelChange)="filter.Methods = $event ?? []"
      />
    </div>
    <div class="pair gap-2">
      <div>
        <lbl for="least" [label]="'contributions.amountFrom' | translate" /><pn-numeric
          id="least"
          isCurrency
          [min]="0"
          [max]="filter.MaxAmount"
          [(pnModel)]="filter.MinAmount"
        />
      </div>
      <div>
        <lbl for="most" [label]="'contributions.amountTo' | translate" /><pn-numeric
          id="most"
          isCurrency
          [min]="filter.MinAmount || 1"
          [(pnModel)]="filter.MaxAmount"
        />
      </div>
    </div>
    <div>
      <lbl for="Batches" [label]="'contributions.batch' | translate" /><pn-multiSelect
        id="Batches"
        [placeHolder]="all"
        [dataSource]="manager.pageData?.BatchesList"
        [pnModel]="filter.Batches"
        (pnModelChange)="filter.Batches = $event ?? []"
      />
    </div>
    <div>
      <lbl for="Groups" [label]="'common.groups' | translate" /><pn-multiSelect
        id="Groups"
        [placeHolder]="all"
        [dataSource]="groups"
        [pnModel]="filter.Groups"
        (pnModelChange)="filter.Groups = $event ?? []"
      />
    </div>
    <div>
      <lbl for="giver-email" [label]="'common.Email' | translate" />
      <pn-select name="giver-email" [list]="emailChoices" [(ngModel)]="filter.Email" />
    </div>
    <div class="buttons d-none d-lg-flex">
      <button type="button" class="btn btn-primary flex-fill" apply-action-btn (click)="manager.apply()">
        {{ 'common.apply' | translate }}
      </button>
      <button type="button" class="btn btn-link" additinal-action-btns (click)="manager.reset()">
        {{ 'common.clear' | translate }}
      </button>
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }

    // Margins, since the phone's filter dialog lays the panel out as a block.
    :host > * + * {
      margin-block-start: var(--space-2);
    }

    pn-autocomplete-multiselect {
      display: block;
    }

    h2 {
      margin: var(--space-3) 0 0;
      font-size: var(--text-m);
    }

    .pair {
      display: grid;
      grid-template-columns: repeat(2, minmax(0, 1fr));

      &:is(mat-radio-group) {
        grid-template-columns: auto auto;
      }
    }

    .buttons {
      position: sticky;
      z-index: 1;
      bottom: 0;
      gap: var(--space-2);
      padding-block: var(--space-3);
      background: var(--surface);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ContributionsFilterComponent {
  @Input({ required: true }) manager!: ContributionsManager;

  private readonly translate = inject(TranslateService);
  private readonly service = inject(ContributionsService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly types = ContributionSearchType;
  protected readonly views = ContributionsView;
  protected readonly emailChoices = [
    { Key: ContributionsEmailFilter.All, Value: this.translate.instant('common.all') },
    { Key: ContributionsEmailFilter.HasEmail, Value: this.translate.instant('common.hasEmail') },
    { Key: ContributionsEmailFilter.DoNotEmail, Value: this.translate.instant('common.noEmail') },
  ];
  protected groups: KeyValue[] = [];

  constructor() {
    this.requests.load(inject(MemberService).listGroups(), (groups) => (this.groups = groups ?? []));
  }

  protected getPersons({ txt, answerWith }: AutocompleteSearchRequest<ContributorItem>): void {
    answerWith(this.service.listMembersForContributions(txt));
  }
}
