/** The longest time between the two taps of a double tap, and how long nobody means what is new under his finger, in ms. */
export const DOUBLE_TAP = 500

/** In either of them a browser lets a page start a sound. What has no listener gets no click on an iPhone. */
export const TAPS = ['click', 'touchend'] as const
