const { mkdirSync, writeFileSync } = require('node:fs')
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins')

// Android keeps 25 MB of an app in the cloud, or nothing at all. So it gets what learners have done: pictures, sounds and
// films come again. What goes from one phone right to the next has no limit.
const kept = '<include domain="file" path="SQLite/" /><include domain="sharedpref" path="." />'

const files = {
  // Up to Android 11.
  full_backup_content: `<full-backup-content>${kept}</full-backup-content>`,
  data_extraction_rules: `<data-extraction-rules><cloud-backup>${kept}</cloud-backup></data-extraction-rules>`,
}

module.exports = (config) => {
  const written = withDangerousMod(config, [
    'android',
    (mod) => {
      const folder = `${mod.modRequest.platformProjectRoot}/app/src/main/res/xml`
      mkdirSync(folder, { recursive: true })
      for (const [name, rules] of Object.entries(files)) writeFileSync(`${folder}/${name}.xml`, `${rules}\n`)
      return mod
    },
  ])
  return withAndroidManifest(written, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults)
    application.$['android:fullBackupContent'] = '@xml/full_backup_content'
    application.$['android:dataExtractionRules'] = '@xml/data_extraction_rules'
    return mod
  })
}
