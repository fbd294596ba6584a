import { inject, Injectable } from '@angular/core';
import { ControlType } from '../enums/enums';
import { TenantService } from './tenant.service';

/** The custom member field that holds the street where the church has no address line. */
const STREET_FIELD_ID = 120;

/** What some churches do differently with profiles, bookings and addresses. */
@Injectable({ providedIn: 'root' })
export class ProfilingService {
  private readonly tenant = inject(TenantService);

  /** The kinds of control that the designer of member fields does not offer. */
  get profile(): { profileFieldsToExclude: ControlType[] } {
    const keepsDescription = this.tenant.hasFeature('profile');
    const profileFieldsToExclude = [ControlType.header, ControlType.description, ControlType.Signature];
    return {
      profileFieldsToExclude: profileFieldsToExclude.filter((type) => !keepsDescription || type !== ControlType.description),
    };
  }

  get isProfileWzCustomRegistration(): boolean {
    return this.tenant.hasFeature('isProfileWzCustomRegistration');
  }

  get canBookWithOnlyFreeTickets(): boolean {
    return this.tenant.hasFeature('canBookWithOnlyFreeTickets');
  }

  get streetChurchServiceMemberFieldId(): number {
    return this.tenant.hasFeature('streetChurchServiceMemberFieldId') ? STREET_FIELD_ID : 0;
  }
}
