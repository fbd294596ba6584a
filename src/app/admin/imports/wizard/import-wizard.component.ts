import { ChangeDetectionStrategy, Component, ElementRef, inject, Injector, Input, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { focusOn } from '@app/core/heard/kept-focus';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { settings } from '@app/core/settings/settings';
import { TranslateService } from '@app/core/translate/translate.service';
import { nextRender } from '@app/core/utilities/next-render';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import type { UploaderOptions } from '@app/shared/upload/upload-records';
import { UploaderComponent } from '@app/shared/upload/uploader.component';
import { ImportStep } from '../records/import-records';
import type { ImportWizard } from './import-wizard';

const ACCOUNT_SETTINGS_URL = '/Core/Settings';

/** The frame of a spreadsheet import. A page puts its `[choices]` into the first step and its `[summary]` into the last. */
@Component({
  selector: 'pn-import-wizard',
  imports: [IconComponent, PageHeaderComponent, TranslatePipe, UploaderComponent],
  templateUrl: './import-wizard.component.html',
  styleUrl: './import-wizard.component.scss',
  host: { '(window:resize)': 'onResize()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ImportWizardComponent<Summary> extends BaseComponent implements OnInit {
  @Input({ required: true }) wizard!: ImportWizard<Summary>;
  @Input() noteKeys: readonly string[] = [];
  /** The first note leads to the church's settings. */
  @Input() pointsToSettings = false;
  @Input() canLeaveFirstStep = true;
  /** Form fields that go along with the file. */
  @Input() uploadData?: Record<string, unknown>;

  protected readonly ImportStep = ImportStep;
  protected readonly uploaderOptions: UploaderOptions = { remove: () => (this.wizard.fileUploaded = false) };
  protected isMobileView = this.isMobile();

  private readonly pages = inject(PnNavigation);
  private readonly texts = inject(TranslateService);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected get titleKey(): string {
    return this.wizard.kind.titleKey;
  }

  protected get stepTitleKeys(): string[] {
    return ['common.downloadTemplate', 'importAttendance.uploadDataFile', this.titleKey];
  }

  protected get supportNote(): string {
    const { email } = settings.support;
    return email ? this.texts.instantHtml('common.importContactUsNote', { email }) : '';
  }

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
  }

  protected onResize(): void {
    this.isMobileView = this.isMobile();
  }

  /** Its "Next" can't be pressed yet, and the one that was pressed is gone. */
  protected async leadToStep(): Promise<void> {
    await nextRender(this.injector);
    focusOn(this.element.querySelector<HTMLElement>('[aria-current]'));
  }

  protected redirectToSettings(event: Event): void {
    event.preventDefault();
    void this.pages.navigateByUrlInsideZone(ACCOUNT_SETTINGS_URL);
  }
}
