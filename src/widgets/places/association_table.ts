/** The member associations in the order of their codes, as picker rows. */
export const wox_AssociationNameDatas = [
  { value: '010000', text: '北京市信鸽协会' },
  { value: '020000', text: '天津市信鸽协会' },
  { value: '030000', text: '河北省信鸽协会' },
  { value: '040000', text: '山西省信鸽协会' },
  { value: '050000', text: '内蒙古自治区信鸽协会' },
  { value: '060000', text: '辽宁省信鸽协会' },
  { value: '070000', text: '吉林省信鸽协会' },
  { value: '080000', text: '黑龙江信鸽协会' },
  { value: '090000', text: '上海市信鸽协会' },
  { value: '100000', text: '江苏省信鸽协会' },
  { value: '110000', text: '浙江省信鸽协会' },
  { value: '120000', text: '安徽省信鸽协会' },
  { value: '130000', text: '福建省信鸽协会' },
  { value: '140000', text: '江西省信鸽协会' },
  { value: '150000', text: '山东省信鸽协会' },
  { value: '160000', text: '河南省信鸽协会' },
  { value: '170000', text: '湖北省信鸽协会' },
  { value: '180000', text: '湖南省信鸽协会' },
  { value: '190000', text: '广东省信鸽协会' },
  { value: '200000', text: '广西省信鸽协会' },
  { value: '210000', text: '海南省信鸽协会' },
  { value: '220000', text: '四川省信鸽协会' },
  { value: '230000', text: '贵州省信鸽协会' },
  { value: '240000', text: '云南省信鸽协会' },
  { value: '250000', text: '西藏自治区信鸽协会' },
  { value: '260000', text: '陕西省信鸽协会' },
  { value: '270000', text: '甘肃省信鸽协会' },
  { value: '280000', text: '青海省信鸽协会' },
  { value: '290000', text: '宁夏信鸽协会' },
  { value: '300000', text: '新疆维吾尔自治区信鸽协会' },
  { value: '310000', text: '重庆市信鸽协会' },
  { value: '320000', text: '中国火车头信鸽协会' },
  { value: '330000', text: '中国石油信鸽协会' },
]

/** The association's name; the code may come as a number. Empty when no association has it. */
export function onGetAssocName(code: string | number) {
  // Both sides are compared as numbers, because a code that comes as a number has no leading zero:
  // '010000' and 10000 both become 10000 and give 北京市信鸽协会. An empty code becomes 0, which no row
  // has, and a text that is no number becomes NaN, which equals nothing, so both end in the empty
  // string, as does 340000, which lies past the last row. The first match wins, so the codes must
  // differ as numbers, not just as texts.
  return wox_AssociationNameDatas.find((row) => Number(row.value) === Number(code))?.text ?? ''
}
