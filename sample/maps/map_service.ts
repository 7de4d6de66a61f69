import type { Located } from '../../src/runtime/types'
import type { Feature } from '../feature'
import { json } from '../files'

const places = `
北京市 北京市 朝阳区 010 110105 116.44 39.92
天津市 天津市 和平区 022 120101 117.21 39.12
河北省 石家庄市 长安区 0311 130102 114.54 38.04
山西省 太原市 迎泽区 0351 140106 112.56 37.86
内蒙古自治区 呼和浩特市 新城区 0471 150102 111.67 40.86
辽宁省 沈阳市 和平区 024 210102 123.42 41.79
吉林省 长春市 朝阳区 0431 220104 125.29 43.83
黑龙江省 哈尔滨市 南岗区 0451 230103 126.67 45.76
上海市 上海市 浦东新区 021 310115 121.54 31.22
江苏省 南京市 玄武区 025 320102 118.80 32.05
浙江省 杭州市 西湖区 0571 330106 120.13 30.26
安徽省 合肥市 蜀山区 0551 340104 117.26 31.85
福建省 福州市 鼓楼区 0591 350102 119.30 26.08
江西省 南昌市 东湖区 0791 360102 115.90 28.69
山东省 济南市 历下区 0531 370102 117.08 36.67
河南省 郑州市 金水区 0371 410105 113.66 34.80
湖北省 武汉市 武昌区 027 420106 114.32 30.55
湖南省 长沙市 岳麓区 0731 430104 112.93 28.24
广东省 广州市 天河区 020 440106 113.36 23.12
广西壮族自治区 南宁市 青秀区 0771 450103 108.49 22.79
海南省 海口市 龙华区 0898 460106 110.33 20.03
重庆市 重庆市 渝中区 023 500103 106.57 29.55
四川省 成都市 武侯区 028 510107 104.04 30.64
贵州省 贵阳市 云岩区 0851 520103 106.72 26.60
云南省 昆明市 五华区 0871 530102 102.71 25.04
西藏自治区 拉萨市 城关区 0891 540102 91.14 29.65
陕西省 西安市 雁塔区 029 610113 108.95 34.22
甘肃省 兰州市 城关区 0931 620102 103.83 36.06
青海省 西宁市 城西区 0971 630104 101.77 36.63
宁夏回族自治区 银川市 兴庆区 0951 640104 106.29 38.47
新疆维吾尔自治区 乌鲁木齐市 天山区 0991 650102 87.63 43.79
`

/** Plays the map service: it knows one street in every province. */
function locate(gps = ''): Located {
  const [lng = 0, lat = 0] = gps.split(',').map(Number)
  const distance = (place: string[]) => Math.hypot(Number(place[5]) - lng, Number(place[6]) - lat)
  const [province, city, district, citycode, adcode] = places
    .trim()
    .split('\n')
    .map((line) => line.split(' '))
    .reduce((nearest, place) => (distance(place) < distance(nearest) ? place : nearest)) as [
    string,
    string,
    string,
    string,
    string,
  ]
  return {
    isConverted: true,
    position: { lng, lat },
    addressComponent: { province, city, district, citycode, adcode, street: '人民路', streetNumber: '88号' },
  }
}

export default {
  raw: { map: ({ form }) => json(locate(form.gps)) },
  settings: ({ app }) => ({ MAP_SERVICE_URL: `${app}/map` }),
} satisfies Feature
