import { afterNextRender, ChangeDetectionStrategy, Component, DestroyRef, inject, Injector, ViewChild } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { map, Observable, of, switchMap, tap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
import { objectDeepCopy } from '@app/core/base/values';
import { MemberFieldSection, SectionType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import type { FieldConfigurationDto, MemberFieldConfiguration } from '@app/core/state/member-fields';
import { ProfilingService } from '@app/core/tenant/profiling.service';
import { BuilderService } from '@app/pages';
import { BuilderComponent } from '@app/pages/screens';
import { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ToggleCheckMarkComponent } from '@app/shared/toggles/toggle-check-mark.component';
import { SentSection, ServiceMemberFieldsVm, STANDARD_SECTION } from './field-settings-records';
import { ManageMemberFieldsService } from './manage-member-fields.service';
import { CustomSection, MemberFieldsBuilderService } from './member-fields-builder.service';

/** The section of the name is not among them: it can't be switched off. */
const STANDARD_SECTIONS = ['work', 'education', 'communication', 'address', 'family', 'others', 'baptism'] as const;

/** What sections, fields and options are known by. */
const IDS = ['Id', 'ChurchServiceMemberFieldId', 'ColumnKey', 'Key', 'Guid'];

interface StandardSection {
  sectionName: string;
  fields: { field: FieldConfigurationDto; transKey: string }[];
}

/** Which fields a person's record has: the standard ones that are switched on, and the church's own. */
@Component({
  selector: 'pn-manage-member-fields',
  imports: [BuilderComponent, MatSlideToggle, MobileActionDirective, ToggleCheckMarkComponent, TranslatePipe],
  templateUrl: './manage-member-fields.component.html',
  styleUrl: './manage-member-fields.component.scss',
  providers: [{ provide: BuilderService, useClass: MemberFieldsBuilderService }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageMemberFieldsComponent implements GuardedPage {
  readonly model = { sections: [] as StandardSection[], columnists: [] as CustomSection[], isMainAccount: false };
  protected readonly excludeItems = inject(ProfilingService).profile.profileFieldsToExclude;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  /** What was last loaded or saved. */
  protected stored?: ServiceMemberFieldsVm;

  private opened: SentSection[] = [];
  private unanswered?: { typed: string; sent: SentSection[] };
  private readonly hooks = inject(BuilderService) as MemberFieldsBuilderService;
  @ViewChild(BuilderComponent) private readonly builder?: BuilderComponent<SentSection>;
  private readonly service = inject(ManageMemberFieldsService);
  private readonly globals = inject(Globals);
  private readonly injector = inject(Injector);
  private readonly changes = new UnsavedChanges(() => this.sections);

  constructor() {
    this.requests.load(this.service.getMemberFieldsConfigurations(), (answer) => this.initializeModel(answer));
  }

  get isFormInvalid(): boolean {
    return !!this.builder?.invalid;
  }

  canDeactivate(): Observable<boolean> {
    return this.changes.canDeactivate();
  }

  saveMemberFieldsConfigurations(): void {
    const { sections } = this;
    const typed = JSON.stringify(sections);
    const merged = this.service.getMemberFieldsConfigurations().pipe(
      map((stored) => withOwnChanges(this.opened, sections, stored ? this.asSent(stored) : sections, IDS)),
      tap((sent) => (this.unanswered = { typed, sent })),
    );
    // After a lost answer the same goes once more: read again, what it has added would be there twice.
    const isAgain = this.unanswered?.typed === typed;
    const request = (isAgain ? of(this.unanswered!.sent) : merged).pipe(
      switchMap((sent) => this.service.updateMemberFieldsConfigurations(sent)),
    );
    this.requests.save(request, ({ ResultData }) => this.initializeModel(ResultData));
  }

  reset(): void {
    const { MemberFieldSections, IsMainAccount, ManagedServiceId } = objectDeepCopy(this.stored!);
    const standard = (MemberFieldSections ?? []).find(({ Column }) => Column === 0)?.MemberFieldsConfigurations ?? [];
    this.model.isMainAccount = IsMainAccount;
    this.model.sections = STANDARD_SECTIONS.map((name) => this.standardSection(name, standard)).filter(
      ({ fields }) => fields.length,
    );
    this.model.columnists = (MemberFieldSections ?? [])
      .filter(({ Column }) => Column !== 0)
      .map((section) => ({
        ...section,
        isDisabled: !IsMainAccount && section.ChurchServiceId !== ManagedServiceId,
      }));
    // The builder has the new sections once it is drawn.
    const drawn = () => {
      this.changes.saved();
      this.opened = objectDeepCopy(this.sections);
      this.unanswered = undefined;
    };
    afterNextRender(drawn, { injector: this.injector });
  }

  /** Everything on the page, as it is sent. */
  private get sections(): SentSection[] {
    const fields = this.model.sections.flatMap((section) => section.fields.map(({ field }) => field));
    return [...(this.builder?.value ?? []), asSection(fields)];
  }

  private asSent({ MemberFieldSections }: ServiceMemberFieldsVm): SentSection[] {
    const [standard, own] = [true, false].map((isStandard) =>
      (MemberFieldSections ?? []).filter(({ Column }) => (Column === 0) === isStandard),
    );
    const fields = standard.flatMap((section) => section.MemberFieldsConfigurations.map((field) => field.FieldConfigurationDto));
    const controls = this.hooks.fieldsBuilderMap(own.map((section) => ({ ...section, isDisabled: false })));
    return [...this.hooks.controlValueMap(controls), asSection(fields)];
  }

  private initializeModel(answer: ServiceMemberFieldsVm | null): void {
    if (!answer) return;
    this.stored = answer;
    this.reset();
    // The person screens that are opened next read the fields from here.
    const Sections = (answer.MemberFieldSections ?? []).filter(({ Id }) => Id !== STANDARD_SECTION);
    const standard = (answer.MemberFieldSections ?? []).filter(({ Id }) => Id === STANDARD_SECTION);
    const MemberFieldsConfigurations = [...standard, ...Sections].flatMap((section) => section.MemberFieldsConfigurations);
    Object.assign(this.globals.currentUserSettingsVm!, { Sections, MemberFieldsConfigurations });
  }

  private standardSection(sectionName: (typeof STANDARD_SECTIONS)[number], all: MemberFieldConfiguration[]): StandardSection {
    const fields = all
      .map(({ FieldConfigurationDto: field, ColumnKeyString }) => ({ field, transKey: this.labelOf(ColumnKeyString) }))
      .filter(({ field }) => field.SectionNo === MemberFieldSection[sectionName])
      .sort((a, b) => a.field.Order - b.field.Order);
    return { sectionName, fields };
  }

  private labelOf(key: string): string {
    const { IsUsedZipCode, IsUsedState } = this.globals.currentUserSettingsVm!;
    if (key === 'ZipCode' && !IsUsedZipCode) return 'manageMemberFields.fields.postalCode';
    if (key === 'CityName' && !IsUsedState) return 'manageMemberFields.fields.province';
    return `manageMemberFields.fields.${key}`;
  }
}

function asSection(fields: FieldConfigurationDto[]): SentSection {
  return {
    ...{ Id: STANDARD_SECTION, Title: '', Description: '', Column: 0, Order: 0, IsDeleted: false, ChurchServiceId: 0 },
    Type: SectionType.Custom,
    MemberFieldsConfigurations: fields,
    DependencyFields: [],
  };
}
