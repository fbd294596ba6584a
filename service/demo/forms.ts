/*
 * Adds two forms, a visitor card and a camp registration, each with a set of answers from the past
 * weeks. Each form is stored first, because its submissions need its id. Answers are keyed by the
 * place of the field in the form's list, counted from 1 with the header included, so the lists of
 * fields and the answers have to change together.
 */
import { ControlType, MemberFieldKey } from '@app/core/enums/enums';
import { sketchedFields } from '../forms/new-fields';
import { Answers, Form, submissions } from '../forms/records';
import { addForm } from '../forms/save-form';
import { ageOn, daysFrom, dayText, momentText } from '../framework/days';
import { people } from '../people/records';
import type { DemoWorld } from './demo';

/**
 * Each name is split at the space, so it has to be exactly two words.
 */
const VISITORS = [
  'Amara Okafor',
  'Tobias Engstrom',
  'Priya Raman',
  'Mateo Quiroga',
  'Hana Sato',
  'Declan Moriarty',
  'Zofia Wrona',
];
const WISHES = ['For my mother, who is in hospital.', 'We have just moved here and know nobody yet.', 'For a new job.'];
/**
 * Answers come two days apart from 28 days ago, so the 14th is 2 days old. With more than 15
 * campers the last ones would lie in the future.
 */
const CAMPERS = 14;

/**
 * Both forms put these two right after the header, so name is 2 and email is 3 in either set of
 * answers.
 */
const name = { label: 'Name', control: ControlType.Name, profile: MemberFieldKey.Name, required: true };
const email = { label: 'Email', control: ControlType.Email, profile: MemberFieldKey.Email };

export function addForms(world: DemoWorld): void {
  addVisitorCard(world);
  addCampRegistration(world);
}

function addVisitorCard(world: DemoWorld): void {
  const { store, church, random, today } = world;
  // The condition `shownIf` repeats the label and the option of another question word for word, so
  // a change to one has to be made in both.
  const form = addForm(store, church.Id, {
    Name: 'Visitor Card',
    ThanksMessage: 'We are glad that you came. Somebody of the welcome team will be in touch.',
    CreateDate: momentText(daysFrom(today, -90)),
    Visits: 13,
    ...sketchedFields([
      { label: 'Welcome! Tell us about yourself', control: ControlType.header },
      name,
      email,
      {
        label: 'How did you hear of us?',
        control: ControlType.RadioGroup,
        options: ['A friend', 'The website', 'I live nearby'],
      },
      { label: 'Who invited you?', control: ControlType.TextField, shownIf: ['How did you hear of us?', 'A friend'] },
      { label: 'How many children came with you?', control: ControlType.Numbers },
      { label: 'Is there something that we may pray for?', control: ControlType.TextArea },
    ]),
  });
  // The last one is on the list of people already and has a new address.
  const namesakes = Map.groupBy(store.all(people), ({ Name }) => `${Name.FirstName} ${Name.SecondName}`);
  // A very large church has no name that only one person bears.
  const known = [...namesakes.values()].reduce((rarest, same) => (same.length < rarest.length ? same : rarest))[0].Name;
  // Seven visitors and the known person make eight rows, from 50 days ago to 50 - 7 * 7 = 1 day
  // ago.
  [...VISITORS.map((one) => one.split(' ')), [known.FirstName, known.SecondName]].forEach(([firstName, lastName], index) => {
    // The choice in 4 is the number of an option from 1 to 3, taken in turn. Only the first three
    // rows have a wish; for the others the spread adds nothing, and 7 is left out.
    const answers = {
      2: { firstName, lastName },
      3: `${firstName}.${lastName}@mail.example`.toLowerCase(),
      4: [(index % 3) + 1],
      6: random.integer(0, 2),
      ...(WISHES[index] && { 7: WISHES[index] }),
    };
    addAnswers(world, form, 50 - index * 7, answers);
  });
}

function addCampRegistration(world: DemoWorld): void {
  const { store, church, random, today } = world;
  const form = addForm(store, church.Id, {
    Name: 'Camp Registration',
    CreateDate: momentText(daysFrom(today, -30)),
    ExpireDate: dayText(daysFrom(today, 45)),
    MaxResponses: 40,
    Visits: 19,
    ...sketchedFields([
      { label: 'Summer Camp', control: ControlType.header },
      name,
      email,
      { label: 'Birthdate', control: ControlType.DateField, profile: MemberFieldKey.BirthDate },
      { label: 'T-shirt size', control: ControlType.Select, options: ['S', 'M', 'L'], required: true },
      { label: 'Any allergies?', control: ControlType.RadioGroup, options: ['Yes', 'No'], required: true },
      { label: 'Which allergies?', control: ControlType.TextField, required: true, shownIf: ['Any allergies?', 'Yes'] },
      { label: 'Insurance card', control: ControlType.FileUploader },
      { label: "Parent's signature", control: ControlType.Signature },
    ]),
  });
  // Both ages are included. If fewer than 14 people fit, there are simply fewer answers.
  const young = world.people.filter(({ Birthdate }) => ageOn(today, Birthdate!) >= 10 && ageOn(today, Birthdate!) <= 18);
  young.slice(0, CAMPERS).forEach(({ Id, Name, Birthdate }, index) => {
    // Campers 0, 5 and 10 say yes to allergies and so also answer 7, which depends on it; the
    // others say no. Every fourth has an email, with the index in it so that two with the same
    // first name get different addresses.
    const answers = {
      2: { firstName: Name.FirstName, lastName: Name.SecondName },
      4: Birthdate!,
      5: [random.integer(1, 3)],
      ...(index % 5 ? { 6: [2] } : { 6: [1], 7: 'Peanuts' }),
      ...(index % 4 === 0 && { 3: `${Name.FirstName}${index}@mail.example`.toLowerCase() }),
    };
    addAnswers(world, form, 28 - index * 2, answers, Id);
  });
}

/**
 * Without a person the answers belong to nobody on the list, as with the visitors. Hours and
 * minutes are drawn from 10 upwards, so they have two digits and the time needs no padding.
 */
function addAnswers({ store, random, today }: DemoWorld, form: Form, daysAgo: number, Answers: Answers, personId?: number): void {
  store.add(submissions, {
    ChurchServiceId: form.ChurchServiceId,
    FormId: form.Id,
    CreateDate: `${dayText(daysFrom(today, -daysAgo))}T${random.integer(10, 20)}:${random.integer(10, 59)}:00`,
    MemberId: personId ?? null,
    SenderId: null,
    Answers,
    ElapsedTimeInSec: random.integer(45, 200),
  });
}
