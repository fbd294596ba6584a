/** The content as a `data:` URL. */
export function dataUrlOf(content: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(content);
  });
}

/** The photo that the phone's camera has left at a local address. */
export async function photoAt(address: string): Promise<File> {
  // The web view doesn't find a folder behind a doubled slash.
  const content = await (await fetch(address.replace('//_', '/_'))).blob();
  const name = address.slice(address.lastIndexOf('/') + 1);
  return new File([content], name, { type: `image/${name.slice(name.lastIndexOf('.') + 1)}` });
}
