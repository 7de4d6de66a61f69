/*
 * Supplies web pages for what the app links to or shares: a general page, the association's own
 * texts, the regulations and a weather forecast for one release place. The fixed texts are put
 * together when the module loads, while the weather pages are functions of the sample, because
 * their forecast depends on its clock. The regulations come from the same list as in the app's
 * source, so a new entry there gets its page here without further work. The weather pages stand
 * under their own group, apart from the association's site.
 */
import { regulations } from '../../src/shell/about/regulations'
import type { Feature, Page } from '../feature'
import { documentPage, htmlPage } from '../html'
import { forecastAt } from '../maps/weather'
import { releasePlaces } from '../world'

/**
 * Returns a page function instead of finished HTML, so that the clock is read when the page is
 * asked for and not when the module loads. The title and the link go into the markup as they are;
 * the link has to be a complete anchor element.
 */
const weatherPage =
  (title: string, day: number, link: string): Page =>
  ({ sample }) => {
    // The place is stored as longitude first, then latitude; swapping the names would ask for the
    // weather of another spot.
    const [lng, lat] = releasePlaces.河南安阳!
    // The day is a position in the forecast: 0 is today and 1 tomorrow. A day past its end would
    // fail at the destructuring below.
    const forecast = forecastAt({ lng, lat }, sample.clock.now())[day]!
    const { dayWeather, dayTemp, nightTemp, dayWindDir, dayWindPower } = forecast
    return htmlPage(
      '司放地气象服务',
      `<h1>${title}</h1><div class="facts"><span>风信气象</span><span>每小时更新</span></div>
    <p style="font-size: 56px; line-height: 1.2">${dayTemp}℃ ${dayWeather}</p>
    <p>${dayWindDir}风${dayWindPower}级 · 夜间${nightTemp}℃</p>${link}`,
    )
  }

/**
 * The texts link to one another by bare page names, for example from the privacy policy to the
 * user agreement and back. If a key is renamed, the links inside the other texts must follow.
 */
export default {
  web: {
    // What is shared from the app, and has no page of its own here.
    '{page:any}': htmlPage(
      'Vexa协会',
      '<h1>Vexa协会</h1><p>真实的协会网站在这里显示与应用中相同的内容，没有安装应用的人也能看到。样例协会没有这个网页。</p>',
    ),
    'about-statement.html': documentPage(
      'Vexa协会隐私政策',
      '我们深知个人信息对您的重要性。请您在使用本应用前仔细阅读本政策，了解我们如何收集、使用和保护您的个人信息。',
      {
        '一、我们收集的信息':
          '注册时收集您的手机号码；实名认证时收集您的姓名和身份证件号码；登记鸽舍时收集鸽舍坐标；购买商品时收集收货地址。您可以拒绝提供，但相应功能将无法使用。',
        '二、设备权限':
          '扫描足环二维码需要相机权限，上传鸽只照片需要相册权限，查询附近公棚和司放地天气需要位置权限。我们只在您使用这些功能时申请，您可以随时在系统设置中关闭。',
        '三、信息的使用':
          '您的信息仅用于提供比赛报名、成绩公布、鸽只登记、订单配送等服务。未经您同意，我们不会将其用于其他目的。',
        '四、信息的共享':
          '为完成支付、配送和检测服务，我们会向支付机构、快递公司和检测机构提供必需的信息，并要求其严格保密。',
        '五、信息的保存与保护':
          '您的信息存储在境内服务器上，传输和存储均经过加密。注销账号后，我们将在十五个工作日内删除或匿名化您的个人信息，法律另有规定的除外。',
        '六、您的权利': '您可以在“个人中心”查阅、更正您的信息，撤回授权或注销账号。',
        '七、联系我们':
          '对本政策有任何疑问，请致电<a href="tel:010-85550123">010-85550123</a>，我们将在十五日内答复。服务内容见<a href="about-service-6617736b175a8.html">用户协议</a>。',
      },
    ),
    'about-service-6617736b175a8.html': documentPage(
      'Vexa协会用户协议',
      '欢迎使用Vexa协会的服务。您注册账号即表示同意本协议的全部内容。',
      {
        '一、账号': '一个手机号码只能注册一个账号。请妥善保管您的密码，账号下的操作由您本人负责。',
        '二、赛事服务':
          '报名信息须真实有效。集鸽后退赛的，参赛费不予退还；因天气等原因取消比赛的，全额退还。',
        '三、商城与拍卖': '拍卖出价一经提交不可撤回。竞得者应在48小时内付款，逾期将扣除保证金。',
        '四、用户内容': '您发布的文章、图片和评论应合法、真实，不得侵犯他人权益。',
        '五、争议解决': `因本协议产生的争议，双方应协商解决；协商不成的，提交协会所在地人民法院管辖。个人信息的处理见<a href="about-statement.html">隐私政策</a>。`,
      },
    ),
    'about-us.html': documentPage(
      '协会简介',
      `Vexa协会是由信鸽运动爱好者和各地信鸽组织自愿结成的全国性体育社会团体。<img src="/static/news/5.svg" alt="">`,
      {
        宗旨: '推广信鸽运动，规范竞赛秩序，保护赛鸽福利，服务广大会员。',
        业务范围: '制定竞赛规则，组织全国赛事，发行统一足环，培训裁判员，开展鸽病防治和血统鉴定。',
        会员: '目前设有31个省级协会，注册会员逾三十万人。',
      },
    ),
    'about-constitution.html': documentPage('协会章程', '经会员代表大会审议通过。', {
      '第一章 总则': '本会遵守宪法、法律和国家政策，接受业务主管单位的指导和监督。',
      '第二章 会员': '凡承认本章程、饲养信鸽的公民，均可自愿申请入会。会员享有选举权、参赛权和监督权。',
      '第三章 组织机构': '会员代表大会是最高权力机构，每五年召开一次；理事会在闭会期间领导本会工作。',
      '第四章 资产管理': '经费来源于会费、足环发行收入、赛事收入和社会捐赠，必须用于章程规定的业务。',
    }),
    'about-organize.html': documentPage('协会领导', '第六届理事会', {
      主席: '顾长风，主持协会全面工作。',
      副主席: '沈若川，分管竞赛与裁判；叶知秋，分管会员服务与信息化。',
      秘书长: '程远，负责秘书处日常工作。',
    }),
    'about-rule.html': documentPage('政策法规', '与信鸽运动有关的主要规定。', {
      养殖: '城市住宅内饲养信鸽应征得相邻业主同意，并定期接种疫苗。',
      竞赛: `各级赛事须提前三十日报备。竞赛办法见<a href="news-detail-6703.html">特比环赛竞赛规程</a>。`,
      运输: '跨省运输赛鸽应持有检疫证明。',
    }),
    'about-cooperation.html': documentPage('战略合作伙伴', '感谢以下单位长期支持信鸽运动。', {
      计时设备: '准点赛钟、云程电子鸽钟',
      饲料营养: '五谷丰翼鸽粮、康羽保健',
    }),
    'about-support.html': documentPage('支持单位', '以下单位为本会赛事提供保障。', {
      气象保障: '风信气象服务中心',
      检测鉴定: '禽源基因检测中心',
    }),
    'about-copyright.html': documentPage('版权许可', '本应用的文字、图片、标志和软件受著作权法保护。', {
      许可范围: '会员可为个人学习和非商业传播引用本站内容，引用时须注明来源。',
      商业使用: '转载、改编或用于商业用途的，应事先取得书面许可。',
    }),
    ...Object.fromEntries(
      regulations.map(({ title, date, page }) => [
        page,
        documentPage(title, `自${date}起施行。`, {
          总则: '本文件适用于本会及所属各级协会、公棚、俱乐部和全体会员。',
          附则: '本文件由本会秘书处负责解释。',
        }),
      ]),
    ),
  },
  outside: {
    'weather.html': weatherPage('河南安阳 · 今日', 0, '<a href="tomorrow.html">明日预报</a>'),
    'tomorrow.html': weatherPage('河南安阳 · 明日', 1, '<a href="weather.html">返回今日</a>'),
  },
  raw: { 'robots.txt': () => ({ type: 'text/plain', body: '' }) },
} satisfies Feature
