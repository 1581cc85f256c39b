import { createContext, useContext } from 'react'
import { AppConfig } from '#/core/AppConfig'

/** The sponsor's colour, which the app puts around its screens; the edition's where there is no learner yet. */
export const PrimaryColor = createContext<string>(AppConfig.PRIMARY_COLOR)
export const usePrimaryColor = (): string => useContext(PrimaryColor)
