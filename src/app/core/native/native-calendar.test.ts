import { NativeCalendar } from './native-calendar';
import { installPhone } from './testing/phone-bridge';

test.each(['ios', 'android'] as const)('an event is offered to the calendar of %s', async (platform) => {
  const phone = installPhone({ platform });
  const day = { Date: '2026-06-14T00:00:00', EndDate: '2026-06-14T00:00:00' };
  const service = new NativeCalendar(() => null);
  await service.addToCalendar({ Name: 'Retreat', ...day, StartTimeString: '10:00 AM', EndTimeString: '11:00 AM' });
  expect(phone.events).toEqual(['Retreat']);
});
