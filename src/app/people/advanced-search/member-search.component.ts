import {
  AfterViewInit,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  Input,
  OnDestroy,
} from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseDialogComponent } from '@app/core/base/base-dialog-component';
import { objectDeepCopy } from '@app/core/base/values';
import type { KeyValue } from '@app/core/data/key-value';
import { ServiceType } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import type { AdvancedSearchVm } from './advanced-search-vm';
import { searchableCustomFields } from './custom-field-criteria';
import type { MemberFilterDto } from './member-filter-dto';
import { MemberSearchManager } from './member-search.manager';
import { MemberSearchModel } from './member-search-model';
import type { SearchCriterion } from './search-criterion';
import { SearchCriterionComponent } from './search-criterion.component';
import { SEARCH_PANELS, SearchPanel } from './search-panels';
import type { SectionName } from './search-sections';

/** The panels need a moment to open. */
const OPENING_TIME = 100;

/**
 * The advanced search of people: panels of criteria, of which the open ones count. The host asks for the
 * filter whenever it needs one (`getMemberFilterDto`) and hands over the one to show (`filterDto`).
 */
@Component({
  selector: 'pn-member-search',
  imports: [MatExpansionModule, SearchCriterionComponent, TranslatePipe],
  templateUrl: './member-search.component.html',
  styleUrl: './member-search.component.scss',
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberSearchComponent extends BaseDialogComponent implements AfterViewInit, OnDestroy {
  @Input() sectionCssClass = '';
  @Input() accordionCssClass = '';

  readonly model: MemberSearchModel;
  readonly manager: MemberSearchManager;
  private readonly fieldRights = inject(MemberSecurityService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private scrolling?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    const { isDiocese, currentUserSettingsVm: user, ApplicationSettings } = inject(Globals);
    const isChurch = user?.CurrentChurchServiceType === ServiceType.Church;
    this.model = new MemberSearchModel(
      inject(PermissionService).holders,
      isDiocese && isChurch && this.fieldRights.isAdminOrOwner(),
      !!ApplicationSettings?.EnableMultiCountries,
      searchableCustomFields(user),
    );
    this.manager = new MemberSearchManager(this, this.model);
  }

  @Input() set advancedSearchVm(lists: AdvancedSearchVm | null | undefined) {
    if (!lists) return;
    const before = this.panels.length;
    this.manager.setLists(lists);
    // Panels that come with the lists push an open one out of sight.
    if (this.panels.length > before) this.scrollToExpandedPanel();
  }

  /** The search shows a copy: the given record stays as it is. */
  @Input() set filterDto(filter: MemberFilterDto | null | undefined) {
    if (filter) this.manager.setMembersFilterDto(objectDeepCopy(filter));
  }

  @Input() set churchServiceGroups(groups: KeyValue<number, string>[] | null | undefined) {
    this.model.churchServiceGroups = groups;
  }

  /** The list is one group's: its people are searched, whatever is cleared. */
  @Input({ transform: booleanAttribute }) set hideGroupsSection(isHidden: boolean) {
    this.model.hideGroupsSection = isHidden;
  }

  /** Offers to list the parents or children of the people found. */
  @Input({ transform: booleanAttribute }) set showFamilySearchCriteria(isShown: boolean) {
    this.model.isFamilySearchCriteriaVisible = isShown;
  }

  get panels(): readonly SearchPanel[] {
    return SEARCH_PANELS.filter((panel) => this.isShown(panel));
  }

  ngAfterViewInit(): void {
    this.scrollToExpandedPanel();
  }

  ngOnDestroy(): void {
    clearTimeout(this.scrolling);
    this.manager.places.stop();
  }

  getMemberFilterDto(): MemberFilterDto {
    return this.manager.getMemberFilterDto();
  }

  resetSearch(): void {
    this.closeAllPanels();
    this.manager.resetSearch();
  }

  /** What no panel shows, such as the group of a group's page, still counts. */
  closeAllPanels(): void {
    for (const { name } of this.panels) this.closePanel(name);
    this.dropLostCriteria();
  }

  get hasLostCriteria(): boolean {
    return Object.keys(this.model.lostCriteria).length > 0;
  }

  protected dropLostCriteria(): void {
    this.model.lostCriteria = {};
  }

  isPanelExpanded(name: SectionName): boolean {
    return this.section(name).isExpanded;
  }

  openPanel(name: SectionName): void {
    this.section(name).isExpanded = true;
  }

  closePanel(name: SectionName): void {
    this.section(name).isExpanded = false;
  }

  isCriterionShown({ memberField, isShown }: SearchCriterion): boolean {
    return this.canRead(memberField) && (isShown?.(this.model) ?? true);
  }

  private isShown({ memberField, isShown, criteria }: SearchPanel): boolean {
    const guarded = criteria.filter((criterion) => criterion.memberField);
    const hasReadableField = !guarded.length || guarded.some((criterion) => this.canRead(criterion.memberField));
    return hasReadableField && this.canRead(memberField) && (isShown?.(this.model) ?? true);
  }

  private canRead(memberField?: string): boolean {
    return !memberField || this.fieldRights.isMemberFieldEnabled(memberField);
  }

  private section(name: SectionName) {
    return this.model.searhSections.find((section) => section.name === name)!;
  }

  private scrollToExpandedPanel(): void {
    if (this.isMobile() || this.isIpadPortrait()) return;
    clearTimeout(this.scrolling);
    const content = this.element.querySelector('.mat-expanded .mat-expansion-panel-body');
    if (content) this.scrolling = setTimeout(() => content.scrollIntoView({ behavior: 'smooth', block: 'center' }), OPENING_TIME);
  }
}
