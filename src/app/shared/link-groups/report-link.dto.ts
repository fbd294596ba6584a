/** A card of links, as the service composes them for the report index and the tools page. */
export interface ReportLinkDto {
  Text: string;
  Children: ReportLink[] | null;
}

export interface ReportLink {
  /** May hold markup. */
  Text: string;
  /** A path without the church service id. */
  Url: string;
}
