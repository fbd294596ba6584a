import { BackForwardSwipe } from './device-groups';

it('says that a browser has no swipe of the program', async () => {
  await expect(BackForwardSwipe.enable()).rejects.toThrow('Method not implemented in web.');
});
