/** One column of a report. On a phone the first one heads the row's card, and the others are its lines. */
export interface ReportColumn<Row> {
  /** The row's field; also the name that the list is sorted by, and that `pnReportCell` names. */
  field: string;
  /** A column without a heading holds the row's menu. */
  headerKey?: string;
  sortable?: boolean;
  /** In place of the field's value. */
  text?: (row: Row) => string | number | null | undefined;
  /** The value is a date, shown in the church's format. */
  isDate?: boolean;
  /** The value is a name, which opens this person. */
  personId?: (row: Row) => number | null | undefined;
  /** Left out of the phone's card. */
  wideOnly?: boolean;
}
