import * as Code from './result_codes'

/** Whether the user now follows, or doesn't, as wanted. A refusal may say that it was so before. */
export const isFollowSettled = ({ ok, code }: { ok: boolean; code?: number }, wanted: boolean) =>
  ok || code === (wanted ? Code.followedAlready : Code.notFollowed)
