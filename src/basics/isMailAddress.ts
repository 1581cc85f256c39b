const LOCAL_PART = /(?:[^<>()[\]\\.,;:\s@"]+(?:\.[^<>()[\]\\.,;:\s@"]+)*|".+")/
const HOST = /(?:\[\d{1,3}\.\d{1,3}\.\d{1,3}\.\d{1,3}\]|(?:[a-z\d-]+\.)+[a-z]{2,})/
const MAIL_ADDRESS = new RegExp(`^${LOCAL_PART.source}@${HOST.source}$`, 'i')

export const isMailAddress = (text: string | null | undefined): boolean => MAIL_ADDRESS.test(text ?? '')

const USUAL_MAIL_ADDRESS = /^[a-z\d.!#$%&'’*+/=?^_`{|}~-]+@[a-z\d-]+(?:\.[a-z\d-]+)+$/i

/** For addresses that users type: no quoted names, no hosts in brackets. */
export const isUsualMailAddress = (text: string | null | undefined): boolean => USUAL_MAIL_ADDRESS.test(text ?? '')
