import { JsonPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormControl, FormGroup, FormsModule, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { FORM_CONTROLS } from '../../controls/form-controls';
import type { ItemsRequest } from '../../controls/items-control';

const NAMES = [
  'Amir Fahmy',
  'Bishoy Nabil',
  'Dina Samir',
  'Irini Adel',
  'Karim Aziz',
  'Mariam Hanna',
  'Mark Hanna',
  'Mina Boutros',
  'Nadia Ramzy',
  'Peter Wassef',
  'Sara Kamel',
  'Youssef Girgis',
];
const people = NAMES.map((Value, at) => ({ Key: at + 1, Value, Description: at < 5 ? 'Choir' : 'Youth' }));

/** Once bound by the form's field, once by a value of the screen's own. */
@Component({
  imports: [FORM_CONTROLS, FormsModule, JsonPipe, MatButton, ReactiveFormsModule],
  templateUrl: './pickers.gallery.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PickersGallery {
  readonly people = people;
  readonly areas = ['Heliopolis', 'Maadi', 'Nasr City', 'Shubra', 'Zamalek'].map((Value, at) => ({ Key: at + 1, Value }));
  readonly form = new FormGroup({
    leader: new FormControl<number | null>(null, Validators.required),
    area: new FormControl('', Validators.required),
    date: new FormControl<Date | null>(null, Validators.required),
    time: new FormControl<Date | null>(null, Validators.required),
    invited: new FormControl<number[] | null>(null, Validators.required),
    seats: new FormControl<number | null>(null, Validators.required),
    helper: new FormControl<number | null>(null, Validators.required),
    groups: new FormControl<number[]>([]),
  });
  model = {
    date: new Date(2024, 2, 5) as Date | null,
    birthday: new Date(2024, 2, 5) as Date | null,
    month: new Date() as Date | null,
    price: 1234.5 as number | null,
    share: 25 as number | null,
    invited: people.slice(0, 9).map(({ Key }) => Key) as any[] | null,
    leader: 7 as number | null,
  };
  isDisabled = false;

  /** The screen answers late, as a server does. */
  search({ text, ctrl, callBack }: ItemsRequest): void {
    const found =
      text === undefined
        ? people.filter(({ Key }) => Key === ctrl.value)
        : people.filter(({ Value }) => Value.toLowerCase().includes(text.toLowerCase()));
    setTimeout(() => callBack(found), 300);
  }
}
