import { ScrollingModule } from '@angular/cdk/scrolling';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, signal } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Constants } from '@app/core/constants/constants';
import type { KeyValue } from '@app/core/data/key-value';
import { NativeApi } from '@app/core/native/native-api';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { environment } from '@app/core/settings/environment';
import { ScheduleService } from '@app/events';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ContentHeightDirective } from '@app/shared/layout/content-height.directive';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { ImportContactsService } from '../records/import-contacts.service';
import type { ImportContactDto } from '../records/import-records';
import { ContactChoice } from './contact-choice';

const { Constructs, Permissions } = Constants.Security;

const ONE_PER_ROW_UP_TO = 576;

/** Brings people in from the phone's address book. */
@Component({
  imports: [
    ContentHeightDirective,
    FieldLabelComponent,
    IconComponent,
    MatProgressSpinner,
    MultiSelectComponent,
    PageHeaderComponent,
    ScrollingModule,
    SearchComponent,
    TranslatePipe,
  ],
  templateUrl: './import-contacts.component.html',
  styleUrl: './import-contacts.component.scss',
  host: { '(window:resize)': 'makeRows()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ImportContactsComponent extends BaseComponent implements OnInit {
  protected readonly isNativeApp = environment.isNative;
  protected readonly defaultPhoto = Constants.Paths.DefaultPhoto;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));

  // The phone answers outside the zone, so what it brings is held in signals.
  protected readonly addressBook = signal<'reading' | 'read' | 'unreadable'>('reading');
  protected readonly photos = signal(new Map<ImportContactDto, string>(), { equal: () => false });

  protected choice = new ContactChoice([]);
  /** The scroller needs items of one height, so contacts that stand side by side are one item. */
  protected rows: ImportContactDto[][] = [];
  protected filterTxt = '';
  protected isImportStep = false;
  /** None until the service has taken the present selection. */
  protected totalCount?: number;
  protected groups: KeyValue<number, string>[] = [];
  protected selectedGroupsIds?: number[];

  private readonly service = inject(ImportContactsService);
  private readonly schedules = inject(ScheduleService);
  private readonly security = inject(MemberSecurityService);
  private readonly phone = inject(NativeApi, { optional: true });

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    if (this.security.isAllowedConstruct(Constructs.Groups, Permissions.Read))
      this.requests.load(this.schedules.getMeetingGroups(), (groups) => (this.groups = groups ?? []));
    if (this.isNativeApp) void this.readContacts();
  }

  protected async readContacts(): Promise<void> {
    this.addressBook.set('reading');
    const entries = await this.phone?.contact.getContacts.catch(() => null);
    this.choice = new ContactChoice(entries ?? []);
    this.search(this.filterTxt);
    this.addressBook.set(entries ? 'read' : 'unreadable');
    for (const [contact, path] of this.choice.photoPaths) void this.readPhoto(contact, path);
  }

  protected search(text: string): void {
    this.filterTxt = text;
    this.choice.search(text);
    this.makeRows();
  }

  protected makeRows(): void {
    this.rows = this.convertlistToMatrix(this.choice.filteredContacts, window.innerWidth > ONE_PER_ROW_UP_TO ? 2 : 1);
  }

  protected uploadContacts(): void {
    this.isImportStep = true;
    this.totalCount = undefined;
    const contacts = this.choice.selected.map((contact) => ({ ...contact, PhotoFile: this.photos().get(contact) }));
    this.requests.save(this.service.uploadContacts(contacts), ({ ResultData }) => (this.totalCount = ResultData?.All));
  }

  protected importContacts(): void {
    this.requests.save(this.service.importContacts({ GroupsIds: this.selectedGroupsIds }));
  }

  /** A contact whose photo can't be read goes without. */
  private async readPhoto(contact: ImportContactDto, path: string): Promise<void> {
    const file = await NativeApi.Filesystem.readFilePath(path).catch(() => null);
    if (file) this.photos.update((photos) => photos.set(contact, `data:image/jpeg;base64,${file.data}`));
  }
}
