/** What was to be changed may have gone with a new version of Expo or a plugin: a phone would show it too late. */
module.exports = (text, pattern, replacement) => {
  if (text.search(pattern) < 0) throw new Error(`The generated project has no ${pattern} to change`)
  return text.replace(pattern, replacement)
}
