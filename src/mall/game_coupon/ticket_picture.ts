/** PNG data. */
export async function capture(layout: HTMLElement) {
  // Images are decoded before the layout is drawn; one that fails rejects the whole capture.
  await Promise.all([...layout.querySelectorAll('img')].map((picture) => picture.decode()))
  const { domToPng } = await import('modern-screenshot')
  return domToPng(layout, { scale: 2 * devicePixelRatio, font: false })
}
