const { mkdirSync, writeFileSync } = require('node:fs')
const { AndroidConfig, withAndroidManifest, withAppDelegate, withDangerousMod } = require('expo/config-plugins')
const addLines = require('./addLines')

// Android keeps 25 MB of an app in the cloud, or nothing at all. So it gets what learners have done: pictures, sounds and
// films come again. A transfer from phone to phone has no limit.
const kept = '<include domain="file" path="SQLite/" /><include domain="sharedpref" path="." />'

const files = {
  // Up to Android 11.
  full_backup_content: `<full-backup-content>${kept}</full-backup-content>`,
  data_extraction_rules: `<data-extraction-rules><cloud-backup>${kept}</cloud-backup></data-extraction-rules>`,
}

// An iPhone would take them all, out of the few GB that its owner has in the cloud, and Apple's reviewers refuse such apps.
// The backup is made while the app is away.
const leaveOut = `  public override func applicationDidEnterBackground(_ application: UIApplication) {
    super.applicationDidEnterBackground(application)
    let files = FileManager.default
    let documents = files.urls(for: .documentDirectory, in: .userDomainMask)[0]
    let folders = (try? files.contentsOfDirectory(at: documents, includingPropertiesForKeys: nil)) ?? []
    for var folder in folders where folder.lastPathComponent != "SQLite" {
      var values = URLResourceValues()
      values.isExcludedFromBackup = true
      try? folder.setResourceValues(values)
    }
  }
`

const withSmallBackup = (config) =>
  withAppDelegate(config, (mod) => {
    mod.modResults.contents = addLines(mod.modResults.contents, {
      tag: 'small-backup',
      anchor: /class AppDelegate: /,
      offset: 1,
      newSrc: leaveOut,
    })
    return mod
  })

module.exports = (config) => {
  const written = withDangerousMod(withSmallBackup(config), [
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
