/** Throws without a match, as after an update of Expo or a plugin: otherwise only a phone would show it. */
module.exports = (text, pattern, replacement) => {
  if (text.search(pattern) < 0) throw new Error(`The generated project has no ${pattern} to change`)
  return text.replace(pattern, replacement)
}
