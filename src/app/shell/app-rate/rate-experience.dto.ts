/** A user's answer to the question how the product is. */
export interface RateExperienceDto {
  /** 0 to 5 stars. */
  Rate: number;
  Comment: string;
  /** The user went on to write about it in public. */
  IsClickedOnReview: boolean;
  /** The question was closed without an answer. */
  IsReviewClosed: boolean;
}
