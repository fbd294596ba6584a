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
  /** The value is a date with its time. */
  isDateTime?: boolean | ((row: Row) => boolean);
  /** The value is a link that does this, in the rows where `canOpen` allows it. */
  open?: (row: Row) => void;
  canOpen?: (row: Row) => boolean;
  /** A long value is cut to one line. */
  isLong?: boolean;
  /** The value is a name, which opens this person. */
  personId?: (row: Row) => number | null | undefined;
  /** With `personId`: the person's photo stands before the name and, in the first column, beside the phone's card. */
  photo?: (row: Row) => string;
  /** A phone number or an e-mail address: the one stays in one piece, the other may break before its "@". */
  isContact?: boolean;
  /** Left out of the phone's card. */
  wideOnly?: boolean;
  /** Left out of an upright tablet's table, too, where it would push a more important column out of sight. */
  roomyOnly?: boolean;
  /** Left out of a row's card where the value is empty or 0. */
  skipsEmpty?: boolean;
  /** The entries of a row's menu; a row without any has no menu button. */
  menu?: (row: Row) => RowMenuEntry[];
}

export interface RowMenuEntry {
  textKey: string;
  run: () => void;
  isDanger?: boolean;
}

/** The same columns in another order, or some of them, for the phone's card. */
export function columnsNamed<Row>(columns: readonly ReportColumn<Row>[], ...fields: string[]): ReportColumn<Row>[] {
  return fields.flatMap((name) => columns.filter(({ field }) => field === name));
}
