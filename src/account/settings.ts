/** Where an association turns that has set no phone for its login. */
export const ASSOC_SERVICE_WECHAT = 'vexa-service'
