/** A page on which visits begin. */
export interface FirstPage {
  /** Fits the path of the page's address; its group "church" is the church that the address names. */
  path: RegExp;
  /** The sources, below `src/app`, with which the files begin that the page needs besides the program itself. */
  sources: readonly string[];
  /** Whoever is signed in is led on, so the server isn't asked whether they may see it. */
  isForVisitors?: boolean;
  /** A church may do without it. */
  isForGuests?: boolean;
  /** Others are led to the sign-in page. */
  needsSignIn?: boolean;
  /** What only such pages use is kept out of everybody else's files. */
  forStaff?: boolean;
  /** What the page asks the API for in any case, as paths below its address. */
  data?: (id: string) => readonly string[];
  /** The picture that a visitor sees first, in the answer to the first of these. */
  picture?: (data: never) => string | null | undefined;
}

interface Card {
  Model: { Order: number; AttachmentUrl?: string | null };
  ImageUrl?: string;
}

function pictureOfCards({ Cards }: { Cards: readonly Card[] }): string | null | undefined {
  const [first] = [...Cards].sort((a, b) => a.Model.Order - b.Model.Order);
  return first?.ImageUrl || first?.Model.AttachmentUrl;
}

const publicFrame = 'public/public.module';
const signedInFrame = 'shell/secure.module';
const largePage = 'public/layout/large-page.component';

/**
 * The first whose path fits holds, and the sign-in page is the first of all. The build puts the files of these pages together, and the start page asks for them
 * and for the data at once. A page may be missing here, or ask for something else: it then only opens later.
 */
export const firstPages: readonly FirstPage[] = [
  { path: /^(\/(?<church>[^/]+))?\/Account\//, sources: [publicFrame, 'public/login/login.component'], isForVisitors: true },
  {
    path: /^((\/(?<church>[^/]+))?\/guest|\/)$/,
    sources: [publicFrame, 'public/guest/guest.module', 'pages/cards/cards-viewer.component'],
    isForVisitors: true,
    isForGuests: true,
    data: () => ['Core/DashboardBuilder/GetGuestCards?pnId=&pageCardId=0'],
    picture: pictureOfCards,
  },
  {
    path: /^\/events$/,
    sources: [publicFrame, largePage, 'public/events/events.component'],
    data: () => ['Member/Event/GetPublicEventsPage?churchId=&calendars=', 'Member/Event/GetEventsCardsConfigurations?churchId='],
  },
  { path: /^\/events\//, sources: [publicFrame, largePage, 'events/booking/event-instance-details.component'] },
  {
    path: /^\/public\/articles\/(?<id>[^/]+)$/,
    sources: [publicFrame, 'public/article/public-post.component'],
    data: (id) => [`Public/Post/Get?postScrambledId=${id}`],
    picture: ({ Model }: { Model: { ImageLibraryFile: { Path: string } | null } }) => Model.ImageLibraryFile?.Path,
  },
  {
    path: /^\/Giving$/,
    sources: [publicFrame, 'giving/online/page/giving.routes'],
    data: () => ['Giving/GetInitGivingPage?scrambledServiceId=null'],
  },
  {
    path: /^\/(?<church>[^/]+)\/home$/,
    sources: [signedInFrame, 'member/my-profile.module', 'member/home/home.routes'],
    needsSignIn: true,
  },
  {
    path: /^\/(?<church>[^/]+)\/Core\/Dashboard$/,
    sources: [signedInFrame, 'shell/core-pages/core-pages.module', 'shell/dashboard/dashboard.module'],
    needsSignIn: true,
    forStaff: true,
  },
  { path: /^\/(?<church>\d+|[\da-fA-F]{16})\//, sources: [signedInFrame], needsSignIn: true },
];
