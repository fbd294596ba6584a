import { Controllers } from '../framework/method';
import { addressController } from './address.controller';
import { contactController } from './contact.controller';
import { groupController } from './group.controller';
import { manageMemberFieldsController } from './manage-member-fields.controller';
import { memberController } from './member.controller';
import { auditLogsController } from './revisions';
import { reportController } from './saved-searches';
import { transferPeopleController } from './transfer-people.controller';

export const peopleControllers: Controllers = {
  'Core/Address': addressController,
  'Core/AuditLogs': auditLogsController,
  'Core/Contact': contactController,
  'Core/Group': groupController,
  'Core/ManageMemberFields': manageMemberFieldsController,
  'Core/Member': memberController,
  'Core/Report': reportController,
  'Core/TransferPeople': transferPeopleController,
};
