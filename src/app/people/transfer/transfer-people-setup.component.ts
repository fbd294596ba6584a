import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, first, type Subscription, switchMap } from 'rxjs';
import { RunningBackgroundTasksService } from '@app/core/data/background/running-background-tasks.service';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';
import { TranslateService } from '@app/core/translate/translate.service';
import { leadToFault } from '@app/shared/forms/first-fault';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { TransferGroupCardComponent } from './transfer-group-card.component';
import { TransferGroupDetailsComponent } from './transfer-group-details.component';
import { TransferPeopleService } from './transfer-people.service';
import type {
  MinistryWithGroups,
  Named,
  TransferPeopleSetupGroupVm,
  TransferPeopleSetupVm,
  TransferRunVm,
} from './transfer-records';

/** Holds the running task's id, for whoever leaves the page and comes back. */
const TASK_KEY = 'transfer_people_worker_taskId';

const RUN_QUESTION = { msgKey: 'groupPage.confirmExecuteTransferMsg', actionKey: 'groupPage.runNow', actionClass: 'btn-primary' };

/** Rules that move everybody of a group to another one, such as each class to the next; they run when somebody says so. */
@Component({
  selector: 'pn-transfer-people-setup',
  imports: [IconComponent, PageHeaderComponent, TransferGroupCardComponent, TransferGroupDetailsComponent, TranslatePipe],
  templateUrl: './transfer-people-setup.component.html',
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
      max-inline-size: 60rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TransferPeopleSetupComponent implements OnInit {
  readonly model = {
    ministries: [] as MinistryWithGroups[],
    setupGroups: [] as TransferPeopleSetupGroupVm[],
    isSavedSetupLoaded: false,
    lastRun: null as TransferRunVm | null,
    isExecuteTransferInProgress: false,
    existsTransferErrorVisible: false,
    cycleTransferErrorVisible: false,
  };

  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(TransferPeopleService);
  private readonly tasks = inject(RunningBackgroundTasksService);
  private readonly session = inject(LocalStoreManager).sessionStorage;
  private readonly texts = inject(TranslateService);
  private readonly formats = inject(DateFormatService);
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private asking?: Subscription;

  ngOnInit(): void {
    const taskId = this.session.get<string>(TASK_KEY);
    if (taskId && this.tasks.getWorkerTask(taskId)) this.follow(taskId);
    else this.session.remove(TASK_KEY);
    this.requests.load(
      this.service.initTransferPeopleSetup(),
      (lists) => (this.model.ministries = lists?.MinistriesWithGroups ?? []),
    );
    this.loadSetup();
  }

  addTransfer(sourceCard: TransferGroupCardComponent, destinationCard: TransferGroupCardComponent): void {
    const { model } = this;
    const [from, to] = [sourceCard.getValue(), destinationCard.getValue()];
    if (!from || !to) return leadToFault(this.page);
    model.existsTransferErrorVisible = this.hasRule(from.group, to.group);
    model.cycleTransferErrorVisible = this.hasRule(to.group, from.group);
    if (from.group.Key === to.group.Key || model.existsTransferErrorVisible || model.cycleTransferErrorVisible) return;
    const dto = {
      FromChurchServiceId: from.ministry.Key,
      FromGroupId: from.group.Key,
      ToChurchServiceId: to.ministry.Key,
      ToGroupId: to.group.Key,
    };
    this.requests.save(this.service.addTransferPeopleSetupGroup(dto), ({ ResultData: Id }) => {
      if (!(Id > 0)) return;
      const rule = {
        Id,
        FromChurchService: from.ministry,
        FromGroup: from.group,
        ToChurchService: to.ministry,
        ToGroup: to.group,
      };
      model.setupGroups = [...model.setupGroups, rule];
      sourceCard.reset();
      destinationCard.reset();
    });
  }

  deleteSetup(id: number): void {
    const { model } = this;
    this.requests.confirmAndSave(
      { msgKey: 'groupPage.confirmDeleteTransfer' },
      () => this.service.deleteTransferPeopleSetupGroup(id),
      () => {
        model.setupGroups = model.setupGroups.filter((rule) => rule.Id !== id);
        if (!model.setupGroups.length) model.lastRun = null;
      },
    );
  }

  /**
   * A colleague may have run them since the page was opened, and another run moves everybody on once more. Who has run them
   * while the question was open is told in another one.
   */
  runTransferPeopleSetup(): void {
    const shown = this.model.setupGroups.map(({ Id }) => Id);
    this.asking?.unsubscribe();
    this.asking = this.requests.ask(this.service.getTransferPeopleSetup(), (now) => {
      const last = now?.LastRun;
      const run = (newest: TransferPeopleSetupVm | null) => {
        if (newest?.LastRun?.LastRunOn !== last?.LastRunOn) {
          this.runTransferPeopleSetup();
          return EMPTY;
        }
        this.model.isExecuteTransferInProgress = true;
        return this.service.runTransferPeopleSetup(shown);
      };
      this.requests.confirmAndSave(
        { ...RUN_QUESTION, msg: last ? this.withLastRun(last) : '' },
        () => this.service.getTransferPeopleSetup().pipe(switchMap(run)),
        ({ WebWorkerTaskId }) => (WebWorkerTaskId ? this.follow(WebWorkerTaskId) : this.runEnded()),
        { notSaved: () => this.runEnded() },
      );
    });
  }

  resetValidationsErrorMessages(): void {
    this.model.existsTransferErrorVisible = this.model.cycleTransferErrorVisible = false;
  }

  private withLastRun({ LastRunOn, LastRunBy }: TransferRunVm): string {
    const value = `${this.formats.getDateTimeFormat(LastRunOn)} · ${LastRunBy?.Value ?? ''}`;
    const line = this.texts.instantHtml('common.labelled', { label: this.texts.instant('groupPage.lastRun'), value });
    return `${this.texts.instant(RUN_QUESTION.msgKey)}<br>${line}`;
  }

  private hasRule(from: Named, to: Named): boolean {
    return this.model.setupGroups.some(({ FromGroup, ToGroup }) => FromGroup.Key === from.Key && ToGroup.Key === to.Key);
  }

  private follow(taskId: string): void {
    this.model.isExecuteTransferInProgress = true;
    this.session.set(TASK_KEY, taskId);
    this.requests.listen(this.tasks.$workerTasks.pipe(first((tasks) => tasks.every(({ id }) => id !== taskId))), () =>
      this.runEnded(),
    );
  }

  /** Only the service knows whether the run took place. */
  private runEnded(): void {
    this.model.isExecuteTransferInProgress = false;
    this.session.remove(TASK_KEY);
    this.loadSetup();
  }

  private loadSetup(): void {
    const { model } = this;
    this.requests.load(this.service.getTransferPeopleSetup(), (setup) => {
      model.isSavedSetupLoaded = true;
      model.setupGroups = setup?.SetupGroupsList ?? [];
      model.lastRun = setup?.LastRun ?? null;
    });
  }
}
