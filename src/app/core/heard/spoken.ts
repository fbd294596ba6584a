import { whenSettled } from './when-settled';

/** Long enough for every screen reader to take up the words. */
const KEPT = 5000;
/** A region that tells by itself has been there before its words. */
const MESSAGES = '[role=status]:not([aria-live], [aria-live] *)';

const told = new WeakSet<Element>();
let region: ShadowRoot | undefined;

/** Says what happened to whoever hears the page instead of seeing it. Each time it is a new line, so that equal words are heard again. */
export function speak(text: string): void {
  const line = document.createElement('p');
  line.textContent = text;
  region?.append(line);
  setTimeout(() => line.remove(), KEPT);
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
  whenSettled(tellMessages);
}

function tellMessages(): void {
  for (const message of document.querySelectorAll<HTMLElement>(MESSAGES)) {
    if (told.has(message)) continue;
    told.add(message);
    if (message.getClientRects().length) speak(message.innerText);
  }
}
