/** A picture as a data address. Fails where the capture would leave a gap without a word. */
export async function fetchPicture(address: string) {
  // The copy that the page's own picture has left in the cache may lack the header that allows this origin.
  const response = await fetch(address, { cache: 'reload' })
  if (!response.ok) throw new Error(`${address} is answered with ${response.status}`)
  const picture = await response.blob()
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error))
    reader.readAsDataURL(picture)
  })
}

/** PNG data. */
export async function capture(layout: HTMLElement) {
  await Promise.all([...layout.querySelectorAll('img')].map((picture) => picture.decode()))
  const { domToPng } = await import('modern-screenshot')
  return domToPng(layout, { scale: 2 * devicePixelRatio, font: false })
}
