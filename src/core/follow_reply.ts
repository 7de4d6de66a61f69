const ALREADY_FOLLOWED = 801
const NOT_FOLLOWED = 802

/** Whether the user now follows, or doesn't, as wanted. A refusal may say that it was so before. */
export const isFollowSettled = ({ ok, code }: { ok: boolean; code?: number }, wanted: boolean) =>
  ok || code === (wanted ? ALREADY_FOLLOWED : NOT_FOLLOWED)
