/** SHA-256 in hexadecimal digits. */
export async function digestOf(file: Blob | Response) {
  const digest = await crypto.subtle.digest('SHA-256', await file.arrayBuffer())
  // Padding keeps two digits per byte: 10 becomes "0a", not "a".
  return [...new Uint8Array(digest)].map((byte) => byte.toString(16).padStart(2, '0')).join('')
}
