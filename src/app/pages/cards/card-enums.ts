export enum CardType {
  SocialLink = 1,
  LiveStreaming = 2,
  Donate = 3,
  Event = 4,
  Form = 5,
  Link = 6,
  /** An article. */
  Blog = 7,
  Video = 8,
  Page = 9,
  Description = 10,
  Audio = 11,
  UpcomingEvents = 12,
  /** Has neither a view nor an editor. */
  Welcome = 13,
}

export enum CardVisibility {
  None = 1,
  Guest = 2,
  Member = 3,
  Both = 4,
}

/** Who looks at a page. */
export enum CardAudience {
  Guest = 1,
  Member = 2,
}

/** Left is the side where a line begins: the right one in Arabic. */
export enum TextAlignment {
  Left = 1,
  Center = 2,
  Right = 3,
}

export enum VideoType {
  link = 1,
  youTube = 2,
  vimeo = 3,
}
