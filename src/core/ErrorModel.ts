import { ErrorConstants } from './ErrorConstants'

/** A failure with a code that callers can tell from others. */
export class ErrorModel extends Error {
  override readonly name = 'ErrorModel'
  private code: number | string = 1000
  private infos: unknown[] = []

  getCode() {
    return this.code
  }

  setCode(code: number | string) {
    this.code = code
  }

  getMessage() {
    return this.message
  }

  setMessage(message: string) {
    this.message = message
  }

  getInfos() {
    return this.infos
  }

  addInfo(info: unknown) {
    this.infos.push(info)
  }

  static createFromParams(code: number | string, message: string) {
    const error = new ErrorModel(message)
    error.code = code
    return error
  }

  /** Takes an entry of `ErrorConstants`, a failure of the platform or anything else that was thrown. */
  static createFromErrorJson(thrown: unknown) {
    const failure = (thrown ?? {}) as {
      Code?: number | string
      code?: number | string
      Message?: string
      message?: string
    }
    return ErrorModel.createFromParams(
      failure.Code || failure.code || 999999,
      failure.Message || failure.message || 'undefined error message',
    )
  }
}

export const noConnection = () => ErrorModel.createFromErrorJson(ErrorConstants.FIREBASE.NO_CONNECTION)

/** The message of the cloud's library when the connection breaks during a transaction. */
const BROKEN_LINE = 'disconnect'

/** Whether something failed for want of a connection. */
export const isOffline = (error: unknown): boolean => {
  const { code, Code, message } = (error ?? {}) as { code?: unknown; Code?: unknown; message?: unknown }
  return [code, Code].includes(ErrorConstants.FIREBASE.NO_CONNECTION.Code) || message === BROKEN_LINE
}
