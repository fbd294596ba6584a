import { ChangeDetectionStrategy, Component, inject, Input, OnInit } from '@angular/core';
import { Extensions } from '@app/core/constants/limits';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { IconComponent } from '../icon/icon.component';
import { FileAddressService } from '../images/file-address.service';
import { SrcDirective } from '../images/src.directive';
import { extensionOf, fileIcon } from './file-icon';
import { fileSize } from './file-size';

export interface ViewedFile {
  name: string;
  size: number;
  /** With its dot. */
  extension: string;
  /** Its address in the file store. */
  path: string;
}

type FileRecord = { FileName: string; Size: number; Path: string };

/** Stored files to look at: one row each, pictures with a small copy of themselves. */
@Component({
  selector: 'files-viewer',
  imports: [IconComponent, SrcDirective],
  templateUrl: './files-viewer.component.html',
  styleUrl: './files-viewer.component.scss',
  host: { '[class.files-clickable]': 'filesClickable' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FilesViewerComponent implements OnInit {
  @Input() filesClickable = true;
  viewedFiles: ViewedFile[] = [];
  /** The first picture among the files, for a host that shows it large. */
  firstImg?: ViewedFile;
  protected readonly fileSize = fileSize;
  protected readonly fileIcon = fileIcon;
  private readonly addresses = inject(FileAddressService);
  private readonly navigation = inject(PnNavigation);

  @Input() set files(files: FileRecord[] | null | undefined) {
    this.viewedFiles = (files ?? []).map(({ FileName, Size, Path }) => ({
      name: FileName,
      size: Size,
      extension: `.${FileName.split('.').pop()}`,
      path: this.addresses.of(Path),
    }));
  }

  ngOnInit(): void {
    this.firstImg = this.viewedFiles.find((file) => this.isImage(file));
  }

  open({ path }: ViewedFile): void {
    this.navigation.openUrlInBrowser(path);
  }

  protected isImage({ extension }: ViewedFile): boolean {
    return (Extensions.images as readonly string[]).includes(extensionOf(extension));
  }
}
