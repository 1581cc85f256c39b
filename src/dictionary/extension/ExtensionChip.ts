import { memo } from 'react'
import { Chip } from '../languages/Chip'

export const ExtensionChip = memo(Chip)
