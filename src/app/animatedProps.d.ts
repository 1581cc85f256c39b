/** The browser's `Animated` comes without types. */
declare module 'react-native-web/dist/vendor/react-native/Animated/nodes/AnimatedProps' {
  export default class AnimatedProps {
    __attach(): void
    /** Ours: its constructor has ended. */
    isMade?: boolean
  }
}
