import { ChangeDetectionStrategy, Component, input, model, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { createGuid } from '@app/core/base/values';
import { BaseApiService } from '@app/core/data/base-api.service';
import { KeyValue } from '@app/core/data/key-value';
import { ComboBoxComponent } from '../controls/combo-box.component';
import { ItemsRequest } from '../controls/items-control';
import { FieldLabelComponent } from '../custom-fields/field-label.component';

/** Those whose name holds the text. `chosenId` is somebody to list whatever the text, or 0. */
export type PersonSearch = (text: string, chosenId: number) => Observable<KeyValue<number, string>[]>;

const people = new BaseApiService('PersonBoxService', 'Core/Member');

export const searchPeople: PersonSearch = (text, mId) => {
  const request = people.createGetRequestWithParams('ListLightMembers', { text, mId });
  request.displayBlockUI = false;
  // The answer is the plain list.
  return people.dataService.get(request) as unknown as ReturnType<PersonSearch>;
};

/** Finds one person by name. A cleared box, or a text that names nobody, gives null. */
@Component({
  selector: 'pn-person-box',
  imports: [ComboBoxComponent, FieldLabelComponent, TranslatePipe],
  template: `<lbl [label]="labelKey() | translate" [for]="boxId" [required]="required()" />
    <pn-combobox
      preventAddNewValue
      [id]="boxId"
      [placeholder]="'common.searchPeople' | translate"
      [disabled]="disabled()"
      [errorKey]="errorKey()"
      [pnModel]="memberId()"
      (pnModelChange)="memberId.set($event)"
      (read)="read($event)"
    />`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PersonBoxComponent {
  readonly memberId = model<number | null | undefined>(null);
  readonly labelKey = input('common.theMember');
  readonly required = input(false);
  readonly disabled = input(false);
  /** The message under the box; none while it is empty. */
  readonly errorKey = input('');
  /** For a box that offers others than the people of the church service, such as its users. */
  readonly search = input(searchPeople);

  readonly combo = viewChild(ComboBoxComponent);
  protected readonly boxId = `person-${createGuid()}`;

  protected read({ text, answerWith }: ItemsRequest): void {
    // Without a text the box asks for the name of the person that the screen gave it.
    const chosenId = text === undefined ? (this.memberId() ?? 0) : 0;
    answerWith(this.search()(text ?? '', chosenId));
  }
}
