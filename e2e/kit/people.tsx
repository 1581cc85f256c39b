import { useState } from 'react'
import { View } from 'react-native'
import { StoreContext } from '#/core/useStore'
import { t } from '#/texts/texts'
import { StyledSwitchToggle } from '#/ui/buttons/StyledSwitchToggle'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { FlowContainerHorizontal } from '#/ui/layout/FlowContainerHorizontal'
import { ClickableAvatar } from '#/ui/people/ClickableAvatar'
import { ProfilePicture } from '#/ui/people/ProfilePicture'
import { RegularText } from '#/ui/texts/RegularText'
import { TextInput } from '#/ui/texts/TextInput'
import { color, type Group, noop, storeOffline } from './samples'

function Forms() {
  const [text, setText] = useState('mara@quorvo.example')
  const [on, setOn] = useState(true)
  const [chosen, setChosen] = useState(0)
  return (
    <FlexContainerWithPadding>
      <TextInput
        label={t('FORM_PLACEHOLDER__EMAIL_ADRESS')}
        value={text}
        onChangeText={setText}
        characterRestriction={150}
      />
      <TextInput label={t('FORM_PLACEHOLDER__PASSWORD')} secureTextEntry characterRestriction={36} />
      <TextInput label={t('FORM_PLACEHOLDER__PLAYER_NAME')} defaultValue="Mara from the mountains" />
      {[true, false].map((state) => (
        <View key={`${state}`} style={{ height: 56, justifyContent: 'center' }}>
          <RegularText text={t('DESCRIPTION_SETTINGS__PLAY_PRONUNCIATION')} />
          <StyledSwitchToggle switchOn={on === state} onPress={() => setOn(!on)} />
        </View>
      ))}
      <FlowContainerHorizontal>
        {[0, 1, 2, 3].map((index) => (
          <ClickableAvatar
            key={index}
            character={index === 3 ? null : index}
            index={index}
            color={color}
            isActive={index === chosen}
            onClick={() => setChosen(index)}
            sponsorId={0}
          />
        ))}
        <StoreContext value={storeOffline}>
          {[true, false].map((isLoading) => (
            <ProfilePicture
              key={`${isLoading}`}
              firebaseUserId="mara"
              name="Mara"
              character={0}
              size={90}
              icon="camera"
              onIconPressed={noop}
              pictureLoading={isLoading}
            />
          ))}
        </StoreContext>
      </FlowContainerHorizontal>
    </FlexContainerWithPadding>
  )
}

export const people = {
  forms: () => <Forms />,
} satisfies Group
