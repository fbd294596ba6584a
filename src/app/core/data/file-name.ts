/** `filename*=UTF-8''…`, which carries letters of any script, goes before `filename="…"` or `filename=…`. */
const EXTENDED = /filename\*\s*=\s*[\w-]+'[^']*'([^;]+)/i;
const PLAIN = /filename\s*=\s*(?:"([^"]*)"|([^;]*))/i;

/** The file name that a `Content-Disposition` header gives, or the empty text. An escaped slash stays escaped: a name is never a path. */
export function fileNameOf(contentDisposition: string | null): string {
  const extended = EXTENDED.exec(contentDisposition ?? '');
  if (extended) return decoded(extended[1].trim(), decodeURIComponent).replace(/[/\\]/g, encodeURIComponent);
  const plain = PLAIN.exec(contentDisposition ?? '');
  return decoded((plain?.[1] ?? plain?.[2] ?? '').trim().replaceAll('+', ' '), decodeURI);
}

/** A lone "%" is part of the name. */
function decoded(name: string, decode: (text: string) => string): string {
  try {
    return decode(name);
  } catch {
    return name;
  }
}
