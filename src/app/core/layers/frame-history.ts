import { BrowserPlatformLocation, type PlatformLocation } from '@angular/common';

/**
 * WebKit keeps no history for a frame that says `loading="lazy"`, as those do that staff paste into their sites: it stores no state,
 * and a step back leads the site around the frame away. Such a frame makes its steps by itself.
 */
class FrameHistory extends BrowserPlatformLocation {
  private readonly entries: { state: unknown; url: string }[] = [];
  private at = 0;

  override getState(): unknown {
    return this.entries[this.at]?.state;
  }

  override pushState(state: unknown, title: string, url: string): void {
    super.pushState(state, title, url);
    this.entries.splice(++this.at, Infinity, { state, url: this.href });
  }

  override replaceState(state: unknown, title: string, url: string): void {
    super.replaceState(state, title, url);
    this.entries[this.at] = { state, url: this.href };
  }

  override historyGo(steps = 0): void {
    setTimeout(() => {
      const entry = this.entries[this.at + steps];
      if (!steps || !entry) return;
      this.at += steps;
      super.replaceState(null, '', entry.url);
      dispatchEvent(new PopStateEvent('popstate', { state: entry.state }));
    });
  }
}

export function browserHistory(): PlatformLocation {
  if (self !== top) history.replaceState(history.state ?? {}, '');
  return self === top || history.state ? new BrowserPlatformLocation() : new FrameHistory();
}
