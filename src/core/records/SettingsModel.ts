import { constant, defineRecord, field } from '../record'

/** The user's switches: the only row of its table. */
export class SettingsModel extends defineRecord(
  constant('id', 'ID', 1),
  field('vibration', 'Vibration', false),
  field('reminder', 'Reminder', false),
  field('autoPlayAudio', 'AutoPlayAudio', false),
  field('backgroundAudio', 'BackgroundAudio', false),
  field('autoSync', 'AutoSync', false),
  field('colorScheme', 'ColorScheme', '#ffffff'),
  field('silentMode', 'SilentMode', false),
  field('blankMode', 'BlankMode', false),
  field('reportContent', 'ReportContent', false),
  // A new switch is `optional(…, true)` or `optional(…, false)`, as it begins: rows of those who were here before lack it.
) {
  static createDefaultSettings() {
    const row: ReturnType<typeof SettingsModel.serializeWithoutId> = {
      Vibration: true,
      Reminder: true,
      AutoPlayAudio: true,
      BackgroundAudio: true,
      AutoSync: true,
      ColorScheme: '#ffffff',
      SilentMode: false,
      BlankMode: false,
      ReportContent: false,
    }
    return SettingsModel.createFromObject(row)
  }
}
