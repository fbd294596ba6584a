import { ElementRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { emptyMemberVm } from '../records/empty-member';
import { ProfileChanges } from './profile-changes';

it.each([
  ['the map finds the place', { byHand: false, line: '' }, false],
  ['a pin is moved', { byHand: true, line: '' }, true],
  ['the map finds the place of a new address', { byHand: false, line: '5 New Street' }, true],
])('the address counts as changed when %s: %s', (_, { byHand, line }, isAddressChanged) => {
  TestBed.configureTestingModule({
    providers: [ProfileChanges, { provide: ElementRef, useValue: new ElementRef(document.createElement('div')) }],
  });
  const changes = TestBed.inject(ProfileChanges);
  const data = emptyMemberVm();
  const memberFormService = { updateModelFromMemberForm: () => {} };
  changes.startOver({ data, memberFormService, model: { allCustomFieldsSections: [] } } as never);
  changes.beforeChange();
  data.Model.Email = 'new@example.org';
  if (line) data.Model.Address.Model.AddressLine = line;
  const locate = () => Object.assign(data.Model.Address.Model, { Latitude: 30, Longitude: 31 });
  if (byHand) locate();
  else changes.completeAddress(locate);
  expect([changes.isPartChanged('Address'), changes.isChanged]).toEqual([isAddressChanged, true]);
});
