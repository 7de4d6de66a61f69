/** A picture of the image server as a data address. */
export async function fetchPicture(address: string) {
  // The copy that the page's own picture has left in the cache may lack the header that allows this origin.
  const response = await fetch(address, { cache: 'reload', referrerPolicy: 'no-referrer' })
  if (!response.ok) throw new Error(`${address} is answered with ${response.status}`)
  const picture = await response.blob()
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error))
    reader.readAsDataURL(picture)
  })
}
