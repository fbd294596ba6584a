/** Stands in for the phone's plug-in in a browser, whose gestures a page can't change. */
export class BackForwardSwipeWeb {
  enable(): Promise<void> {
    return Promise.reject(new Error('Method not implemented in web.'));
  }

  disable(): Promise<void> {
    return this.enable();
  }
}
