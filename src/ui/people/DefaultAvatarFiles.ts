/** A number as avatar is a position in this list. */
export const DefaultAvatarFiles = [
  'trikot-m-1.png',
  'trikot-m-2.png',
  'trikot-m-3.png',
  'trikot-m-4.png',
  'trikot-m-5.png',
  'trikot-m-6.png',
  'trikot-m-7.png',
  'trikot-w-1.png',
  'trikot-w-2.png',
  'trikot-w-3.png',
  'trikot-w-4.png',
]
