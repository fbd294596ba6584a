/** What the support chat's own script puts on the page. */
export interface LiveChat {
  window: { show(): void; setPosition(position: 'bl' | 'br'): void };
  theme: { setColor(color: string): void; reload(): void };
  setName(name: string): void;
  setEmail(email: string): void;
}

export interface ChatWindow {
  $zopim?: { livechat: LiveChat };
}
