/** The content as Base64 text. */
export async function base64Of(content: Blob): Promise<string> {
  const reader = new FileReader();
  const read = new Promise((resolve, reject) => Object.assign(reader, { onload: resolve, onerror: reject }));
  reader.readAsDataURL(content);
  await read;
  return (reader.result as string).split(',')[1];
}
