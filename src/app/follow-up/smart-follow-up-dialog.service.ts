import { Injectable } from '@angular/core';
import { BaseObject } from '@app/core/base/base-object';
import { SmartFollowUpStorages } from '@app/core/constants/storage-keys';

export enum FollowUpType {
  Visit = 1,
  Phone = 2,
  Message = 3,
}

/** The person who was called or written to. */
export interface ReachedMember {
  Id: number;
  FullName: string;
  PhotoPath: string | null;
}

/** Remembers whom the user called or wrote to outside the program, to offer a follow-up when they come back. */
@Injectable({ providedIn: 'root' })
export class SmartFollowUpDialogService extends BaseObject {
  constructor() {
    super('SmartFollowUpDialogService');
  }

  setSmartFollowUp({ Id, FullName, PhotoPath }: ReachedMember, followUpType: FollowUpType): void {
    const reached = { memberId: Id, fullName: FullName, photoPath: PhotoPath, date: new Date(), followUpType };
    this.localStorage.set(SmartFollowUpStorages.smartFollowUpObj, reached);
  }

  /** Called when the program starts and when the user is back; the offer itself belongs to the follow-ups. */
  checkSmartFollowUp(_fromAppStart = false): void {}
}
