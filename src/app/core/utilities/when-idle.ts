/** For what nobody waits for: it comes after what is being drawn. Not every browser tells when it has nothing to do. */
export const whenIdle = (action: () => void): unknown => (window.requestIdleCallback ?? setTimeout)(action);
