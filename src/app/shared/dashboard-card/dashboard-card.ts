/** One figure of a dashboard, as the server writes it. */
export interface DashboardCard {
  CardTitle: string;
  CardText: string;
  /** A text may end in "%" itself. */
  CardValue: number | string;
  /** The trend: "positive", "negative" or empty. With a trend the figure is a percentage. */
  Class: string;
  /** Makes money of the figures that are links. */
  Currency: string;
  /** A screen's path without the church service id, or empty. */
  PageUrl: string;
  /** 0 black, 1 red, 2 yellow, 3 green. */
  PercentageValue: number;
  /** Null for a card without a strip at its end. */
  SecondValue: number | string | null;
  SecondText: string;
  SecondPageUrl: string;
}
