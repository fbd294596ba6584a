import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { CommunicationModule } from './communication.module';

@Component({
  imports: [CommunicationModule],
  template: `
    <ng-template sendSms (getFilter)="$event.next(filter)" (afterSend)="sent()"><button>Text</button></ng-template>
    <ng-template sendEmail><button>Email</button></ng-template>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class ListComponent {
  readonly filter = { OperationType: 11, BulkOperationDto: { CommunicateWith: 0 } };
  readonly sent = vi.fn();
}

it("draws only what the user may use, and opens its dialog with a copy of the page's filter", () => {
  const openFeatureDialog = vi.fn();
  TestBed.overrideProvider(PermissionService, { useValue: { holders: { members: { sms: true, email: false } } } });
  TestBed.overrideProvider(DialogService, { useValue: { openFeatureDialog } });
  const page = TestBed.createComponent(ListComponent);
  page.detectChanges();
  expect(page.nativeElement.textContent).toBe('Text');

  page.nativeElement.querySelector('button').click();
  const [[, data]] = openFeatureDialog.mock.calls;
  expect(data).toMatchObject({ url: '/Core/Member/ListMembers', filter: { OperationType: 3 } });
  data.filter.BulkOperationDto.CommunicateWith = 1;
  expect(page.componentInstance.filter).toEqual({ OperationType: 11, BulkOperationDto: { CommunicateWith: 0 } });
  data.callBackAfterSend();
  expect(page.componentInstance.sent).toHaveBeenCalledOnce();
});
