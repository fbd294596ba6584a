/** Names a person on an attendance list: by their record or, without one, by their form submission. */
export function attendeeKey({ MemberId, SubmissionId }: { MemberId?: number | null; SubmissionId?: number | null }): string {
  return (MemberId ?? 0) > 0 ? `m${MemberId}` : `s${SubmissionId ?? 0}`;
}
