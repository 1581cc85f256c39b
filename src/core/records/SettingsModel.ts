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
) {
  static createDefaultSettings() {
    return SettingsModel.createFromParams(true, true, true, true, true, '#ffffff', false, false, false)
  }
}
