// The server names neither: they are set here for each year's ceremony.
export const FORUM_TIME = '1月10日 09:00'
export const FORUM_VENUE = '颁奖盛典主会场会议中心'
