import { hasParts } from '@app/core/enums/control-kinds';
import { Call } from '../framework/call';
import { Person } from '../people/records';
import { answerText } from './answers';
import { PersonParts, ProfileField } from './profile-fields';
import { Answer, Form, FormField, Submission } from './records';

/** An answer that belongs into a field of the profile. */
export interface ProfileAnswer {
  field: Readonly<FormField>;
  target: ProfileField;
  answer: Answer;
}

export interface Difference extends ProfileAnswer {
  given: string;
  held: string;
}

/** The answers to those profile fields that the caller may read and change. */
export function profileAnswers(
  profile: Map<number, ProfileField>,
  form: Readonly<Form>,
  { Answers }: Readonly<Submission>,
): ProfileAnswer[] {
  return form.Fields.flatMap((field) => {
    const [target, answer] = [profile.get(field.ChurchServiceMemberFieldId), Answers[field.Id]];
    return target?.config.CanRead && target.config.CanManage && answer !== undefined ? { field, target, answer } : [];
  });
}

/** Those that would change the profile. A name that only leaves out parts which the profile has is none. */
export function differencesOf(call: Call, answers: ProfileAnswer[], person: Readonly<Person>): Difference[] {
  return answers.flatMap((one) => {
    const { model, read } = one.target;
    const textOf = (of: Readonly<Person>) => answerText(model, read(of, call) ?? undefined);
    const [given, held] = [answerText(model, one.answer), textOf(person)];
    const result = hasParts(model) ? textOf(withAnswers(call, person, [one])) : given;
    return given && result !== held ? { ...one, given, held } : [];
  });
}

export function withAnswers<Parts extends PersonParts>(call: Call, person: Readonly<Parts>, answers: ProfileAnswer[]): Parts {
  const changed = structuredClone(person) as Parts;
  for (const { target, answer } of answers) target.write(changed, answer, call);
  return changed;
}
