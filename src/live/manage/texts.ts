/**
 * Words the 60 minutes that creating a live requires.
 */
export const TOO_LITTLE_TIME = '剩余直播时长不足60分钟，请先购买直播时长'

export const NOTE_ON_TIME =
  '2、创建直播需要保证账户剩余直播时长不低于60分钟，如果您当前账户剩余直播时长不足，请您先购买直播时长，然后再创建直播。'
