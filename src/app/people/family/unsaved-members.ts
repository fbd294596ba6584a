import { inject } from '@angular/core';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { MemberModel } from '../records/member-model';

/** The people who exist only in the open dialogs. Each has a `CustomId` of its own; the dialogs share the list. */
export class UnsavedMembers {
  private readonly hub = inject(ModalCommunication);

  get isStarted(): boolean {
    return !!this.hub.notSavedMembers;
  }

  /** Another list in place of any that is there. */
  start(...people: MemberModel[]): void {
    this.hub.notSavedMembers = people;
  }

  addNewTempMember(person: MemberModel): void {
    person.CustomId = Math.max(0, ...this.list.map(({ CustomId }) => CustomId ?? 0)) + 1;
    this.start(...this.list, person);
  }

  updateTempMember(customId: number, person: MemberModel): void {
    person.CustomId = customId;
    this.start(...this.list.map((one) => (one.CustomId === customId ? person : one)));
  }

  deleteTempMember(person: MemberModel | null | undefined): void {
    if (person?.CustomId) this.start(...this.list.filter(({ CustomId }) => CustomId !== person.CustomId));
  }

  private get list(): MemberModel[] {
    return this.hub.notSavedMembers ?? [];
  }
}
