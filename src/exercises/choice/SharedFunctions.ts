const MAIL_ADDRESS = /^[a-z\d.!#$%&’*+/=?^_`{|}~-]+@[a-z\d-]+(?:\.[a-z\d-]+)+$/i

export const SharedFunctions = {
  /** Stricter than `isMailAddress`: no quoted names, no numeric hosts. */
  VERIFY_MAIL: (text: string | null | undefined): boolean => MAIL_ADDRESS.test(text ?? ''),
}
