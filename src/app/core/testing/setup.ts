import '../base/install-helpers';
import { removePhone } from '../native/testing/phone-bridge';

// The test files of one worker share a page. Each begins with an empty one in a browser, at its start address,
// whatever the file before it has played.
vi.useRealTimers();
vi.restoreAllMocks();
vi.unstubAllGlobals();
history.replaceState(null, '', '/');
localStorage.clear();
sessionStorage.clear();
document.body.replaceChildren();
removePhone();
