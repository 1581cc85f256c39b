const { withAppDelegate, withMainActivity } = require('expo/config-plugins')

/** Makes the phones' projects start the root component by the name that index.ts registers it under. */
module.exports = (config, name) => {
  const renaming = (place) => (project) => {
    const { contents } = project.modResults
    if (!place.test(contents)) throw new Error(`The project has no place for the root component's name: ${place}`)
    project.modResults.contents = contents.replace(place, `$1"${name}"`)
    return project
  }
  return withAppDelegate(
    withMainActivity(config, renaming(/(getMainComponentName\(\): String = )"\w+"/)),
    renaming(/(withModuleName: )"\w+"/),
  )
}
