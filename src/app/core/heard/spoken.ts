import { afterEveryRender } from '@angular/core';

/** A screen reader tells a change of the region only when both states stood there for a moment. */
const PAUSE = 100;
/** A region that tells by itself has been there before its words. */
const MESSAGES = '[role=status]:not([aria-live], [aria-live] *)';

const words: string[] = [];
const told = new WeakSet<Element>();
let region: ShadowRoot | undefined;

/** Says what happened to whoever hears the page instead of seeing it. */
export function speak(text: string): void {
  say(text, 'unshift');
}

/** What happened comes before what stands there since: "Checked In", then "No data found". */
function say(text: string, add: 'push' | 'unshift'): void {
  if (!text.trim() || !region) return;
  if (!words.length) {
    region.textContent = '';
    setTimeout(() => (region!.textContent = words.splice(0).join('. ')), PAUSE);
  }
  if (!words.includes(text)) words[add](text);
}

/**
 * The one region through which the program speaks; it is there from the start. Whatever a screen adds with the role "status"
 * is spoken, too: screen readers follow such an element only when it stood there empty before.
 */
export function startSpeaking(): void {
  const host = document.createElement('div');
  host.className = 'visually-hidden';
  // Dialogs hide everything else around them.
  host.ariaLive = 'polite';
  // Closed, so that whoever searches the page finds no word twice.
  region = host.attachShadow({ mode: 'closed' });
  document.body.append(host);
  afterEveryRender({
    read: () => {
      for (const message of document.querySelectorAll<HTMLElement>(MESSAGES)) {
        if (told.has(message)) continue;
        told.add(message);
        if (message.getClientRects().length) say(message.innerText, 'push');
      }
    },
  });
}
