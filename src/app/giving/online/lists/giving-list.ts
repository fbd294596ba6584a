import { DestroyRef, Directive, EventEmitter, inject, Input, Output } from '@angular/core';
import { SortDirection } from '@app/core/enums/enums';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { type GridDataSource, type PaginationFilter, type SortDescriptor } from '@app/shared/table/table-records';
import {
  ConvertGuestToMemberService,
  type LinkedGiver,
  showGiver,
} from '../../contributions/giver/convert-guest-to-member.service';
import { type GiverFields, type GivingConvertedEvent } from '../giving-records';

/** What the lists of payments and of recurring givings share. Their owner loads the rows. */
@Directive()
export abstract class GivingList<Row extends GiverFields> {
  @Input() dataSource?: GridDataSource<Row> | null;
  @Input() pageSize?: number;
  @Input() pageIndex?: number;
  @Input() isNameLinkable = false;
  @Input() ignoreHeight = false;
  @Input() insideModal = false;
  @Output() readonly sort = new EventEmitter<SortDescriptor>();
  @Output() readonly page = new EventEmitter<PaginationFilter>();
  @Output() readonly export = new EventEmitter<void>();
  @Output() readonly convertedToMemberSuccess = new EventEmitter<GivingConvertedEvent>();

  protected readonly guests = inject(ConvertGuestToMemberService);
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly descending = SortDirection.Descending;

  protected abstract idsOf(row: Row): [recurringId: number, contributionId: number];

  protected addPerson(row: Row): void {
    this.requests.ask(this.guests.addGuest('person', ...this.idsOf(row), row.MemberName), (giver) => this.linked(row, giver));
  }

  protected addContact(row: Row): void {
    this.requests.ask(this.guests.addGuest('contact', ...this.idsOf(row), row.MemberName), (giver) => this.linked(row, giver));
  }

  protected linkPerson(row: Row): void {
    void this.guests.openlinkWithMemberModal(...this.idsOf(row), (giver) => this.linked(row, giver));
  }

  protected linked(row: Row, giver: LinkedGiver): void {
    showGiver(row, giver);
    const [recurringId] = this.idsOf(row);
    if (recurringId)
      this.convertedToMemberSuccess.emit({
        memberId: giver.Key,
        memberName: row.MemberName,
        memberPhotoPath: row.PhotoPath,
        recurringId,
      });
  }
}
