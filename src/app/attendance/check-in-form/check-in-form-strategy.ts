import type { Observable } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { FormFieldDto, FormUserEntryDto } from '@app/forms';
import type { FormAddress, FormPerson } from './check-in-form-address';
import { PendingForms } from './pending-forms';

type Waiting = {
  MemberId: number;
  SubmissionId?: number | null;
  FormUserEntryDto?: object | null;
  FormUserEntry?: object | null;
};

const entryOf = (one?: Waiting) => one?.FormUserEntryDto ?? one?.FormUserEntry ?? null;

/** Where the people of a form's pages come from, and what happens with their answers. */
export abstract class CheckInFormStrategy {
  /** The label of the button on the last page. */
  readonly finishKey: string = 'events.attendance';
  protected readonly pending = appInjector.get(PendingForms);

  constructor(protected readonly page: FormAddress) {}

  /** False when what the page belongs to is gone, as after a reload. */
  get hasPeople(): boolean {
    return !this.page.isMultiplePeopleCheckIn || !!this.waiting;
  }

  /** Of somebody whom the service doesn't name. */
  get guestName(): string {
    return this.page.name ?? '';
  }

  /** Those whose answers are sent with the last page's, and lost when the form is closed before. */
  protected get waiting(): Waiting[] | null | undefined {
    return null;
  }

  get hasAnswers(): boolean {
    return !!this.waiting?.some(entryOf);
  }

  /** The answers that the page starts with. Without them a person's own record fills the form, and a guest's stays blank. */
  getCurrentMemberEntry(_fields: FormFieldDto[]): Partial<FormUserEntryDto> | null {
    const { memberId, submissionId } = this.page;
    const isOwn = (one: Waiting) => one.MemberId === memberId && (!submissionId || one.SubmissionId === submissionId);
    return structuredClone(entryOf(this.waiting?.find(isOwn)));
  }

  /** The next one who has not answered yet. */
  abstract getNextPerson(): FormPerson | undefined;

  abstract updateUserEntryInStore(entry: FormUserEntryDto): void;

  /** Finishes with the last page's answers; gives the request where one is needed. */
  abstract checkIn(entry: FormUserEntryDto): Observable<JsonActionResult<unknown>> | undefined;

  /** Forgets the people who were waiting. */
  abstract onClosingDialog(): void;

  protected answerOfPage(FormUserEntryDto: FormUserEntryDto) {
    const { memberId, scheduleId, submissionId = null, attendanceComingDate = '' } = this.page;
    return {
      MemberId: memberId,
      ScheduleId: scheduleId,
      SubmissionId: submissionId,
      CheckinDate: attendanceComingDate,
      FormUserEntryDto,
    };
  }
}
