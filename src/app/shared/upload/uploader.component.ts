import { HttpEvent, HttpEventType } from '@angular/common/http';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Injector,
  Input,
  OnDestroy,
  OnInit,
  Output,
  ViewChild,
} from '@angular/core';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { Subscription } from 'rxjs';
import { createGuid } from '@app/core/base/values';
import { Extensions, MEGABYTE } from '@app/core/constants/limits';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { pressCount } from '@app/core/layers/press-count';
import { ErrorReporter } from '@app/core/reporting/error-reporter';
import { environment } from '@app/core/settings/environment';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { extensionOf, fileIcon } from '../files-viewer/file-icon';
import { fileSize } from '../files-viewer/file-size';
import { IconComponent } from '../icon/icon.component';
import { dataUrlOf, takePhoto } from './file-content';
import { StoredFileEntry, UploaderOptions, UploadFailure, UploadFile, UploadProgress } from './upload-records';
import { UploaderService } from './uploader.service';

/** A row of the list. */
interface ListedFile extends UploadFile {
  state: 'waiting' | 'sending' | 'stored' | 'failed';
  percent: number;
  failure?: UploadFailure;
  /** What the service said when it refused the file. */
  refusal?: string;
  request?: Subscription;
}

/** Lets a person choose files, or drop them here, and sends each to a method of the service. */
@Component({
  selector: 'pn-uploader',
  imports: [IconComponent, MatProgressBar, TranslatePipe],
  templateUrl: './uploader.component.html',
  styleUrl: './uploader.component.scss',
  providers: [UploaderService],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UploaderComponent implements OnInit, OnDestroy {
  /** The path of the method that takes the files, such as "Core/Member/UploadFile". */
  @Input() ActionUrl = '';
  /** False: a button starts the upload. */
  @Input() autoUpload = true;
  @Input() allowMultiple = false;
  /** With or without their point. */
  @Input() extentions: readonly string[] = [Extensions.xlsx, Extensions.xls, Extensions.csv];
  /** In bytes; 0 for no limit. */
  @Input() maxSize = 0;
  /** Form fields that go along with every file. */
  @Input() data?: Record<string, unknown> | null;
  @Input() options: UploaderOptions = {};
  /** What the list shows from the start. */
  @Input() files: readonly StoredFileEntry[] = [];
  @Input() disabled = false;

  @Output() readonly progress = new EventEmitter<UploadProgress>();
  /** Whether the service holds a file to go on with: false as soon as another one is sent. */
  @Output() readonly fileUploaded = new EventEmitter<boolean>();
  /** The content of the chosen file as a `data:` URL. */
  @Output() readonly fileBytesChange = new EventEmitter<string>();

  /** Why the last single file was refused or did not arrive. */
  failure?: UploadFailure;
  protected list: ListedFile[] = [];
  protected isDropTarget = false;
  protected readonly pressCount = pressCount;
  protected readonly fileIcon = fileIcon;
  protected readonly fileSize = fileSize;

  @ViewChild('input', { static: true }) private readonly input!: ElementRef<HTMLInputElement>;
  @ViewChild('files') private readonly shownFiles?: ElementRef<HTMLElement>;
  private readonly notifications = inject(NotificationsUtility);
  private readonly uploads = inject(UploaderService);
  private readonly errors = inject(ErrorReporter);
  private readonly injector = inject(Injector);

  get inProgress(): boolean {
    return this.list.some(({ state }) => state === 'sending');
  }

  /** A file was chosen and isn't at the service: what is sent now goes without it. */
  get lacksFile(): boolean {
    return this.list.some(({ state }) => state === 'failed');
  }

  get showMaxSizeErrorMsg(): boolean {
    return this.failure === 'invalidMaxFileSize';
  }

  protected get sizeLimit(): number {
    return this.maxSize / MEGABYTE;
  }

  protected get accept(): string {
    return this.extentions.map((extension) => `.${extension.replace('.', '')}`).join();
  }

  protected get canStart(): boolean {
    return !this.autoUpload && this.list.some(({ state }) => state === 'waiting');
  }

  ngOnInit(): void {
    this.list = this.files.map((file) => ({ ...file, uid: createGuid(), size: 0, state: 'stored', percent: 100 }));
  }

  ngOnDestroy(): void {
    this.clearFiles();
  }

  /** Opens the file chooser; in the phone app a single file comes from the camera or the phone's pictures. */
  async clickToUpload(): Promise<void> {
    if (!environment.isNative || this.allowMultiple) {
      this.input.nativeElement.click();
      return;
    }
    const photo = await takePhoto();
    // How large a photo becomes is the phone's doing, so the service alone decides about it.
    if (photo) this.addFiles([listed(photo, createGuid())]);
  }

  clearFiles(): void {
    this.list.forEach(({ request }) => request?.unsubscribe());
    this.list = [];
    this.failure = undefined;
  }

  protected pick(): void {
    const { nativeElement } = this.input;
    this.choose(nativeElement.files);
    // The same file can be chosen again.
    nativeElement.value = '';
  }

  protected drop(event: DragEvent): void {
    event.preventDefault();
    this.isDropTarget = false;
    if (!this.disabled) this.choose(event.dataTransfer?.files);
  }

  protected start(): void {
    this.list.filter(({ state }) => state === 'waiting').forEach((file) => this.send(file));
  }

  protected send(file: ListedFile): void {
    Object.assign(file, { state: 'sending', percent: 0, failure: undefined, refusal: undefined });
    this.failure = undefined;
    this.fileUploaded.emit(false);
    this.options.upload?.({ files: [file] });
    this.uploads.init(this.ActionUrl);
    file.request = this.uploads.uploadWithProgress(file.rawFile!, this.data ?? {}).subscribe({
      next: (event) => this.follow(file, event),
      error: (failure) => {
        this.fail(file);
        this.options.error?.({ files: [file] });
        this.errors.report(failure);
      },
    });
  }

  /** Nothing is deleted at the service: a file that no record names goes away there by itself. */
  protected remove(file: ListedFile): void {
    file.request?.unsubscribe();
    this.list = this.list.filter((one) => one !== file);
    this.failure = undefined;
    if (file.state === 'stored') this.options.remove?.({ files: [file] });
    this.fileUploaded.emit(!this.inProgress && this.list.some(({ state }) => state === 'stored'));
  }

  private choose(chosen: FileList | null | undefined): void {
    const files = [...(chosen ?? [])].slice(0, this.allowMultiple ? undefined : 1).map((file) => listed(file, createGuid()));
    for (const file of files) {
      file.failure = this.reasonToRefuse(file);
      if (file.failure) file.state = 'failed';
    }
    if (files.length) this.addFiles(files);
  }

  private reasonToRefuse({ name, size }: ListedFile): UploadFailure | undefined {
    const isAccepted = this.extentions.some((extension) => extensionOf(`.${extension}`) === extensionOf(name));
    if (!isAccepted) return 'invalidFileExtension';
    return this.maxSize > 0 && size > this.maxSize ? 'invalidMaxFileSize' : undefined;
  }

  private addFiles(files: ListedFile[]): void {
    if (this.options.select?.({ files }) === false) return;
    // A single file stays until another one has taken its place at the service.
    const kept = this.allowMultiple ? this.list : this.list.filter(({ state }) => state === 'stored');
    this.list.filter((file) => !kept.includes(file)).forEach(({ request }) => request?.unsubscribe());
    this.list = [...kept, ...files];
    // At the end of a dialog the list would begin below what is seen, as if nothing had been attached.
    const show = () => this.shownFiles?.nativeElement.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
    afterNextRender(show, { injector: this.injector });

    const [first] = files;
    this.failure = this.allowMultiple ? undefined : first.failure;
    if (!this.failure && this.fileBytesChange.observed)
      void dataUrlOf(first.rawFile!).then((content) => this.fileBytesChange.emit(content));
    if (this.autoUpload) this.start();
  }

  private follow(file: ListedFile, event: HttpEvent<JsonActionResult>): void {
    if (event.type === HttpEventType.UploadProgress) {
      file.percent = Math.round((100 * event.loaded) / (event.total || file.size || 1));
      this.progress.emit({ files: [file], percentComplete: file.percent });
    }
    if (event.type === HttpEventType.Response) void this.finish(file, event.body!);
  }

  private async finish(file: ListedFile, response: JsonActionResult): Promise<void> {
    // Safari sends a file that was corrected since it was chosen, but no longer reads it here.
    if (!this.allowMultiple) file.base64 = await dataUrlOf(file.rawFile!).catch(() => undefined);
    // Some methods answer the bare id.
    if (response.Type && !isAccepted(response)) {
      this.fail(file, response.Message);
      this.notifications.showNotification(response);
    } else {
      file.state = 'stored';
      if (!this.allowMultiple) this.list = [file];
      this.fileUploaded.emit(true);
    }
    this.options.success?.({ files: [file], response, operation: 'upload' });
  }

  private fail(file: ListedFile, refusal = ''): void {
    Object.assign(file, { state: 'failed', failure: 'uploadFailed', refusal });
    if (!this.allowMultiple) this.failure = 'uploadFailed';
  }
}

function listed(rawFile: File, uid: string): ListedFile {
  const { name, size } = rawFile;
  return { uid, name, size, extension: `.${extensionOf(name)}`, rawFile, state: 'waiting', percent: 0 };
}
