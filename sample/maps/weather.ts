/*
 * Makes up a four-day forecast from the place and the day alone, so asking again on the same day
 * gives the same weather. `weatherOn` derives sky, temperature and wind from one moving wave,
 * which keeps them in step.
 */
import type { ForecastDay, MapPoint } from '../../src/runtime/types'
import { DAY, dayNumber, times } from '../kit'

/** By the cloud from which on each is forecast. */
const SKIES = [
  [1.25, '大雨', '大雪'],
  [1.05, '中雨', '中雪'],
  [0.75, '小雨', '小雪'],
  [0.45, '阴', '阴'],
  [0.05, '多云', '多云'],
  [-0.25, '晴转多云', '晴转多云'],
  [-Infinity, '晴', '晴'],
] as const
const WINDS = ['南', '西南', '西', '西北', '北', '东北', '东', '东南']

/** Fronts cross the country from the north-west, one every four days. */
function weatherOn(day: number, { lng, lat }: MapPoint): ForecastDay {
  const front = lng * 0.22 - lat * 0.3 - day * 1.6
  const cloud = Math.sin(front) + 0.45 * Math.sin(lng * 0.9 + lat * 1.3 + day * 0.6)
  // Runs from -1 in mid-January to 1 in mid-July. It also weakens the effect of latitude, from
  // 1.12 degrees of warmth per degree in winter to 0.12 in summer.
  const summer = -Math.cos(((day - 15) / 365.25) * 2 * Math.PI)
  const highland = lng < 103 && lat > 27 && lat < 38 ? 10 : 0
  const dayTemp = Math.round(28 - (lat - 22) * (0.62 - 0.5 * summer) + 5 * summer - highland - 3 * cloud)
  // Relies on `SKIES` falling from the highest bound; its last row takes whatever is left.
  const [, rain, snow] = SKIES.find(([least]) => cloud >= least)!
  return {
    date: new Date(day * DAY * 1000).toISOString().slice(0, 10),
    dayWeather: dayTemp > 2 ? rain : snow,
    dayTemp,
    nightTemp: dayTemp - Math.round(9 - 3 * cloud),
    dayWindDir: WINDS.at(Math.floor((front / Math.PI) * 4) % 8)!,
    dayWindPower: `${2 + Math.round(2.4 * Math.cos(front) ** 2)}`,
  }
}

export function forecastAt(point: MapPoint, now: number): ForecastDay[] {
  const today = dayNumber(now)
  return times(4, (index) => weatherOn(today + index, point))
}
