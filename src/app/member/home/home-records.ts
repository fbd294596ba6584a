import type { ChurchInfoDto } from '../access-settings/church-info.dto';

export interface MemberAccessHomeVm {
  Model: { ChurchInfoDto?: ChurchInfoDto | null };
  CanDonate?: boolean;
  ScrambledGivingChurchServiceId?: string;
  /** The name by which the church greets the member. */
  MemberName?: string;
  /** No answer has come yet. */
  isDefaultInit?: boolean;
}
