import type { ComponentProps } from 'react'
import { t } from '#/texts/texts'
import { FormField } from './FormField'

type Props = Omit<ComponentProps<typeof FormField>, 'icon' | 'label'>

/** For a new account a phone proposes its owner's addresses, otherwise those it knows a password for. */
export const MailField = ({ isNew = false, ...props }: Props & { isNew?: boolean }) => (
  <FormField
    icon="ios-mail"
    label={t('FORM_PLACEHOLDER__EMAIL_ADRESS')}
    characterRestriction={150}
    inputMode="email"
    autoComplete={isNew ? 'email' : 'username'}
    textContentType={isNew ? 'emailAddress' : 'username'}
    {...props}
  />
)

export const PasswordField = ({ isNew = false, ...props }: Props & { isNew?: boolean }) => (
  <FormField
    icon="lock-closed"
    label={t('FORM_PLACEHOLDER__PASSWORD')}
    keepsBlanks={!isNew}
    secureTextEntry
    // An iPhone would curve the quotes of a password that is shown. Later, in a hidden field, they would be straight.
    keyboardType={isNew ? 'ascii-capable' : undefined}
    autoComplete={isNew ? 'new-password' : 'current-password'}
    textContentType={isNew ? 'newPassword' : 'password'}
    {...props}
  />
)
