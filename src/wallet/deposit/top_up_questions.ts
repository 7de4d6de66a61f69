/** An answer that `calls` goes on with the service number. */
interface Question {
  question: string
  answer: string
  calls?: boolean
}

/**
 * Shared by both lists below, so a change of text reaches both. The answer ends in a colon because
 * the service number follows it.
 */
const limits: Question = {
  question: '转账有限额怎么办？',
  answer: '转账限额由发卡银行设定，可在手机银行或柜台调高限额，也可以分多笔转账。仍有疑问请联系客服：',
  calls: true,
}

/**
 * Also in both lists; without `calls` its answer stands alone.
 */
const balance: Question = {
  question: '到账后在哪里查看余额？',
  answer: '在“我的账户”的“账户保证金”中查看余额，每一笔交纳都记录在“收支明细”里。',
}

export const transferQuestions = [limits, balance]

export const commonQuestions: Question[] = [
  {
    question: '有哪些方式可以交纳保证金？',
    answer: '单笔及单日5万元以内，可在线支付；金额更大或账户受到限额时，请使用银行转账。',
  },
  limits,
  {
    question: '银行转账多久到账？',
    answer: '10:00-18:00之间转账，预计最晚1小时到账；18:00-次日10:00转账，预计次日11:00到账。',
  },
  balance,
]
