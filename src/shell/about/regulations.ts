/** The association's regulations, each a page of its web site. */
export const regulations = [
  { title: '信鸽活动管理办法', date: '2019-03-01', page: 'about-rule-activity.html' },
  { title: '信鸽竞赛规则', date: '2019-01-01', page: 'about-rule-race.html' },
  { title: '公棚竞赛管理规定', date: '2018-06-15', page: 'about-rule-loft.html' },
  { title: '裁判员管理办法', date: '2018-04-10', page: 'about-rule-referee.html' },
  { title: '足环管理办法', date: '2017-11-20', page: 'about-rule-ring.html' },
  { title: '会员管理办法', date: '2017-09-01', page: 'about-rule-member.html' },
]
