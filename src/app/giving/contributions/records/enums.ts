export enum ContributionMethodType {
  Card = 1,
  Cash = 2,
  Check = 3,
  Online = 4,
}

export enum ContributionsExportType {
  ExportAll = 1,
  ExportMembers = 2,
  ExportFamilies = 3,
  ExportFamiliesWithoutChildren = 4,
}

export enum ContributionsEmailFilter {
  All = 0,
  HasEmail = 1,
  DoNotEmail = 2,
}

export enum StatementSortBy {
  FirstName = 1,
  LastName = 2,
  EnvelopeNumber = 3,
}
