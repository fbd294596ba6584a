import type { JsonActionResult } from './json-action-result';

/** Lets a request that may run long go to the background worker. */
export interface BackgroundTaskOptions {
  /** Asked at the moment the request is sent. */
  condition: () => boolean;
  /** The translation key of the text that describes the running task. */
  message: string;
  /** Hears how it ended in the worker. Null when no answer came: the caller then tells the person itself. */
  ended?: (answer: JsonActionResult | null) => void;
}
