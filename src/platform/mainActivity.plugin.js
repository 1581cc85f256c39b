const { withMainActivity } = require('expo/config-plugins')
const addLines = require('./addLines')

/** What Android asks of the app's window beyond what Expo generates. */
module.exports = (config) =>
  withMainActivity(config, (mod) => {
    const add = (anchor, offset) => (tag, newSrc) => {
      mod.modResults.contents = addLines(mod.modResults.contents, { tag, anchor, offset, newSrc })
    }
    const toClass = add(/class MainActivity/, 1)
    const beforeStart = add(/super\.onCreate\(null\)/, 0)
    const afterStart = add(/super\.onCreate\(null\)/, 1)
    const toBackKey = add(/override fun invokeDefaultOnBackPressed/, 1)

    // React Native begins from left to right, whatever the phone speaks. Later the app says how its learner reads.
    beforeStart(
      'first-direction',
      `    val layout = getSharedPreferences("com.facebook.react.modules.i18nmanager.I18nUtil", MODE_PRIVATE)
    val isRightToLeft = resources.configuration.locales[0].language in listOf("ar", "fa", "ur")
    if (isRightToLeft && !layout.contains("RCTI18nUtil_forceRTL"))
      com.facebook.react.modules.i18nmanager.I18nUtil.instance.forceRTL(this, true)`,
    )
    // Android keeps what has opened the app, a link or a notification, and gives it again to the app that it has ended
    // meanwhile, or that returns from the list of recent ones. By then it was followed long ago.
    const isOld =
      'savedInstanceState != null || (intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0'
    beforeStart('old-intent', `    if (${isOld}) intent = android.content.Intent(android.content.Intent.ACTION_MAIN)`)
    // With another display size, Android makes the activity anew, but the app's code goes on with the measures that it took
    // at its start. So the process ends, and a new one opens what was to be opened.
    toClass('first-density', '  private companion object { var firstDensity = 0 }')
    beforeStart(
      'new-density',
      `    val density = resources.configuration.densityDpi
    if (firstDensity == 0) firstDensity = density
    if (density != firstDensity) {
      val flags = android.content.Intent.FLAG_ACTIVITY_NEW_TASK or android.content.Intent.FLAG_ACTIVITY_CLEAR_TASK
      startActivity(android.content.Intent(intent).setComponent(componentName).addFlags(flags))
      android.os.Process.killProcess(android.os.Process.myPid())
    }`,
    )
    // If the user leaves before the app shows anything, Android 12 and 13 hand the splash screen over to it. Its library no
    // longer listens then, and the picture would cover the app until that ends. Without a listener, they remove it.
    afterStart('start-picture', '    if (Build.VERSION.SDK_INT in 31..33) splashScreen.clearOnExitAnimationListener()')
    // A link may come while the app is still starting: it asks for the first one then.
    toClass(
      'new-intent',
      `  override fun onNewIntent(intent: android.content.Intent) {
    setIntent(intent)
    super.onNewIntent(intent)
  }
`,
    )
    // Going back from the home puts the app aside. Android itself does so only where the launcher has opened it. After a link
    // or the store's "Open" it would end the activity, but not the code: the next one would find a start that is over, ask
    // who learns, and follow no link.
    toBackKey('back-at-home', '    if (moveTaskToBack(false)) return')
    // With several fingers on the screen, Android's scrolling loses one now and then. That would end the app.
    toClass(
      'lost-finger',
      `  override fun dispatchTouchEvent(event: android.view.MotionEvent): Boolean =
    try {
      super.dispatchTouchEvent(event)
    } catch (error: IllegalArgumentException) {
      true
    }
`,
    )
    return mod
  })
