/** A failure that callers tell apart, by its code or its message. Texts are for logs, not for learners. */
export interface KnownError {
  readonly Code: number | string
  readonly Message: string
}

export const ErrorConstants = {
  GAME_LOGIC: {
    NO_MORE_WORDS: { Code: 100, Message: 'No more words to learn' },
  },
  LOCAL_DATABASE: {
    DATABASE_ERROR: { Code: 2000, Message: 'Database error' },
    NO_TABLE_FOUND: { Code: 2010, Message: 'Table not found. Name: ' },
    NO_COLUMN_FOUND: { Code: 2020, Message: 'Column not found. Name: ' },
    COLUMN_ALREADY_EXISTS: { Code: 2021, Message: 'Column already exists. Name: ' },
    COULD_NOT_CREATE_LOCAL_USER: { Code: 2022, Message: 'Could not create local user' },
  },
  FIREBASE: {
    E_MAIL_IN_USE: {
      Code: 'auth/email-already-in-use',
      Message: 'The email address is already in use by another account.',
    },
    CREDENTIAL_IN_USE: {
      Code: 'auth/credential-already-in-use',
      Message: 'The facebook account is already in use by another account.',
    },
    WEAK_PASSWORD: { Code: 'auth/weak-password', Message: 'Password should be at least 6 characters' },
    INVALID_EMAIL: { Code: 'auth/invalid-email', Message: 'The email address is badly formatted.' },
    WRONG_PASSWORD: {
      Code: 'auth/wrong-password',
      Message: 'The password is invalid or the user does not have a password.',
    },
    INVALID_CREDENTIAL: {
      Code: 'auth/invalid-credential',
      Message: 'The credential is malformed or has expired.',
    },
    USER_DISABLED: {
      Code: 'auth/user-disabled',
      Message: 'The user account has been disabled by an administrator.',
    },
    USER_NOT_FOUND: {
      Code: 'auth/user-not-found',
      Message: 'There is no user record corresponding to this identifier. The user may have been deleted.',
    },
    NO_CONNECTION: {
      Code: 'auth/network-request-failed',
      Message: "You can't reach our database. Please check your internet connection.",
    },
    USER_EXISTS_WITH_DIFFERENT_CREDENTIAL: {
      Code: 'auth/account-exists-with-different-credential',
      Message: 'There is already a user with different credential.',
    },
    NO_USERDATA_STORED: {
      Code: 'database/no-such-user-data',
      Message: 'There is no user data stored in our cloud database for your user.',
    },
    GAME_ALREADY_JOINED: {
      Code: 'transaction/no-able-to-complete',
      Message: 'Another user already joined the match. Please choose another match.',
    },
    GAME_LEFT: {
      Code: 'transaction/no-able-to-complete',
      Message: 'The host of the game already left. Please choose another match.',
    },
    MATCH_MAKING_LEFT: {
      Code: 'transaction/no-able-to-complete-match-making-add-match',
      Message: 'The host of the mm already left. Please choose another match.',
    },
    MATCH_MAKING_ALREADY_CONNECTED: {
      Code: 'transaction/no-able-to-remove-match-making',
      Message: 'You already found a match.',
    },
  },
  GOOGLE: {
    LOGIN_CANCELLED: { Code: 6000, Message: 'Google login cancelled' },
    LOGIN_CANCELLED_2023: { Code: '12501', Message: 'Sign in action cancelled' },
    GOOGLE_ERROR: { Code: 6001, Message: 'Google error' },
    GOOGLE_GRAPH_ERROR: { Code: 6002, Message: 'Google Graph API error. Please give permission to our app.' },
    GOOGLE_NO_EMAIL: { Code: 6004, Message: 'Your Google account does not have an e-mail address we know.' },
    GOOGLE_ERROR_NO_EMAIL: {
      Code: 6004,
      Message: 'Error: Your Google account does not have an e-mail address we know.',
    },
  },
  APPLE: {
    LOGIN_CANCELLED: { Code: 7000, Message: 'Apple login cancelled' },
    APPLE_ERROR: { Code: 7001, Message: 'Apple error' },
  },
  PHONE: {
    TOO_SHORT_CODE: { Code: 8000, Message: 'Too short verification code' },
    INVALID_VERIFICATION_CODE: { Code: 8001, Message: 'Invalid verification code' },
    INVALID_NUMER_FORMAT: { Code: 8002, Message: 'Invalid phone number format' },
    UNKNOWN_AUTH_ERROR: { Code: 8003, Message: 'Unknown phone auth error' },
  },
  GENERAL: {
    ERROR: { Code: 9001, Message: 'Error' },
  },
  CONTENT_LOADER: {
    COULD_NOT_LOAD_WORDS: { Code: 10001, Message: 'Could not load words' },
  },
} as const satisfies Record<string, Record<string, KnownError>>
