/*
 * Renders an article as a web page with its picture and up to four related articles. The route
 * finds the article by site and key together and fills in the weather address, which depends on
 * where the outside pages are served.
 */
import type { Feature } from '../feature'
import { htmlPage } from '../html'
import { articles, markupOf, type Article } from './web_news'

const image = (path?: string) => (path ? `<img src="/static${path}" alt="">` : '')
const dateOf = (time: number) => new Date(time * 1000).toLocaleDateString('zh-CN')

export function articlePage({ title, source, time, browse, picture, text, site, key }: Article) {
  const [lead = '', ...rest] = text.map(markupOf)
  // The picture is left out if the text already contains it, so it doesn't appear twice.
  const figure =
    picture && !text.join('').includes(picture)
      ? `<figure>${image(picture)}<figcaption>图片：Vexa协会</figcaption></figure>`
      : ''
  const others = articles.filter((other) => other.site === site && other.key !== key).slice(0, 4)
  // The replacement puts the last part of the site before the key: award/news-detail- gives a link
  // beginning with news-detail-, relative to the current folder.
  const related = others.map((other) =>
    `<a href="${other.key}.html">${image(other.picture)}${other.title}</a>`.replace(
      '="',
      `="${site.split('/').at(-1)}`,
    ),
  )
  return htmlPage(
    title,
    `<h1>${title}</h1>
    <div class="facts"><span>${source}</span><span>${dateOf(time)}</span><span>${browse}阅读</span></div>
    ${lead}${figure}${rest.join('')}
    ${related.length ? `<nav><h2>相关阅读</h2>${related.join('')}</nav>` : ''}`,
  )
}

export default {
  web: {
    '{site:(?:award/|gold/)?news|exposition/\\w+}-detail-{key}.html': ({ keys, origins }) => {
      const article = articles.find(({ site, key }) => site === `${keys.site}-detail-` && key === keys.key)
      // An unknown article yields undefined instead of a page.
      return article && articlePage(article).replaceAll('%weather%', `${origins.outside}/weather.html`)
    },
  },
} satisfies Feature
