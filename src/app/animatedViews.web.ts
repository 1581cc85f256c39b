import AnimatedProps from 'react-native-web/dist/vendor/react-native/Animated/nodes/AnimatedProps'

// Prevents a memory leak: an animated view attaches itself to its values twice, when it is made and when it is shown, but
// detaches itself once. Values that live on, as those of a navigator, would hold every view. So skip the first time.
const { __attach: attach } = AnimatedProps.prototype
AnimatedProps.prototype.__attach = function () {
  if (this.isMade) attach.call(this)
  this.isMade = true
}
