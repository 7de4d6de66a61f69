import { strToU8, zipSync } from 'fflate'
import type { Feature } from '../feature'
import { cycle } from '../kit'
import { escapeText } from '../pictures/kit'
import { associations, people, races } from '../world'

const rounds = ['第一站', '第二站', '决赛']

/** When and where the associations' races of the autumn begin, below a row of headings. */
export const schedule = [
  ['单位', ...rounds.flatMap((round) => [round, '司放地', '空距']), '裁判长', '联系电话'],
  ...associations.map(({ name, phone }, index) => [
    name,
    ...rounds.flatMap((_, round) => [
      `${9 + round}月${8 + index}日`,
      cycle(races, index + round * 5).releasePlace,
      `${200 * (round + 1)}公里`,
    ]),
    cycle(people, index).name,
    phone,
  ]),
]

const HEAD = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>'
const FORMATS = 'http://schemas.openxmlformats.org'
const PARTS = `${FORMATS}/officeDocument/2006/relationships`
const TYPES = 'application/vnd.openxmlformats-officedocument.spreadsheetml'

const linkTo = (kind: string, target: string) =>
  `<Relationships xmlns="${FORMATS}/package/2006/relationships"><Relationship Id="one" Type="${PARTS}/${kind}" Target="${target}"/></Relationships>`

/** A workbook of one sheet of texts. */
function workbook(rows: string[][]) {
  const cell = (text: string) => `<c t="inlineStr"><is><t>${escapeText(text)}</t></is></c>`
  const lines = rows.map((cells) => `<row>${cells.map(cell).join('')}</row>`)
  const files = {
    '[Content_Types].xml': `<Types xmlns="${FORMATS}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/book.xml" ContentType="${TYPES}.sheet.main+xml"/><Override PartName="/sheet.xml" ContentType="${TYPES}.worksheet+xml"/></Types>`,
    '_rels/.rels': linkTo('officeDocument', 'book.xml'),
    '_rels/book.xml.rels': linkTo('worksheet', 'sheet.xml'),
    'book.xml': `<workbook xmlns="${FORMATS}/spreadsheetml/2006/main" xmlns:r="${PARTS}"><sheets><sheet name="日程" sheetId="1" r:id="one"/></sheets></workbook>`,
    'sheet.xml': `<worksheet xmlns="${FORMATS}/spreadsheetml/2006/main"><sheetData>${lines.join('')}</sheetData></worksheet>`,
  }
  return zipSync(
    Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(HEAD + text)])),
  )
}

export const SCHEDULE_FILE = 'files/schedule-2026.xlsx'

export default {
  raw: { [`wap/${SCHEDULE_FILE}`]: () => ({ type: `${TYPES}.sheet`, body: workbook(schedule) }) },
} satisfies Feature
