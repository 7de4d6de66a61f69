/** The server's result codes that the app deals with. `vexa_http_msg_text.ts` has what the user reads for them. */
export const locationUnknown = 107
export const articleGone = 200
/** Nor is he an applicant any more. */
export const memberGone = 211
export const accountClosed = 222
export const wrongIdentity = 226
export const payPasswordLocked = 227
export const wrongPayPassword = 228
/** By an association's account, after the right password. */
export const phoneToProve = 235
/** By the bank. */
export const cardRefused = 241
/** What a visitor can't have. */
export const loginNeeded = 300
export const loggedInBefore = 301
export const loggedInElsewhere = 302
export const notRegistered = 315
export const wrongPassword = 316
export const realNameProven = 332
export const recoveryOver = 343
export const passwordLocked = 344
export const loginRefused = 345
export const balanceTooLow = 359
export const defaultAddressAlready = 372
export const orderGone = 373
export const wrongPaymentCode = 390
export const wrongSmsCode = 401
export const orderCancelled = 405
export const ringOfAnother = 505
export const ringRegistered = 510
export const ringRecordedByAnother = 511
export const ringRecorded = 512
export const ringUnregistered = 520
export const nameUnconfirmed = 524
export const pigeonWithoutProfile = 630
export const followedAlready = 801
export const notFollowed = 802
export const notApplied = 806
export const mainAssociationAlready = 809
export const fileTooLarge = 902
export const goodsGone = 1101
export const bidTooLow = 1104
/** The login has ended at the server, which the app hasn't heard of. */
export const bidNeedsLogin = 1131
/** The bid was booked, but is no longer the highest. */
export const outbid = [1134, 1135, 1136, 1138]
export const votedAlready = 1204
export const serviceExpired = 1603
export const liveOver = 1903
export const liveNotApplied = 1924
/** Or redeemed already. */
export const redemptionCodeUnknown = 2601
export const couponLimitReached = 2602
export const couponsGone = 2603
export const tooManyCoupons = 2605
export const entryGone = 2706
export const guessedAlready = 3010
export const beyondLastRank = 3012
export const sharingOver = 3203
export const raffleNotBegun = 3601
export const raffleOver = 3602
export const noDrawLeft = 3604
export const cardOfOtherAssociation = 4328
export const ticketUnknown = 4809
export const ticketUsed = 4811
export const ticketInvalid = 4812
/** A prompt takes the place of its text. */
export const creditOwed = 5203
export const notOnSite = 5517
export const dutySubmitted = 5518
