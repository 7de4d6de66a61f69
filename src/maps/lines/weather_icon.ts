/*
 * Picks the picture for a weather text by the first word found in it.
 */
import { VexaFileLocalURL } from '@/core/pictures'

/**
 * Order matters: 小雨 must precede 雨, which it contains, or light rain would get da_yu.png.
 */
const weatherIcons = [
  ['雪', 'xue.png'],
  ['小雨', 'xiao_yu.png'],
  ['雨', 'da_yu.png'],
  ['多云', 'qing_zhuan_duo_yun.png'],
  ['阴', 'duo_yun.png'],
  ['', 'qing.png'],
] as const

export function GetWeatherIcon(weather: string, folder: 'blue' | 'white' = 'blue'): string {
  const [, icon] = weatherIcons.find(([word]) => weather.includes(word))!
  return VexaFileLocalURL(`${folder}/${icon}`, 'images')
}
