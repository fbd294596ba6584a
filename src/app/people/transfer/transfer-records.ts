/** An id with its name. */
export interface Named {
  Key: number;
  Value: string;
}

export interface MinistryWithGroups {
  Id: number;
  Name: string;
  Groups: Named[] | null;
}

export interface InitTransferPeopleSetupVm {
  MinistriesWithGroups: MinistryWithGroups[];
}

export interface TransferPeopleSetupGroupDto {
  FromChurchServiceId: number;
  FromGroupId: number;
  ToChurchServiceId: number;
  ToGroupId: number;
}

/** A rule: whoever is in the one group goes to the other when the rules are run. */
export interface TransferPeopleSetupGroupVm {
  Id: number;
  FromChurchService: Named;
  FromGroup: Named;
  ToChurchService: Named;
  ToGroup: Named;
}

export interface TransferRunVm {
  LastRunOn: string;
  LastRunBy: Named | null;
}

export interface TransferPeopleSetupVm {
  SetupGroupsList?: TransferPeopleSetupGroupVm[];
  LastRun?: TransferRunVm | null;
}
