/** The longest time between the two taps of a double tap, and how long nobody means what is new under his finger, in ms. */
export const DOUBLE_TAP = 500
