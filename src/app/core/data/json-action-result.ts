/** Set by the server: `Custom` asks the calling screen to treat the answer itself. */
export enum JsonActionResultMode {
  Default = 1,
  Custom = 2,
}

/** The record that every answer of the service carries. */
export interface JsonActionResult<Data = unknown> {
  /** With "modelStateError", `ResultData` holds the field errors that the calling screen shows beside its form. */
  Type: 'success' | 'error' | 'attention' | 'modelStateError';
  /** For the user; shown as a toast when not empty. */
  Message: string;
  DebugMessage: string | null;
  ResultData: Data;
  /** A route of the program to open next. */
  RedirectAction: string | null;
  /** That route opens as a dialog. */
  OpenInModal: boolean;
  JsonActionResultMode: JsonActionResultMode;
  /** The task's id, when the background worker has taken the request. */
  WebWorkerTaskId?: string;
}

/** The one answer to "was it saved?". "attention" is a refusal like "error". */
export function isAccepted(answer: Partial<Pick<JsonActionResult, 'Type'>> | null | undefined): boolean {
  return answer?.Type === 'success';
}

/** What the service found wrong with the fields of a form; empty for every other answer. */
export function fieldErrorsOf({ Type, ResultData }: JsonActionResult<unknown>): string[] {
  return Type === 'modelStateError' && Array.isArray(ResultData) ? ResultData.map(String) : [];
}
