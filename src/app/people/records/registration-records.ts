/** What an e-mail address means for a church that lets people register themselves. */
export enum RegistrationStatus {
  Disabled = 1,
  ExistingMemberValidMail = 2,
  ExistingMemberInValidMail = 3,
  NewMemberInValidMail = 4,
  NewMemberValidMail = 5,
  EmailNotAvailable = 6,
}

/** A church of a diocese that a person may register with. */
export interface RegistrationChurchDto {
  Id: number;
  /** As the search for a church names it in addresses. */
  ChurchServiceId: string;
  ChurchServiceName: string;
  PhotoPath: string | null;
  Address: string;
  CountryId: number;
}

/** Addresses name a church by its number or as the search for a church does. */
export function isChurchNamed({ Id, ChurchServiceId }: RegistrationChurchDto, name: string | undefined): boolean {
  return !!name && [String(Id), String(ChurchServiceId).toLowerCase()].includes(name.toLowerCase());
}

export interface MemberRegistrationStatusDto {
  RegistrationStatus: RegistrationStatus;
  Churches?: RegistrationChurchDto[] | null;
  LegalAgreementsLink: string;
}
