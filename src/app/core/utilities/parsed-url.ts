/** Null for what is no address. Safari 16, the last for some iPhones, has no `URL.canParse`. */
export function parsedUrl(address: string, base?: string): URL | null {
  try {
    return new URL(address, base);
  } catch {
    return null;
  }
}
