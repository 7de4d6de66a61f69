import type { Feature } from '../feature'
import { htmlPage } from '../html'
import { articles, type Article } from './web_news'

const paragraph = (text: string) => (text.startsWith('<') ? text : `<p>${text}</p>`)
const picture = (number: number) => `<img src="/static/news/${number}.svg" alt="">`
const dateOf = (time: number) =>
  new Date(time * 1000).toLocaleDateString('zh-CN', { timeZone: 'Asia/Shanghai' })

export function articlePage({ title, source, time, browse, picture: image, text, site, key }: Article) {
  const [lead = '', ...rest] = text.map(paragraph)
  const others = articles.filter((other) => other.site === site && other.key !== key).slice(0, 4)
  const related = others.map((other) =>
    `<a href="${other.key}.html">${picture(other.picture)}${other.title}</a>`.replace(
      '="',
      `="${site.split('/').at(-1)}`,
    ),
  )
  return htmlPage(
    title,
    `<h1>${title}</h1>
    <div class="facts"><span>${source}</span><span>${dateOf(time)}</span><span>${browse}阅读</span></div>
    ${lead}<figure>${picture(image)}<figcaption>图片：Vexa协会</figcaption></figure>${rest.join('')}
    ${related.length ? `<nav><h2>相关阅读</h2>${related.join('')}</nav>` : ''}`,
  )
}

export default {
  web: {
    '{site:(?:award/|gold/)?news|exposition/\\w+}-detail-{key}.html': ({ keys, origins }) => {
      const article = articles.find(({ site, key }) => site === `${keys.site}-detail-` && key === keys.key)
      return article && articlePage(article).replaceAll('%weather%', `${origins.outside}/weather.html`)
    },
  },
} satisfies Feature
