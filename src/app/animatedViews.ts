// Only the browser's `Animated` needs a fix.
export {}
