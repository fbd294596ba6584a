import { Controllers } from '../framework/method';
import { attendanceImport } from './attendance.controller';
import { contactImport } from './contacts.controller';
import { contributionImport } from './contributions.controller';
import { envelopeImport } from './envelopes.controller';

export const importControllers: Controllers = {
  'Meetings/ImportAttendance': attendanceImport,
  'Core/ImportContribution': contributionImport,
  'Core/ImportEnvelopes': envelopeImport,
  'Core/Import': contactImport,
};
