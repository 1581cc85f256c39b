import { useEffect, useState, useSyncExternalStore } from 'react'
import { View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { isConnected } from '#/platform/connectivity'
import { restartApp } from '#/platform/device'
import { keepLink } from '#/platform/links'
import { languageChanges, t } from '#/texts/texts'
import { BackButton } from '#/ui/buttons/BackButton'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { useReconnection } from '#/ui/useReconnection'
import type { Screen } from './routeScreens'

class Code {
  Loaded?: Screen
  private loading?: Promise<void>

  constructor(private readonly fetch: () => Promise<Screen>) {}

  load(): Promise<void> {
    this.loading ??= this.fetch().then(
      (component) => {
        this.Loaded = component
      },
      (error) => {
        this.loading = undefined
        throw error
      },
    )
    return this.loading
  }
}

/** Restarts the app. `keepLink` prevents a phone from following an old link again. */
export const restart = () => void keepLink().then(restartApp, restartApp)

function Later({ code, props }: { code: Code; props: object }) {
  const [state, setState] = useState<'loading' | 'retrying' | 'loaded' | 'failed'>('loading')
  const { Loaded } = code
  // Draws the screen again in another language: it looks up its texts while it is drawn.
  useSyncExternalStore(languageChanges.subscribe, languageChanges.count)

  useEffect(() => {
    if (state !== 'loading' && state !== 'retrying') return
    code.load().then(
      () => setState('loaded'),
      async () => {
        setState('failed')
        // The server may have a newer version by now, and none of this one's files.
        if (state === 'retrying' && (await isConnected())) restart()
      },
    )
  }, [code, state])

  useReconnection(state === 'failed', () => setState('loading'))

  if (Loaded) return <Loaded {...props} />
  if (state !== 'failed') return <View style={{ flex: 1 }} />
  const { navigation } = props as Partial<ScreenProps>
  return (
    <FlexContainerWithPadding center style={{ backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 }}>
      {navigation?.canGoBack() && (
        <BackButton backFunction={navigation.goBack} color={StyleConstants.COLORS.GRAY_400} />
      )}
      <RegularText center text={t('ALERT__NO_CONNECTION_MESSAGE')} />
      <ButtonFlat
        text={t('MESSAGE_LOADING__CLICK_TO_TRY_AGAIN')}
        buttonPressed={() => setState('retrying')}
        colorPrimary={StyleConstants.COLORS.GRAY_700}
      />
    </FlexContainerWithPadding>
  )
}

/**
 * A component whose code is loaded when it is first drawn, or by `preload`. Unlike `lazy`, it draws loaded code at once,
 * and unmounts nothing around it meanwhile.
 */
export function later(fetch: () => Promise<Screen>): Screen & { preload(): Promise<void> } {
  const code = new Code(fetch)
  return Object.assign((props: object) => <Later code={code} props={props} />, { preload: () => code.load() })
}
