import { View } from 'react-native'
import { t } from '#/texts/texts'
import { BackButton } from '#/ui/buttons/BackButton'
import { Button } from '#/ui/buttons/Button'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { ButtonLoading } from '#/ui/buttons/ButtonLoading'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { RegularText } from '#/ui/texts/RegularText'
import { color, Gap, type Group, noop } from './samples'

export const buttons = {
  buttons: () => (
    <FlexContainerWithPadding>
      <ButtonPrimary text={t('GLOBAL__DELETE')} buttonPressed={noop} colorPrimary={color} />
      <Gap />
      <ButtonPrimary icon="volume-off" text={t('GLOBAL__DELETE')} buttonPressed={noop} colorPrimary={color} />
      <Gap />
      <ButtonPrimary disabled text={t('GLOBAL__DELETE')} buttonPressed={noop} colorPrimary={color} />
      <Gap />
      <ButtonSecondary icon="mail" text={t('GLOBAL__DELETE')} buttonPressed={noop} colorPrimary={color} />
      <Gap />
      <View style={{ flexDirection: 'row' }}>
        <View style={{ flex: 1 }}>
          <ButtonPrimary text={t('GLOBAL__DELETE')} buttonPressed={noop} colorPrimary={color} />
        </View>
        <View style={{ width: 64, marginStart: 8 }}>
          <ButtonSecondary fontSize={24} text="..." buttonPressed={noop} colorPrimary={color} />
        </View>
        <View style={{ width: 64, marginStart: 8 }}>
          <ButtonSecondary icon="eye" buttonPressed={noop} colorPrimary={color} />
        </View>
      </View>
      <Gap />
      <ButtonSecondary disabled text={t('GLOBAL__DELETE')} buttonPressed={noop} colorPrimary={color} />
      <Gap />
      <ButtonFlat text={t('ALERT__DELETE_USER_TITLE')} buttonPressed={noop} colorPrimary={color} />
      <ButtonFlat disabled text={t('ALERT__DELETE_USER_TITLE')} buttonPressed={noop} colorPrimary={color} />
      <ButtonLoading />
      <Gap />
      <Button onPress={noop} innerContainerStyle={{ borderWidth: 1, padding: 16 }}>
        <RegularText text={t('ALERT__DELETE_USER_TITLE')} />
      </Button>
      <BackButton color="#8a959e" backFunction={noop} />
    </FlexContainerWithPadding>
  ),
} satisfies Group
