import { localCloudAddress } from '#/platform/localCloudAddress'
import { I18N_FILES } from '#/texts/texts'

export type Links = Readonly<Record<string, string | undefined>>

const spanish = ['es', 'er', 'ex']
const withOwnQuestions = ['ar', 'cz', 'hr', 'hu', 'pl', 'pt', 'ru', 'sk', 'sr']
const withoutLinks = ['default', 'bs', 'ps']

/** Without a publisher's own site, the local cloud has a short page for each. */
const site = process.env.EXPO_PUBLIC_LEGAL_SITE || `${localCloudAddress()}/legal`

/** Terms, privacy policy, and questions and answers on the publisher's web site, by interface language. */
function makeLinks() {
  const codes = Object.keys(I18N_FILES).filter((code) => !withoutLinks.includes(code))
  const table = (path: (code: string) => string): Links =>
    Object.fromEntries(codes.map((code) => [code, site + path(code)]))

  return {
    AGBLinks: table((code) => {
      if (code === 'de') return '/agb'
      if (spanish.includes(code)) return '/es/condiciones-de-uso/'
      return code === 'tr' ? '/tr/terms-of-use/' : '/en/terms-of-use/'
    }),
    PrivacyLinks: table((code) => {
      if (code === 'de') return '/datenschutz'
      if (spanish.includes(code)) return '/es/politica-de-privacidad/'
      return code === 'tr' ? '/tr/privacy-policy/' : '/en/privacy-policy/'
    }),
    FAQLinks: table((code) => {
      if (code === 'de') return '/faq'
      if (spanish.includes(code)) return '/es/preguntas-frequentes/'
      if (code === 'ja' || code === 'jj') return '/ja/faq/'
      if (code === 'tr') return '/tr/sss/'
      return withOwnQuestions.includes(code) ? `/en/faq-${code}/` : '/en/faq/'
    }),
  }
}

export const legalLinks = makeLinks()
