import { defineRecord, filled } from '../record'

/** An account that a company has prepared, on its way into the onboarding. Held in memory only. */
export class RegistrationModel extends defineRecord(
  filled('uid', 'Uid', ''),
  filled('mail', 'Mail', ''),
  filled('password', 'Password', ''),
  filled('communityId', 'CommunityId', -1, 0),
  /** When its owner confirmed it, in milliseconds. */
  filled('validated', 'Validated', 0),
) {}
