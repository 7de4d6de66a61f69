// Brings src/widgets/places/region_data.ts up to date: npm update @vant/area-data && npx tsx scripts/update_regions.ts
// States and cities keep the ids they have, which server records refer to; new cities get the next free ones.
import { writeFileSync } from 'node:fs'
import { areaList } from '@vant/area-data'
import { woxGetAddressData, type RegionMap } from '../src/widgets/places/region_tables'

// Their county level lists towns and streets.
const citiesWithoutDistricts = ['441900', '442000', '460400', '620200']
// Still listed, but merged into their neighbours or never districts of their own.
const formerDistricts = ['320112', '320611', '321150', '350402', '370634']

function isDistrict(code: string, name: string) {
  const isDevelopmentZone = code < '700000' && /(7[1-9]|9\d)$/.test(code)
  return !isDevelopmentZone && !formerDistricts.includes(code) && name !== '其它区'
}

function childrenOf(code: string, names: RegionMap, digits: number) {
  return Object.entries(names).filter(([child]) => child.startsWith(code.slice(0, digits)))
}

function idOf(name: string, names: RegionMap) {
  return Object.keys(names).find((id) => names[id] === name)
}

const { state, city, region } = woxGetAddressData()
let lastCityId = Math.max(...Object.keys(region).map(Number))

for (const [provinceCode, provinceName] of Object.entries(areaList.province_list)) {
  const stateId = idOf(provinceName, state[1])
  if (!stateId) throw new Error(`No state is named ${provinceName}`)

  const place = (name: string, districts: [string, string][]) => {
    const cityId = idOf(name, city[stateId]) ?? String(++lastCityId)
    city[stateId][cityId] = name
    region[cityId] = Object.fromEntries(districts)
  }
  for (const [cityCode, cityName] of childrenOf(provinceCode, areaList.city_list, 2)) {
    const districts = childrenOf(cityCode, areaList.county_list, 4).filter((entry) => isDistrict(...entry))
    // Municipalities and counties run by the province itself have no city between province and district.
    if (cityName === provinceName || /直辖|^县$/.test(cityName))
      districts.forEach(([, name]) => place(name, []))
    else place(cityName, citiesWithoutDistricts.includes(cityCode) ? [] : districts)
  }
}

/** Leaves out each id that is one above the entry before. */
function compactor() {
  let last = 0
  return ([id, name]: [string, string]) => {
    const follows = Number(id) === last + 1
    last = Number(id)
    return follows ? name : id + name
  }
}

const cityEntry = compactor()
const regionEntry = compactor()
const lines = Object.entries(state[1]).flatMap(([stateId, stateName]) => [
  `#${stateId}${stateName}`,
  ...Object.entries(city[stateId]).map(([cityId, cityName]) =>
    [cityEntry([cityId, cityName]), ...Object.entries(region[cityId]).map(regionEntry)].join(' '),
  ),
])
writeFileSync(
  new URL('../src/widgets/places/region_data.ts', import.meta.url),
  `// Written by scripts/update_regions.ts. "#" starts a state; a line holds a city and its districts.
// An entry without an id has the one after the entry before it.
export const regionData = \`
${lines.join('\n')}
\`
`,
)
