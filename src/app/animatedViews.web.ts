import AnimatedProps from 'react-native-web/dist/vendor/react-native/Animated/nodes/AnimatedProps'

// An animated view ties itself to its values twice, when it is made and when it is shown, and unties itself once. So
// values that live on, as those of a navigator, would hold every view that has ever moved with them. The first tie goes.
const { __attach: attach } = AnimatedProps.prototype
AnimatedProps.prototype.__attach = function () {
  if (this.isMade) attach.call(this)
  this.isMade = true
}
