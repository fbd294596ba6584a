import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { ModalCommunication } from '../dialogs/modal-communication';
import { PnModalService } from '../dialogs/pn-modal.service';
import { BookingDirective } from './booking.directive';
import { EditInstanceDirective } from './edit-instance.directive';
import { Occurrence } from './occurrence';
import { OccurrenceService } from './occurrence.service';
import { ToggleBookingDirective } from './toggle-booking.directive';

@Component({
  imports: [BookingDirective, EditInstanceDirective, ToggleBookingDirective],
  template: `
    <button *booking="occurrence">Register</button>
    <ng-template [editInstance]="occurrence" [IsRecurrence]="occurrence.IsRecurrence"
      ><button class="edit">Edit</button></ng-template
    >
    <button *toggleBooking="occurrence" class="toggle">Switch</button>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Card {
  occurrence: Occurrence = {
    EventId: 7,
    ScheduleId: 0,
    Name: 'Choir',
    Date: '2026-03-01T10:00:00',
    IsRecurrence: true,
    IsBookingEvent: true,
    IsAllowedForBooking: true,
  };
}

describe('the menu of an occurrence', () => {
  const openModal = vi.fn();
  const open = (permissions: string[], user: object | null = {}) => {
    TestBed.configureTestingModule({
      providers: [
        {
          provide: MemberSecurityService,
          useValue: { isAllowedConstruct: (_: string, permission: string) => permissions.includes(permission) },
        },
        { provide: Globals, useValue: { currentUserSettingsVm: user, memberAccess: false } },
        { provide: PnModalService, useValue: { openModal } },
        {
          provide: ModalCommunication,
          useValue: { eventInstancesUpdatedAnnounced$: of(), modalClosingFinishedAnnounced$: of() },
        },
        { provide: OccurrenceService, useValue: { toggleScheduleBooking: () => of({ Type: 'success' }) } },
      ],
    });
    const fixture = TestBed.createComponent(Card);
    fixture.detectChanges();
    const texts = [...fixture.nativeElement.querySelectorAll('button')].map((button: Element) => button.textContent);
    return { fixture, texts, click: (name: string) => fixture.nativeElement.querySelector(`.${name}`).click() };
  };

  it.each<[string, string[], object | null, string[]]>([
    ['staff with the right to register', ['registration'], {}, ['Register']],
    ['staff with the right to edit', ['edit'], {}, ['Edit', 'Switch']],
    ['a visitor', [], null, ['Register']],
  ])('offers %s what they may do', (_, permissions, user, expected) => {
    expect(open(permissions, user).texts).toEqual(expected);
  });

  it('edits an occurrence that only its repeat rule knows by its event and day', () => {
    open(['edit']).click('edit');
    expect(openModal).toHaveBeenCalledWith('/Meetings/Schedule/EditInstance?id=7&isVirtual=true&instanceDate=2026-03-01');
  });

  it('shows the new state of its registration after the service has switched it', () => {
    const { click, fixture } = open(['edit']);
    click('toggle');
    expect(fixture.componentInstance.occurrence.IsBookingDisabled).toBe(true);
  });
});
