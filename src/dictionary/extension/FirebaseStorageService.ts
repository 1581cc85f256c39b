import { ErrorModel } from '#/core/ErrorModel'

export class FirebaseStorageService {
  /** The address from which a file of the cloud storage can be downloaded. */
  async downloadFile(path: string): Promise<string> {
    const { fileRef, files, getDownloadURL } = await import('#/backend/sdk')
    const address: string | null | undefined = await getDownloadURL(fileRef(files, path))
    if (!address) throw ErrorModel.createFromParams(999999, 'Cannot resolve download url!')
    return address
  }
}
