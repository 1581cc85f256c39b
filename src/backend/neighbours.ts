/** What the cloud's services need of folders that are built upon this one. `src/app/` puts it in. */
export interface Neighbours {
  /** Fetches the files of dictionary words into the folder of a personal course. */
  dictionaryMedia?: {
    storeImage(fileId: string, language: string, title: string): Promise<unknown>
    storeAudio(fileId: string, language: string, title: string): Promise<unknown>
  }
}

export const neighbours: Neighbours = {}
