/** A text for use inside a pattern, where each of its characters stands for itself. */
export const escapedForPattern = (text: string): string => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
