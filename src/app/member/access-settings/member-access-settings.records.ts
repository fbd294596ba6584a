import type { ChurchInfoDto } from './church-info.dto';

/** What the church service lets its members do and see. The page sends back whole what it loaded. */
export interface MemberAccessSettingsDto {
  ChurchInfoDto: ChurchInfoDto;
  [field: string]: unknown;
}

export interface MemberAccessSettingsVm {
  Model: MemberAccessSettingsDto;
  /** The church service is a church inside a diocese's account. */
  IsSubAccountView: boolean;
  EnableNativeName: boolean;
}
