/**
 * Turns a compact text of provinces and cities into the rows of a city picker, grouped under the
 * first letter of each city's reading. The table is built once, when the module loads, and
 * everyone who imports it shares the same object. Most ids aren't written in the text: the state
 * id is the position of the line and the city id is counted along it. Adding, removing or moving a
 * line or a city therefore changes the ids of what follows, which must keep agreeing with the
 * region tables.
 */
export interface CityRow {
  name: string
  countryId: string
  /**
   * The line's position counted from 1: the line of 110000 gives "1", that of 500000 gives "22".
   */
  stateId: string
  /**
   * Left out altogether for 北京, 天津, 上海 and 重庆, so a test with `in` tells them apart.
   */
  cityId?: string
  /** The province's code, not the city's. */
  adcode: string
  /**
   * The first letter of each syllable: shi-jia-zhuang gives sjz.
   */
  py_head: string
  /**
   * The syllables run together in lower case, as in shijiazhuang; its first letter is that of the
   * group.
   */
  py_all: string
}

// One line per province, in state id order. A city without a number follows its predecessor's id;
// before the line's first number it has none. Readings are the ones people type: 重 zhong, 藏族 cangzu.
const provinces = `
110000: 北京 bei-jing
120000: 天津 tian-jin
130000: 33 石家庄 shi-jia-zhuang, 唐山 tang-shan, 秦皇岛 qin-huang-dao, 邯郸 han-dan, 邢台 xing-tai, 保定 bao-ding, 张家口 zhang-jia-kou, 承德 cheng-de, 沧州 cang-zhou, 廊坊 lang-fang, 衡水 heng-shui
140000: 44 太原 tai-yuan, 大同 da-tong, 阳泉 yang-quan, 长治 chang-zhi, 晋城 jin-cheng, 朔州 shuo-zhou, 晋中 jin-zhong, 运城 yun-cheng, 忻州 xin-zhou, 临汾 lin-fen, 吕梁 lv-liang
150000: 55 呼和浩特 hu-he-hao-te, 包头 bao-tou, 乌海 wu-hai, 赤峰 chi-feng, 通辽 tong-liao, 鄂尔多斯 e-er-duo-si, 呼伦贝尔 hu-lun-bei-er, 巴彦淖尔 ba-yan-nao-er, 乌兰察布 wu-lan-cha-bu, 兴安 xing-an, 锡林郭勒 xi-lin-guo-le, 阿拉善 a-la-shan
210000: 67 沈阳 shen-yang, 大连 da-lian, 鞍山 an-shan, 抚顺 fu-shun, 本溪 ben-xi, 丹东 dan-dong, 锦州 jin-zhou, 营口 ying-kou, 阜新 fu-xin, 辽阳 liao-yang, 盘锦 pan-jin, 铁岭 tie-ling, 朝阳 chao-yang, 葫芦岛 hu-lu-dao
220000: 81 长春 chang-chun, 吉林 ji-lin, 四平 si-ping, 辽源 liao-yuan, 通化 tong-hua, 白山 bai-shan, 松原 song-yuan, 白城 bai-cheng, 延边朝鲜族自治州 yan-bian-chao-xian-zu-zi-zhi-zhou
230000: 90 哈尔滨 ha-er-bin, 齐齐哈尔 qi-qi-ha-er, 鸡西 ji-xi, 鹤岗 he-gang, 双鸭山 shuang-ya-shan, 大庆 da-qing, 伊春 yi-chun, 佳木斯 jia-mu-si, 七台河 qi-tai-he, 牡丹江 mu-dan-jiang, 黑河 hei-he, 绥化 sui-hua
310000: 上海 shang-hai
320000: 119 南京 nan-jing, 无锡 wu-xi, 徐州 xu-zhou, 常州 chang-zhou, 苏州 su-zhou, 南通 nan-tong, 连云港 lian-yun-gang, 淮安 huai-an, 盐城 yan-cheng, 扬州 yang-zhou, 镇江 zhen-jiang, 泰州 tai-zhou, 宿迁 su-qian
330000: 132 杭州 hang-zhou, 宁波 ning-bo, 温州 wen-zhou, 嘉兴 jia-xing, 湖州 hu-zhou, 绍兴 shao-xing, 金华 jin-hua, 衢州 qu-zhou, 舟山 zhou-shan, 台州 tai-zhou, 丽水 li-shui
340000: 143 合肥 he-fei, 芜湖 wu-hu, 蚌埠 bang-bu, 淮南 huai-nan, 马鞍山 ma-an-shan, 淮北 huai-bei, 铜陵 tong-ling, 安庆 an-qing, 黄山 huang-shan, 滁州 chu-zhou, 阜阳 fu-yang, 宿州 su-zhou, 六安 liu-an, 亳州 bo-zhou, 池州 chi-zhou, 宣城 xuan-cheng
350000: 159 福州 fu-zhou, 厦门 xia-men, 莆田 pu-tian, 三明 san-ming, 泉州 quan-zhou, 漳州 zhang-zhou, 南平 nan-ping, 龙岩 long-yan, 宁德 ning-de
360000: 168 南昌 nan-chang, 景德镇 jing-de-zhen, 萍乡 ping-xiang, 九江 jiu-jiang, 新余 xin-yu, 鹰潭 ying-tan, 赣州 gan-zhou, 吉安 ji-an, 宜春 yi-chun, 抚州 fu-zhou, 上饶 shang-rao
370000: 179 济南 ji-nan, 青岛 qing-dao, 淄博 zi-bo, 枣庄 zao-zhuang, 东营 dong-ying, 烟台 yan-tai, 潍坊 wei-fang, 济宁 ji-ning, 泰安 tai-an, 威海 wei-hai, 日照 ri-zhao, 莱芜 lai-wu, 临沂 lin-yi, 德州 de-zhou, 聊城 liao-cheng, 滨州 bin-zhou, 菏泽 he-ze
410000: 196 郑州 zheng-zhou, 开封 kai-feng, 洛阳 luo-yang, 平顶山 ping-ding-shan, 安阳 an-yang, 鹤壁 he-bi, 新乡 xin-xiang, 焦作 jiao-zuo, 濮阳 pu-yang, 许昌 xu-chang, 漯河 luo-he, 三门峡 san-men-xia, 南阳 nan-yang, 商丘 shang-qiu, 信阳 xin-yang, 周口 zhou-kou, 驻马店 zhu-ma-dian, 济源 ji-yuan
420000: 214 武汉 wu-han, 黄石 huang-shi, 十堰 shi-yan, 宜昌 yi-chang, 襄阳 xiang-yang, 鄂州 e-zhou, 荆门 jing-men, 孝感 xiao-gan, 荆州 jing-zhou, 黄冈 huang-gang, 咸宁 xian-ning, 随州 sui-zhou, 恩施土家族苗族自治州 en-shi-tu-jia-zu-miao-zu-zi-zhi-zhou, 仙桃 xian-tao, 潜江 qian-jiang, 天门 tian-men
430000: 231 长沙 chang-sha, 株洲 zhu-zhou, 湘潭 xiang-tan, 衡阳 heng-yang, 邵阳 shao-yang, 岳阳 yue-yang, 常德 chang-de, 张家界 zhang-jia-jie, 益阳 yi-yang, 郴州 chen-zhou, 永州 yong-zhou, 怀化 huai-hua, 娄底 lou-di, 湘西土家族苗族自治州 xiang-xi-tu-jia-zu-miao-zu-zi-zhi-zhou
440000: 245 广州 guang-zhou, 韶关 shao-guan, 深圳 shen-zhen, 珠海 zhu-hai, 汕头 shan-tou, 佛山 fo-shan, 江门 jiang-men, 湛江 zhan-jiang, 茂名 mao-ming, 肇庆 zhao-qing, 惠州 hui-zhou, 梅州 mei-zhou, 汕尾 shan-wei, 河源 he-yuan, 阳江 yang-jiang, 清远 qing-yuan, 东莞 dong-guan, 中山 zhong-shan, 潮州 chao-zhou, 揭阳 jie-yang, 云浮 yun-fu
450000: 266 南宁 nan-ning, 柳州 liu-zhou, 桂林 gui-lin, 梧州 wu-zhou, 北海 bei-hai, 防城港 fang-cheng-gang, 钦州 qin-zhou, 贵港 gui-gang, 玉林 yu-lin, 百色 bai-se, 贺州 he-zhou, 河池 he-chi, 来宾 lai-bin, 崇左 chong-zuo
460000: 280 海口 hai-kou, 三亚 san-ya, 三沙 san-sha, 儋州 dan-zhou, 五指山 wu-zhi-shan, 琼海 qiong-hai, 文昌 wen-chang, 万宁 wan-ning, 东方 dong-fang, 293 白沙黎族自治县 bai-sha-li-zu-zi-zhi-xian, 昌江黎族自治县 chang-jiang-li-zu-zi-zhi-xian, 乐东黎族自治县 le-dong-li-zu-zi-zhi-xian, 陵水黎族自治县 ling-shui-li-zu-zi-zhi-xian, 保亭黎族苗族自治县 bao-ting-li-zu-miao-zu-zi-zhi-xian, 琼中黎族苗族自治县 qiong-zhong-li-zu-miao-zu-zi-zhi-xian
500000: 重庆 zhong-qing, 333 石柱土家族自治县 shi-zhu-tu-jia-zu-zi-zhi-xian, 秀山土家族苗族自治县 xiu-shan-tu-jia-zu-miao-zu-zi-zhi-xian, 酉阳土家族苗族自治县 you-yang-tu-jia-zu-miao-zu-zi-zhi-xian, 彭水苗族土家族自治县 peng-shui-miao-zu-tu-jia-zu-zi-zhi-xian
510000: 337 成都 cheng-du, 自贡 zi-gong, 攀枝花 pan-zhi-hua, 泸州 lu-zhou, 德阳 de-yang, 绵阳 mian-yang, 广元 guang-yuan, 遂宁 sui-ning, 内江 nei-jiang, 乐山 le-shan, 南充 nan-chong, 眉山 mei-shan, 宜宾 yi-bin, 广安 guang-an, 达州 da-zhou, 雅安 ya-an, 巴中 ba-zhong, 资阳 zi-yang, 阿坝藏族羌族自治州 a-ba-cang-zu-qiang-zu-zi-zhi-zhou, 甘孜藏族自治州 gan-zi-cang-zu-zi-zhi-zhou, 凉山彝族自治州 liang-shan-yi-zu-zi-zhi-zhou
520000: 358 贵阳 gui-yang, 六盘水 liu-pan-shui, 遵义 zun-yi, 安顺 an-shun, 毕节 bi-jie, 铜仁 tong-ren, 黔西南布依族苗族自治州 qian-xi-nan-bu-yi-zu-miao-zu-zi-zhi-zhou, 黔东南苗族侗族自治州 qian-dong-nan-miao-zu-dong-zu-zi-zhi-zhou, 黔南布依族苗族自治州 qian-nan-bu-yi-zu-miao-zu-zi-zhi-zhou
530000: 367 昆明 kun-ming, 曲靖 qu-jing, 玉溪 yu-xi, 保山 bao-shan, 昭通 zhao-tong, 丽江 li-jiang, 普洱 pu-er, 临沧 lin-cang, 楚雄彝族自治州 chu-xiong-yi-zu-zi-zhi-zhou, 红河哈尼族彝族自治州 hong-he-ha-ni-zu-yi-zu-zi-zhi-zhou, 文山壮族苗族自治州 wen-shan-zhuang-zu-miao-zu-zi-zhi-zhou, 西双版纳傣族自治州 xi-shuang-ban-na-dai-zu-zi-zhi-zhou, 大理白族自治州 da-li-bai-zu-zi-zhi-zhou, 德宏傣族景颇族自治州 de-hong-dai-zu-jing-po-zu-zi-zhi-zhou, 怒江傈僳族自治州 nu-jiang-li-su-zu-zi-zhi-zhou, 迪庆藏族自治州 di-qing-cang-zu-zi-zhi-zhou
540000: 383 拉萨 la-sa, 日喀则 ri-ka-ze, 昌都 chang-du, 山南 shan-nan, 389 林芝 lin-zhi
610000: 390 西安 xi-an, 铜川 tong-chuan, 宝鸡 bao-ji, 咸阳 xian-yang, 渭南 wei-nan, 延安 yan-an, 汉中 han-zhong, 榆林 yu-lin, 安康 an-kang, 商洛 shang-luo
620000: 400 兰州 lan-zhou, 嘉峪关 jia-yu-guan, 金昌 jin-chang, 白银 bai-yin, 天水 tian-shui, 武威 wu-wei, 张掖 zhang-ye, 平凉 ping-liang, 酒泉 jiu-quan, 庆阳 qing-yang, 定西 ding-xi, 陇南 long-nan, 临夏回族自治州 lin-xia-hui-zu-zi-zhi-zhou, 甘南藏族自治州 gan-nan-cang-zu-zi-zhi-zhou
630000: 414 西宁 xi-ning, 海东 hai-dong, 海北藏族自治州 hai-bei-cang-zu-zi-zhi-zhou, 黄南藏族自治州 huang-nan-cang-zu-zi-zhi-zhou, 海南藏族自治州 hai-nan-cang-zu-zi-zhi-zhou, 果洛藏族自治州 guo-luo-cang-zu-zi-zhi-zhou, 玉树藏族自治州 yu-shu-cang-zu-zi-zhi-zhou, 海西蒙古族藏族自治州 hai-xi-meng-gu-zu-cang-zu-zi-zhi-zhou
640000: 422 银川 yin-chuan, 石嘴山 shi-zui-shan, 吴忠 wu-zhong, 固原 gu-yuan, 中卫 zhong-wei
650000: 427 乌鲁木齐 wu-lu-mu-qi, 克拉玛依 ke-la-ma-yi, 吐鲁番 tu-lu-fan, 哈密 ha-mi, 昌吉回族自治州 chang-ji-hui-zu-zi-zhi-zhou, 博尔塔拉蒙古自治州 bo-er-ta-la-meng-gu-zi-zhi-zhou, 巴音郭楞蒙古自治州 ba-yin-guo-leng-meng-gu-zi-zhi-zhou, 435 克孜勒苏柯尔克孜自治州 ke-zi-le-su-ke-er-ke-zi-zi-zhi-zhou, 438 伊犁哈萨克自治州 yi-li-ha-sa-ke-zi-zhi-zhou, 441 石河子 shi-he-zi, 阿拉尔 a-la-er, 图木舒克 tu-mu-shu-ke, 五家渠 wu-jia-qu, 北屯 bei-tun, 铁门关 tie-men-guan, 双河 shuang-he, 可克达拉 ke-ke-da-la, 昆玉 kun-yu
`

/**
 * Relies on the exact separators of the text: a colon and a space after the code, a comma and a
 * space between cities. A malformed entry throws while the module loads.
 */
function buildCityTable(): Record<string, CityRow[]> {
  const groups: Record<string, CityRow[]> = {}
  // Creating the groups first puts the keys in alphabetical order; otherwise B would lead, because
  // 北京 is the first city read. No group exists for I, O, U or V, so a reading that began with one
  // of them would throw at the push below.
  for (const letter of 'ABCDEFGHJKLMNPQRSTWXYZ') groups[letter] = []

  provinces
    .trim()
    .split('\n')
    .forEach((line, index) => {
      // The code before the colon goes to every row of the line, so 唐山 carries 130000 just as 石家庄
      // does.
      const [adcode, cities] = line.split(': ')
      // Starts again for each line. If the count ran on, 上海 would get 102, the number after 绥化,
      // instead of having no id.
      let cityId = 0
      for (const city of cities.split(', ')) {
        // An optional number, the name, then the reading, with single spaces between them. "33 石家庄
        // shi-jia-zhuang" yields all three, while "唐山 tang-shan" yields an empty id. Neither a
        // name nor a reading may contain a space.
        const [, id, name, pinyin] = city.match(/^(\d*) ?(\S+) (\S+)$/)!
        // A written number restarts the count and is needed wherever the ids jump: 东方 reaches 288,
        // then 白沙黎族自治县 is set to 293 and the next city gets 294. While the count is still 0 it
        // stays there, so 重庆 has no id although 333 follows on the same line.
        if (id) cityId = Number(id)
        else if (cityId) cityId++
        // The typed reading chooses the group, so 重庆, read zhong-qing, stands under Z. Spreading a
        // cityId of 0 adds no key at all. For py_head the pattern keeps the first letter of each
        // syllable and swallows the rest with its hyphen, so xi-an becomes xa.
        groups[pinyin[0].toUpperCase()].push({
          name,
          countryId: '1',
          stateId: String(index + 1),
          ...(cityId && { cityId: String(cityId) }),
          adcode,
          py_head: pinyin.replace(/(\w)\w*-?/g, '$1'),
          py_all: pinyin.replaceAll('-', ''),
        })
      }
    })
  // Rows were added in the order of the text, so within a group they run by state id and then by
  // city id, without any sorting.
  return groups
}

/** The cities of the mainland under the first letter of their pinyin. */
export const addressData = buildCityTable()
