/** A person or a family as the printed pages show them. Fields that the user may not read are missing. */
export interface MemberPrintDto {
  Id: number;
  /** As it is printed: a family's name in the format asked for, in the directory with the birth date. */
  Name: string;
  PhotoPath?: string;
  Email?: string;
  Mobile?: string;
  SpouseEmail?: string;
  SpouseMobile?: string;
  AddressPart1?: string;
  AddressLine2?: string;
  Apartment?: string;
  AddressPart2?: string;
  HomePhone?: string;
  /** The names of the rest of the family, such as the children. */
  Children?: string[];
  Birthdate?: string | null;
  MarriageDate?: string | null;
  EnvelopeNumber?: string | number | null;
  ServiceName?: string;
  ServiceLogoPath?: string | null;
}
