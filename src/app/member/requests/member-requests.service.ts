import { DestroyRef, inject, Injectable } from '@angular/core';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { MemberAccessSettingsService } from '../access-settings/member-access-settings.service';
import type { AcceptToMinistryDialogData } from './accept-to-ministry.component';

/** Accepts and declines the people who asked for access to the member area. A request's id is the person's. */
@Injectable({ providedIn: 'root' })
export class MemberRequestsService {
  private listed?: { user: unknown; ministries?: KeyValue<number, string>[] };

  private readonly globals = inject(Globals);
  private readonly service = inject(MemberAccessSettingsService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly dialogUtility = inject(DialogUtilityService);
  private readonly translate = inject(TranslateService);

  /** The requests page puts them here each time it lists; they hold for that user in that church. */
  get ministriesAllowedToAcceptRequests(): KeyValue<number, string>[] | undefined {
    return this.listed?.user === this.globals.currentUserSettingsVm ? this.listed?.ministries : undefined;
  }

  set ministriesAllowedToAcceptRequests(ministries: KeyValue<number, string>[] | undefined) {
    this.listed = { user: this.globals.currentUserSettingsVm, ministries };
  }

  get canAcceptToMinistry(): boolean {
    return !!this.ministriesAllowedToAcceptRequests?.length;
  }

  confirmAcceptRequest(id: number, name: string, done: () => void, notSaved?: () => void): void {
    const msg = this.translate.instantHtml('memberRequests.acceptLinkConfirmMsg', { name });
    const question = { msg, actionKey: 'memberRequests.accept', actionClass: 'btn-primary' };
    this.requests.confirmAndSave(question, () => this.service.acceptPendingApproval(id, 0), done, { notSaved });
  }

  acceptRequest(id: number, done: () => void): void {
    this.requests.save(this.service.acceptPendingApproval(id, 0), done, { alongside: true });
  }

  declineRequest(id: number, name: string, done: () => void, notSaved?: () => void): void {
    const msg = this.translate.instantHtml('memberRequests.rejectLinkConfirmMsg', { name });
    this.requests.confirmAndSave(
      { msg, actionKey: 'memberRequests.decline' },
      () => this.service.rejectPendingApproval(id),
      done,
      { notSaved },
    );
  }

  async acceptToMinistry(memberId: number, done: () => void): Promise<void> {
    const loading = import('./accept-to-ministry.component').then((file) => file.AcceptToMinistryComponent);
    const data: AcceptToMinistryDialogData = { memberId, ministries: this.ministriesAllowedToAcceptRequests ?? [] };
    const dialog = await this.dialogUtility.openWhenLoaded<unknown, JsonActionResult>(loading, data, 'md');
    dialog.afterClosed().subscribe((answer) => answer?.Type && done());
  }
}
