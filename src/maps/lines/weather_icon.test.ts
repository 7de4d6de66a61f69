/*
 * Checks which icon wins when a text holds several weather words: 小雨转雪 shows snow, 阴转多云 shows 多云.
 */
import { expect, test } from 'vitest'
import { GetWeatherIcon } from './weather_icon'

test.each([
  ['小雨转雪', 'xue'],
  ['小雨', 'xiao_yu'],
  ['雷阵雨', 'da_yu'],
  ['阴转多云', 'qing_zhuan_duo_yun'],
  ['', 'qing'],
])('the icon for %s is %s', (weather, icon) => {
  expect(GetWeatherIcon(weather, 'white')).toMatch(new RegExp(`white/${icon}\\.png$`))
})
