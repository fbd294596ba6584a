export const Grid = {
  buttonCount: 10,
  buttonCountSmallGrid: 2,
  defaultPageSizeGridDesktop: 20,
  /** For lists of people. */
  defaultPageSizeMembersGridDesktop: 50,
  defaultPageSizeDashboard: 5,
  maxRecordsCountToDelete: 500,
  /** More people than this, and a bulk operation runs in the background. */
  minBackgroundTaskCount: 50,
  smallPageSize: 10,
} as const;

/** Window widths in pixels. `tabletView` and `bootstrapTabletView` are compared in different places. */
export const ScreenWidth = {
  tabletView: 769,
  mobileView: 576,
  desktopView: 992,
  ipadProView: 1025,
  menuModeMaxSize: 1281,
  lgView: 1700,
  bootstrapTabletView: 768,
  bootstrapXLView: 1280,
} as const;

/** Dialog widths in pixels. */
export const ModalWidth = { sm: 300, md: 600, lg: 1000, otherWise: 400 } as const;

/** The earliest year that rate reports offer. */
export const Years = { minYear: 2009 } as const;

export const MemberConfig = { maxAge: 150 } as const;

/** A telephone number has at least so many digits. */
export const SHORTEST_PHONE = 8;

/** By fewer letters nobody is looked for. Many a Chinese or Korean name has two characters in all. */
export const LONG_ENOUGH_NAME = /[\p{Script=Han}\p{Script=Hangul}]{2}|.{3}/u;

export const MEGABYTE = 1024 * 1024;

export const FileSize = {
  twoMB: 2 * MEGABYTE,
  threeMB: 3 * MEGABYTE,
  fiveMB: 5 * MEGABYTE,
  twentyMB: 20 * MEGABYTE,
} as const;

export const Extensions = {
  xlsx: '.xlsx',
  xls: '.xls',
  csv: '.csv',
  images: ['jpg', 'jpeg', 'png', 'gif'],
  attachments: [
    '.pdf',
    '.doc',
    '.docx',
    '.xls',
    '.xlsx',
    '.csv',
    '.txt',
    '.rtf',
    '.html',
    '.zip',
    '.mp3',
    '.wma',
    '.mpg',
    '.avi',
    '.jpg',
    '.jpeg',
    '.png',
    '.gif',
  ],
} as const;

/** The nominations that make a nominee eligible, and the most candidates that a voter elects. */
export const Election = { eligibleCandidatesMinNomination: 6 } as const;
