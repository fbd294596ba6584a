import {
  AfterViewInit,
  booleanAttribute,
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  forwardRef,
  inject,
  Input,
  NgZone,
  OnDestroy,
  ViewChild,
} from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { firstValueFrom } from 'rxjs';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';
import { deviceForm } from '@app/core/base/device-form';
import { Extensions, FileSize, ScreenWidth } from '@app/core/constants/limits';
import { quietly } from '@app/core/data/failures';
import { isAccepted } from '@app/core/data/json-action-result';
import { Layers } from '@app/core/layers/layers';
import { ScriptService } from '@app/core/scripts/script.service';
import { environment } from '@app/core/settings/environment';
import { untilLoaded } from '@app/core/start/until-loaded';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { extensionOf } from '../files-viewer/file-icon';
import { FileAddressService } from '../images/file-address.service';
import { takePhoto } from '../upload/file-content';
import type { UploadedPicture } from '../upload/uploaded-picture';
import { UploaderService } from '../upload/uploader.service';
import { pictureLinkAt, putBetweenParagraphs } from './between-paragraphs';
import { keepOpened, ToolbarGroup, toolbarGroups, touchOnlyPicker } from './editor-toolbar';
import type { IJodit } from './jodit-editor';
import { letterPicture } from './letter-picture';

const USUAL_HEIGHT = 250;
/** What the toolbar takes of the height that a screen gives. */
const TOOLBAR_HEIGHT = 50;

/** Formatted text as HTML. The value stays as it was loaded until a person changes the text. */
@Component({
  selector: 'pn-editor',
  template: `<textarea #area hidden></textarea>
    <input #input hidden type="file" accept="image/*" (change)="$event.stopPropagation(); pick()" />`,
  styles: `
    :host {
      display: block;
    }
  `,
  host: { '[style.min-height.px]': 'model.height' },
  providers: [UploaderService, { provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => EditorComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EditorComponent extends BaseValueAccessor<string | null | undefined> implements AfterViewInit, OnDestroy {
  /** Names of toolbar buttons to leave out. */
  @Input() excludeTools: readonly string[] = [];
  /** Pictures go to the service, and the text holds their addresses; otherwise the text holds the pictures. */
  @Input({ transform: booleanAttribute }) allowUploadImageAsAnchor = false;
  /** The path of the method that takes the pictures. */
  @Input() actionUrl = '/Core/Form/UploadFile';
  @Input() placeHolder = '';
  /** What a screen reader calls the text. */
  @Input('aria-label') label = '';

  readonly model: { isEditorInitialized: boolean; height: number; toolbarBtns: ToolbarGroup[] } = {
    isEditorInitialized: false,
    height: USUAL_HEIGHT,
    toolbarBtns: [],
  };

  @ViewChild('area', { static: true }) private readonly area!: ElementRef<HTMLTextAreaElement>;
  @ViewChild('input', { static: true }) private readonly input!: ElementRef<HTMLInputElement>;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly notifications = inject(NotificationsUtility);
  private readonly layers = inject(Layers);
  private readonly zone = inject(NgZone);
  private readonly scripts = inject(ScriptService);
  private readonly translate = inject(TranslateService);
  private readonly uploads = inject(UploaderService);
  private readonly files = inject(FileAddressService);
  private editor?: IJodit;
  private closeLayer?: () => void;
  /** The editor's HTML when nobody had changed it yet, or after the last change. */
  private shown = '';
  private isShowing = false;
  private isDisabled = false;
  private isDestroyed = false;
  private cursor?: Range;
  /** While a picture is inserted that isn't dropped or dragged. */
  private isAtCursor = false;
  /** Around the picture that was pressed last, and maybe dragged. */
  private pressedLink: HTMLElement | null = null;

  constructor() {
    super(inject(ChangeDetectorRef));
  }

  /** In pixels, for large screens: phones and upright tablets keep the usual height. */
  @Input() set height(height: number | null | undefined) {
    if (!height || height <= 0 || deviceForm.isMobile() || deviceForm.isIpadPortrait()) return;
    this.model.height = height - TOOLBAR_HEIGHT;
    this.editor?.e.fire('setHeight', this.model.height);
  }

  ngAfterViewInit(): void {
    this.model.toolbarBtns = toolbarGroups(this.excludeTools, {
      isNarrow: window.innerWidth < ScreenWidth.bootstrapTabletView,
      isNative: environment.isNative,
    });
    void this.zone.runOutsideAngular(() => this.create());
  }

  ngOnDestroy(): void {
    this.isDestroyed = true;
    this.closeLayer?.();
    this.editor?.destruct();
  }

  override writeValue(value: string | null | undefined): void {
    super.writeValue(value);
    if (this.editor) this.show(value ?? '');
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled = isDisabled;
    this.editor?.setReadOnly(isDisabled);
  }

  /** At the cursor, also when a person has left the editor to choose what to insert. */
  inserthtml(html: string): void {
    this.returnToCursor();
    this.editor?.s.insertHTML(html);
  }

  protected pick(): void {
    const { nativeElement } = this.input;
    const [file] = nativeElement.files ?? [];
    nativeElement.value = '';
    if (file) void this.insertPicture(file);
  }

  private async create(): Promise<void> {
    const [{ createEditor }] = await untilLoaded(() =>
      Promise.all([import('./jodit-editor'), firstValueFrom(this.scripts.loadLibrary('richTextEditor'))]),
    );
    if (this.isDestroyed) return;
    this.element.addEventListener('keydown', (event) => this.closePopup(event), true);
    this.element.addEventListener('click', keepOpened, true);
    this.element.addEventListener('touchstart', touchOnlyPicker, { capture: true, passive: false });
    this.editor = createEditor(this.area.nativeElement, {
      popupRoot: this.element,
      groups: this.model.toolbarBtns,
      height: this.model.height,
      placeholder: this.placeHolder,
      label: this.label || this.placeHolder,
      language: this.translate.getCurrentLanguage() ?? 'en',
      textOf: (key, values) => this.translate.instant(key, values),
      isRtl: this.translate.isRtl,
      insertPicture: () => this.zone.run(() => this.choosePicture()),
    });
    this.editor.setReadOnly(this.isDisabled);
    this.editor.e.on('toggleFullSize', () => this.followSize());
    this.show(this.value ?? '');
    this.editor.e
      .on('input change', () => this.follow())
      .on('blur', () => this.leave())
      // "blur" is too late in Firefox, which has moved the selection to what was pressed, and in Safari, which has dropped it.
      .on(document, 'selectionchange', () => this.noteCursor())
      // Whoever comes to the button by Tab has left the text: the words would stand there twice.
      .on('beforeLinkOpenPopup', () => this.returnToCursor())
      .on('beforeTableOpenPopup', () => {
        const button = this.element.querySelector<HTMLElement>('button:focus');
        this.returnToCursor();
        // From there, the keyboard goes on to the sizes by Tab; from the text it would pass them. Safari then drops the cursor.
        this.editor!.e.one('afterTableOpenPopup', () => button?.focus());
      })
      .on('beforePaste', (event: ClipboardEvent) => this.takeFiles(event, event.clipboardData))
      .on('drop', (event: DragEvent) => this.takeFiles(event, event.dataTransfer))
      .on('mousedown', ({ target }: MouseEvent) => (this.pressedLink = pictureLinkAt(target)))
      .on('afterInsertNode', (node: HTMLElement) => this.pressedLink?.isEqualNode(node) && putBetweenParagraphs(node))
      .on('afterInsertImage', (picture: HTMLElement) => !this.isAtCursor && putBetweenParagraphs(picture));
    this.zone.run(() => (this.model.isEditorInitialized = true));
  }

  /** The editor writes some HTML in another way and tells of it; that alone is no change. */
  private show(html: string): void {
    if (html === this.shown) return;
    this.isShowing = true;
    this.editor!.value = html;
    this.isShowing = false;
    this.shown = this.editor!.value;
    this.editor!.history.clear();
  }

  private follow(): void {
    const html = this.editor!.value;
    if (this.isShowing || html === this.shown) return;
    this.shown = html;
    this.zone.run(() => {
      this.value = html;
      this.element.dispatchEvent(new Event('change', { bubbles: true }));
    });
  }

  /** Spread over the screen it is a layer of its own. */
  private followSize(): void {
    const editor = this.editor!;
    this.closeLayer?.();
    this.closeLayer = editor.isFullSize
      ? this.layers.add({ isOpen: () => editor.isFullSize, back: () => editor.toggleFullSize(false) })
      : undefined;
  }

  private leave(): void {
    // On a busy page, "selectionchange" comes after it.
    this.noteCursor();
    this.zone.run(() => this.touch());
  }

  private noteCursor(): void {
    const { isInsideArea, range } = this.editor!.s;
    if (isInsideArea) this.cursor = range.cloneRange();
  }

  /** A dialog around the editor would take the key as its own and close. */
  private closePopup(event: KeyboardEvent): void {
    if (event.key !== 'Escape' || !this.element.querySelector('.jodit-popup')) return;
    event.stopPropagation();
    this.editor!.e.fire('closeAllPopups');
    // Whoever changes their mind about a link writes on.
    if (event.target instanceof HTMLInputElement) this.returnToCursor();
  }

  private returnToCursor(): void {
    if (!this.editor || this.editor.s.isFocused()) return;
    this.editor.s.focus();
    if (this.cursor) this.editor.s.selectRange(this.cursor);
    // "Undo" returns to where the cursor was noted before the change. When that was outside the text, it goes to the beginning.
    this.editor.e.fire('internalUpdate');
  }

  private async choosePicture(): Promise<void> {
    if (!environment.isNative) {
      this.input.nativeElement.click();
      return;
    }
    const photo = await takePhoto();
    if (photo) await this.insertCheckedPicture(photo);
  }

  /** Pictures that are pasted or dropped. A copied text may bring its picture along; the text counts then. */
  private takeFiles(event: Event, data: DataTransfer | null): false | void {
    const pictures = [...(data?.files ?? [])].filter(({ type }) => type.startsWith('image/'));
    if (!pictures.length || data?.getData('text/plain')) return;
    event.preventDefault();
    if (event instanceof DragEvent) this.editor!.s.insertCursorAtPoint(event.clientX, event.clientY);
    void this.zone.run(async () => {
      for (const picture of pictures) await this.insertPicture(picture, event instanceof DragEvent);
    });
    return false;
  }

  private async insertPicture(file: File, isDropped = false): Promise<void> {
    const isPicture = (Extensions.images as readonly string[]).includes(extensionOf(file.name));
    if (!isPicture) this.refuse('invalidFileExtension');
    else if (file.size > FileSize.threeMB) this.refuse('invalidMaxFileSize');
    else await this.insertCheckedPicture(file, isDropped);
  }

  private async insertCheckedPicture(file: File, isDropped = false): Promise<void> {
    const picture = document.createElement('img');
    picture.alt = '';
    if (this.allowUploadImageAsAnchor) {
      this.uploads.init(this.actionUrl);
      const answer = await firstValueFrom(this.uploads.upload(file).pipe(quietly())).catch(() => null);
      if (!answer || !isAccepted(answer)) {
        this.notifications.showNotification(answer ?? this.translate.instant('validationsMsg.uploadFailed'));
        return;
      }
      const { Path, AttachmentId } = answer.ResultData as UploadedPicture;
      picture.src = this.files.of(Path);
      picture.loading = 'lazy';
      picture.setAttribute('source_id', String(AttachmentId));
    } else {
      // As during an upload: a letter that is sent meanwhile would go without the picture.
      this.notifications.blockUI();
      picture.src = await letterPicture(file).finally(() => this.notifications.unblockUI());
    }
    if (this.isDestroyed) return;
    this.returnToCursor();
    this.isAtCursor = !isDropped;
    this.editor!.s.insertImage(picture, null, this.editor!.o.imageDefaultWidth);
    this.isAtCursor = false;
  }

  private refuse(reason: 'invalidFileExtension' | 'invalidMaxFileSize'): void {
    this.notifications.showMessage(this.translate.instant(`validationsMsg.${reason}`), 'error');
  }
}
