/** Lets a request that may run long go to the background worker. */
export interface BackgroundTaskOptions {
  /** Asked at the moment the request is sent. */
  condition: () => boolean;
  /** The translation key of the text that describes the running task. */
  message: string;
}
