import type { EventModel } from '#/core/records/EventModel'

/** What the cloud's services need of folders that are built upon this one. `src/app/` puts it in. */
export interface Neighbours {
  /** Fetches the files of dictionary words into the folder of a personal course. */
  dictionaryMedia?: {
    storeImage(fileId: string, language: string, title: string): Promise<unknown>
    storeAudio(fileId: string, language: string, title: string): Promise<unknown>
  }
  /** Title and text of the push that tells another user of an event, in the language that user reads. */
  eventTexts?: {
    getEventNotificationTitle(event: EventModel, locale?: string): string
    getEventNotificationText(event: EventModel, locale?: string): string
  }
}

export const neighbours: Neighbours = {}
