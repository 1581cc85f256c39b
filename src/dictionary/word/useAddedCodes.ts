import { useEffect, useState } from 'react'
import { SharedStorageService } from '#/core/SharedStorageService'
import type { DictionarySense } from '../dictionaryRequests'
import { identifierOf } from '../senses'

/** The languages of the personal courses that have the sense already. */
export function useAddedCodes(userId: string, sense: DictionarySense): string[] {
  const [codes, setCodes] = useState<string[]>([])
  useEffect(() => {
    const added = new SharedStorageService().isWordIdentifierInIndices(userId, identifierOf(sense))
    added.then(setCodes, (error) => console.warn(error))
  }, [userId, sense])
  return codes
}
