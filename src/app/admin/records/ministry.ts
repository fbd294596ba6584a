import type { KeyValue } from '@app/core/data/key-value';
import type { ServiceType } from '@app/core/enums/enums';
import type { ChurchServiceFeatureDto } from './church-service-feature';

/** One node of the tree of the user's church services. */
export interface UserChurchServiceDto {
  ChurchServiceId: string;
  ChurchServiceName: string;
  MembersCount: number;
  PhotoPath: string;
  IsDefault: boolean;
  /** A hidden ministry. */
  IsPrivate: boolean;
  ServiceType: ServiceType;
  CurrentUserCanEdit: boolean;
  CurrentUserCanDelete: boolean;
  ChildrenChurchServices: UserChurchServiceDto[];
}

export interface UserChurchServices {
  ChurchServicesInfo: UserChurchServiceDto[];
}

export interface MinistryDto {
  MinistryId: number | null;
  MinistryName: string | null;
  ParentMinistryId: number | null;
  AccountId: number | null;
  /** Hidden: seen only by its creator and its users. */
  IsPrivateService: boolean | null;
  PhotoFile: string | null;
  PhotoPath: string | null;
  ChurchServiceFeatures: ChurchServiceFeatureDto[] | null;
  ServiceType: ServiceType | null;
}

/** `Description` is the heading that it is listed under. */
export interface ParentChurchService extends KeyValue<number, string> {
  IsDiocese: boolean;
  /** A ministry below it may be hidden. */
  DisplayVisibilityOption: boolean;
}

export interface MinistryViewModel {
  Model: MinistryDto;
  AvailableParentChurchServices: ParentChurchService[] | null;
  /** The visibility is shown whatever the parent. */
  DisplayVisibilityOption: boolean;
  ParentMinistryName: string;
  IsParentDiocese: boolean;
}
