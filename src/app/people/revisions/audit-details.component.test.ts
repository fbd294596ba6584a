import { TestBed } from '@angular/core/testing';
import { MatDialogRef } from '@angular/material/dialog';
import { provideTranslateService } from '@ngx-translate/core';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { playServer, settle } from '@app/core/testing/data-layer';
import { applicationSettings } from '@app/core/testing/records';
import { AuditDetailsComponent } from './audit-details.component';

const change = (PropertyName: string) => ({ PropertyName, OldValue: '', NewValue: 'new' });

it('shows the changed fields that the user may read under their own labels, whatever the server calls them', async () => {
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe() {}
      disconnect() {}
    },
  );
  const server = playServer(
    provideTranslateService(),
    { provide: MatDialogRef, useValue: {} },
    { provide: MemberSecurityService, useValue: { isMemberFieldEnabled: (key: string) => key !== 'BirthDate' } },
  );
  TestBed.inject(Globals).ApplicationSettings = applicationSettings({ IsUsedState: true, IsUsedZipCode: false });
  const dialog = TestBed.createComponent(AuditDetailsComponent);
  dialog.componentInstance.setUrl('audit?entityId=7&revId=31');
  dialog.autoDetectChanges();
  server.answer('RevisionDetails?entityId=7&revId=31', {
    EntityRevDetails: {
      MainFields: ['Birthdate', 'GradeValue', 'ZipCode', 'CityName', 'RankText'].map(change),
      CustomFields: [change('Allergies')],
    },
  });
  await settle();
  TestBed.tick();
  const labels = [...dialog.nativeElement.querySelectorAll('strong')].map((label) => label.textContent);
  const fields = 'manageMemberFields.fields.';
  expect(labels).toEqual([`${fields}Grades`, `${fields}postalCode`, `${fields}CityName`, `${fields}RankText`, 'Allergies']);
});
