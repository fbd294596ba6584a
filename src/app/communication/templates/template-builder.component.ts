import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  inject,
  Injector,
  Input,
  OnInit,
  Output,
  viewChild,
} from '@angular/core';
import { FormControl, FormGroupDirective, FormsModule, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable, of, type Subscription, switchMap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { pressCount } from '@app/core/layers/press-count';
import { TranslateService } from '@app/core/translate/translate.service';
import { nextRender } from '@app/core/utilities/next-render';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { EditorComponent } from '@app/shared/editor/editor.component';
import { Validators } from '@app/shared/forms/validators';
import { ReplacedText } from '@app/shared/guards/replaced-text';
import { mayLeaveTypedText, typedTextIsSaved } from '@app/shared/guards/typed-text';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { PlaceholderPickerComponent } from '../compose/placeholder-picker.component';
import type { PlaceholderField } from '../records/communication-records';
import { type LetterTemplateDto, LetterTemplateType } from '../records/letter-template-records';
import { LetterTemplateService } from './letter-template.service';

const NO_TEMPLATE = 0;

/**
 * Writes the subject and the body of an e-mail, or the body of a letter, and keeps them as templates.
 * Inside a form it fills the two controls that the host names; without one, the host reads the record `bind`.
 */
@Component({
  selector: 'template-builder',
  imports: [
    EditorComponent,
    FieldLabelComponent,
    FormsModule,
    IconComponent,
    MatInputModule,
    PlaceholderPickerComponent,
    ReactiveFormsModule,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './template-builder.component.html',
  styleUrl: './template-builder.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TemplateBuilderComponent implements OnInit {
  /** The names of the body's and the subject's controls in the enclosing form. */
  @Input() controlName = '';
  @Input() subjectControlName = '';
  /** Another template has been chosen. Changes of the text go into the record that the host holds. */
  @Output() readonly bindChange = new EventEmitter<LetterTemplateDto>();

  protected readonly model = {
    templatesList: [] as KeyValue<number, string>[],
    formFields: [] as PlaceholderField[] | null,
    selectedTemplateId: NO_TEMPLATE,
    nameBox: 'hidden' as 'hidden' | 'editable' | 'readOnly',
    /** What stands in the name box; the record takes it when it is saved. */
    name: '',
    isNameValid: true,
    isSaveTried: false,
  };
  protected body = new FormControl<string | null>('');
  protected subject = new FormControl<string | null>('', Validators.requiredValidators);

  protected readonly pressCount = pressCount;
  private readonly form = inject(FormGroupDirective, { optional: true });
  private readonly templates = inject(LetterTemplateService);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private record: LetterTemplateDto = { TemplateType: LetterTemplateType.Mail };
  private opening?: Subscription;
  /** The chosen template as it was opened or last saved here. */
  private opened?: LetterTemplateDto;
  private readonly text = new ReplacedText();
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly subjectBox = viewChild<ElementRef<HTMLElement>>('subjectBox');
  private readonly nameField = viewChild<ElementRef<HTMLElement>>('nameField');
  private readonly injector = inject(Injector);

  @Input({ required: true }) set bind(record: LetterTemplateDto) {
    if (record === this.record) return;
    this.record = record;
    this.matchBody();
  }
  get bind(): LetterTemplateDto {
    return this.record;
  }

  get isValid(): boolean {
    return !!this.record.Template;
  }

  protected get isSubjectHidden(): boolean {
    return this.record.TemplateType !== LetterTemplateType.Mail;
  }

  protected get isBodyMissing(): boolean {
    return !this.isValid && (this.model.isSaveTried || (!!this.form?.submitted && this.body.hasError('required')));
  }

  ngOnInit(): void {
    this.body = this.hostControl(this.controlName) ?? this.body;
    this.subject = this.hostControl(this.subjectControlName) ?? this.subject;
    this.matchBody();
    this.requests.listen(this.body.valueChanges, (body) => (this.record.Template = body ?? ''));
    this.loadTemplates();
    this.requests.load(this.templates.listMemberFields(this.record.FormId), (fields) => (this.model.formFields = fields));
  }

  protected chooseTemplate(id: number): void {
    this.opening?.unsubscribe();
    this.model.selectedTemplateId = id;
    // Where the template doesn't come, "Update" and "Delete" must still mean the one whose text is shown.
    const stay = () => (this.model.selectedTemplateId = this.record.Id ?? NO_TEMPLATE);
    const open = () => (id === NO_TEMPLATE ? this.leaveTemplate() : this.openTemplate(id, stay));
    // Without a template the body stays as it is.
    const replaced = id === NO_TEMPLATE ? this.subjectBox()?.nativeElement : this.element;
    this.requests.listen(replaced ? mayLeaveTypedText(replaced) : of(true), (leaves) => (leaves ? open() : stay()));
  }

  private leaveTemplate(): void {
    this.forgetTemplate();
    if (!this.isSubjectHidden) this.subject.reset('');
  }

  private openTemplate(id: number, stay: () => void): void {
    this.opening = this.requests.ask(
      this.templates.editTemplate(id),
      (template) => (template ? this.show(template) : stay()),
      stay,
    );
  }

  /** The name is what the person goes on with. */
  protected editName(): void {
    this.model.nameBox = 'editable';
    void nextRender(this.injector).then(() => this.nameField()?.nativeElement.focus());
  }

  protected cancelName(): void {
    const { model } = this;
    model.name = this.record.Name ?? '';
    model.isNameValid = true;
    model.isSaveTried = false;
    model.nameBox = model.selectedTemplateId ? 'readOnly' : 'hidden';
  }

  protected saveTemplate(asNew = false): void {
    const { model } = this;
    const name = model.name.trim();
    model.isNameValid = !!name;
    model.isSaveTried = true;
    if (!name || !this.isValid) return;
    const template = {
      ...this.record,
      Id: asNew ? NO_TEMPLATE : (this.record.Id ?? NO_TEMPLATE),
      Name: asNew ? `${name} ${this.translate.instant('letterTemplate.new')}` : name,
      Subject: this.isSubjectHidden ? '' : (this.subject.value?.trim() ?? ''),
    };
    const saved = ({ ResultData: Id }: JsonActionResult<number>) => {
      Object.assign(this.record, { Id, Name: template.Name, Subject: template.Subject });
      this.opened = { ...template, Id };
      typedTextIsSaved(this.element);
      this.showName();
      this.loadTemplates();
    };
    const request = this.withNewest(template).pipe(switchMap((sent) => this.templates.saveTemplate(sent)));
    this.requests.save(request, saved, { alongside: true, unanswered: 'common.mayBeSaved' });
  }

  protected deleteTemplate(): void {
    this.requests.confirmAndSave(
      { msgKey: 'letterTemplate.deleteTemplateConfirmMsg' },
      () => this.templates.deleteTemplate(this.model.selectedTemplateId),
      () => {
        this.forgetTemplate();
        this.loadTemplates();
      },
    );
  }

  /** What a colleague has changed in the template meanwhile stays, or is asked about. */
  private withNewest(template: LetterTemplateDto): Observable<LetterTemplateDto> {
    const { opened } = this;
    if (!template.Id || template.Id !== opened?.Id) return of(template);
    const stored = this.templates.editTemplate(template.Id).pipe(map((one) => one ?? template));
    return this.text
      .newest(stored, ({ Template }) => Template, opened.Template, template.Template)
      .pipe(map((newest) => withOwnChanges(opened, template, newest)));
  }

  /** The record and the editor always hold the same text: the record's, unless it has none. */
  private matchBody(): void {
    if (this.record.Template) this.body.setValue(this.record.Template);
    else this.record.Template = this.body.value ?? '';
  }

  private show(template: LetterTemplateDto): void {
    this.opened = { ...template };
    this.bind = template;
    if (!this.isSubjectHidden) this.subject.setValue(template.Subject ?? '');
    this.showName();
    this.bindChange.emit(template);
  }

  /** The text stays, as one that is not saved yet. */
  private forgetTemplate(): void {
    Object.assign(this.record, { Id: NO_TEMPLATE, Name: '', Subject: '' });
    this.showName();
  }

  private showName(): void {
    this.model.selectedTemplateId = this.record.Id ?? NO_TEMPLATE;
    this.cancelName();
  }

  private loadTemplates(): void {
    const none = { Key: NO_TEMPLATE, Value: this.translate.instant('letterTemplate.chooseFromList') };
    const { TemplateType, FormId } = this.record;
    this.requests.load(
      this.templates.listTemplates(TemplateType, FormId),
      (list) => (this.model.templatesList = [none, ...(list ?? [])]),
    );
  }

  private hostControl(name: string): FormControl<string | null> | null {
    return name ? ((this.form?.control.get(name) as FormControl<string | null> | null) ?? null) : null;
  }
}
