// A spare frame asks in advance: it makes the browser lay out the phone.
if (matchMedia('(hover: hover) and (pointer: fine)').matches) {
  // A laptop whose screen takes fingers, too, is no phone.
  delete window.ontouchstart
  void import('./mouse_as_finger').catch(() => {})
}
