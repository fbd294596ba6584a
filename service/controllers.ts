/*
 * Merges the controller maps of the separate areas into a single map from address to methods. The
 * merge runs when the module loads, so a clash between two areas stops the program at startup
 * instead of letting one method silently replace another.
 */
import { accountControllers } from './account/controllers';
import { adminControllers } from './admin/controllers';
import { articleControllers } from './articles/controllers';
import { attendanceControllers } from './attendance/controllers';
import { bookingControllers } from './booking/controllers';
import { communicationControllers } from './communication/controllers';
import { confessionControllers } from './confessions/controllers';
import { contributionControllers } from './contributions/controllers';
import { electionControllers } from './elections/controllers';
import { eventControllers } from './events/controllers';
import { followUpControllers } from './follow-up/controllers';
import { formControllers } from './forms/controllers';
import { Controllers } from './framework/method';
import { givingControllers } from './giving/controllers';
import { importControllers } from './imports/controllers';
import { integrationControllers } from './integrations/controllers';
import { memberControllers } from './member/controllers';
import { pageControllers } from './pages/controllers';
import { peopleControllers } from './people/controllers';
import { reportControllers } from './reports/controllers';
import { shellControllers } from './shell/controllers';
import { volunteerControllers } from './volunteers/controllers';

/** Every controller by its address. */
export const controllers = joined([
  accountControllers,
  adminControllers,
  articleControllers,
  attendanceControllers,
  bookingControllers,
  communicationControllers,
  confessionControllers,
  contributionControllers,
  electionControllers,
  eventControllers,
  followUpControllers,
  formControllers,
  givingControllers,
  integrationControllers,
  importControllers,
  memberControllers,
  pageControllers,
  peopleControllers,
  reportControllers,
  shellControllers,
  volunteerControllers,
]);

/** Several areas may bring methods for one address, such as `Core/Report`; no two may bring the same method. */
function joined(areas: Controllers[]): Controllers {
  // Starting from an empty object keeps the areas' own maps unchanged.
  const all: Controllers = {};
  for (const [address, methods] of areas.flatMap((area) => Object.entries(area))) {
    // Only own properties are compared, so a method named like something every object inherits,
    // such as toString, is no false clash. An address seen for the first time is compared with an
    // empty object and passes.
    const twice = Object.keys(methods).find((name) => Object.hasOwn(all[address] ?? {}, name));
    if (twice !== undefined) throw new Error(`Two areas answer ${address}/${twice}.`);
    // Spreading into a new object adds to what earlier areas brought: if one brings method A for
    // an address and another brings B, the address ends up with both.
    all[address] = { ...all[address], ...methods };
  }
  return all;
}
