/** Base64 of the text's UTF-8 bytes. */
export function stringToBase64(text: string): string {
  const bytes = new TextEncoder().encode(text);
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
}

/** Throws when the input is no Base64. */
export const base64ToBytes = (base64: string) =>
  Uint8Array.from(atob(base64), (char) => char.charCodeAt(0));

/** The text whose UTF-8 bytes these are. Throws when the input is no Base64 or they are no UTF-8. */
export function base64ToString(base64: string): string {
  return new TextDecoder('utf-8', { fatal: true }).decode(base64ToBytes(base64));
}
