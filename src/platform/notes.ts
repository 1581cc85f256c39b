/** Short texts, for which there is still room when a database can't grow any more. */
export { getItem as readNote, removeItem as removeNote, setItem as writeNote } from './keyValueStore'
