// The interface kit's widgets, one group at a time: kit.html?buttons, with &ar for another language.
import { type ReactNode, useState } from 'react'
import { AppRegistry, ScrollView, View } from 'react-native'
import type { Downloader } from '#/backend/Downloader'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { Logger } from '#/core/Logger'
import { SponsorModel } from '#/core/records/SponsorModel'
import type { ScreenProps } from '#/core/routes'
import { StoreContext } from '#/core/useStore'
import { isRightToLeft, setCurrentLocale, t } from '#/texts/texts'
import { BackButton } from '#/ui/buttons/BackButton'
import { Button } from '#/ui/buttons/Button'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { ButtonLoading } from '#/ui/buttons/ButtonLoading'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { ButtonText } from '#/ui/buttons/ButtonText'
import { SegmentedControl } from '#/ui/buttons/SegmentedControl'
import { StyledSwitchToggle } from '#/ui/buttons/StyledSwitchToggle'
import { CourseImage } from '#/ui/courses/CourseImage'
import { CourseInformationDetailed } from '#/ui/courses/CourseInformationDetailed'
import { AppFrame } from '#/ui/layout/AppFrame'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { FlowContainerHorizontal } from '#/ui/layout/FlowContainerHorizontal'
import { Header } from '#/ui/layout/Header'
import { ClickableAvatar } from '#/ui/people/ClickableAvatar'
import { ProfilePicture } from '#/ui/people/ProfilePicture'
import { AppIcon } from '#/ui/pictures/AppIcon'
import { Icon } from '#/ui/pictures/Icon'
import { ICONS, type IconName } from '#/ui/pictures/icons'
import { PopupInfo } from '#/ui/popups/PopupInfo'
import { PopupInfoBottom } from '#/ui/popups/PopupInfoBottom'
import { PopupInfoCenter } from '#/ui/popups/PopupInfoCenter'
import { Loading } from '#/ui/progress/Loading'
import { Progress } from '#/ui/progress/Progress'
import { ProgressBar } from '#/ui/progress/ProgressBar'
import { ProgressCircle } from '#/ui/progress/ProgressCircle'
import { BoldText } from '#/ui/texts/BoldText'
import { Heading } from '#/ui/texts/Heading'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { ReplaceTextHelper } from '#/ui/texts/ReplaceTextHelper'
import { SmallText } from '#/ui/texts/SmallText'
import { TermsAndConditionsBoldComponent } from '#/ui/texts/TermsAndConditionsBoldComponent'
import { TextInput } from '#/ui/texts/TextInput'
import { WebviewContainer } from '#/ui/web/WebviewContainer'

const color = '#64d950'
const noop = () => {}
const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path fill="#8fd3f4" d="M0 0h9v9H0z"/><path fill="#57a05a" d="m0 9 3-5 2 3 2-2 2 4z"/></svg>',
)}`

const Gap = () => <View style={{ height: 12 }} />

const logger = { logWarning: console.warn, logEvent: noop } as unknown as Logger
const offline = { downloadTrikot: () => new Promise(noop) } as unknown as Downloader
const store = { colorPrimary: color, logger } as unknown as ApplicationStore
const storeOffline = {
  logger,
  sponsor: SponsorModel.createDummySponsor(),
  downloader: { downloadTrikot: async () => Promise.reject(new Error('offline')) },
} as unknown as ApplicationStore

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
          <StyledSwitchToggle switchOn={on === state} onPress={() => setOn(!on)} colorPrimary={color} />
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
            logger={logger}
            downloader={offline}
            sponsorId={0}
          />
        ))}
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
            store={storeOffline}
          />
        ))}
      </FlowContainerHorizontal>
    </FlexContainerWithPadding>
  )
}

const topics = { preRequisiteTopicTitle: 'Animals', topicTitle: 'Colours' }
const webPageScreen = {
  navigation: { addListener: () => noop, getState: () => ({ routes: [] }), goBack: noop },
  route: { params: { href: `${location.origin}/status` } },
} as unknown as ScreenProps<'WebviewContainer'>
const pendingPicture = Promise.resolve(picture)

function Headers() {
  const [chosen, setChosen] = useState(1)
  const [translated, setTranslated] = useState(true)
  const titles = ['Company words', 'Words of the trade', 'An unusually long name for a glossary']
  return (
    <View style={{ gap: 8, backgroundColor: '#eff2f3' }}>
      <Header title={titles} titleDropdownDefaultIndex={chosen} titleDropdownOnSelect={setChosen} settings={noop} />
      <Header title={t('TITLE__PLAYER_PROFILE')} onBack={noop} onClose={noop} />
      <Header title="A title that is far too long to fit" onBack={noop} />
      <Header title="Challenge" backgroundColor="#2b6cb0" onBack={noop} />
      <Header stars={42} onCloseLeft={noop} buttonRight="md-add" buttonRightPressed={noop} colorPrimary={color} />
      <Header
        title="Colours"
        onBack={noop}
        flagSwitch={['flag_en_full.png', 'flag_de_full.png']}
        flagSwitchShowsTranslation={translated}
        flagSwitchClicked={() => setTranslated(!translated)}
      />
      <Header progress={0.4} colorPrimary={color} onBack={noop} />
      <Header progress={0.4} colorPrimary={color} />
      <Header userLanguageTitle="English for beginners" userLanguageImage="flag_en_full.png" headerPressed={noop} />
      <Header drawerTitle={t('TITLE__COURSE_LIST')} onClose={noop} />
      <Header />
    </View>
  )
}

const groups: Record<string, () => ReactNode> = {
  texts: () => (
    <FlexContainerWithPadding>
      <Heading text={t('GLOBAL__DELETE')} />
      <HeadingSmall text={t('ALERT__DELETE_USER_TITLE')} />
      <RegularText text={t('ALERT__DELETE_USER_MESSAGE')} />
      <BoldText text={t('ALERT__DELETE_USER_MESSAGE')} />
      <ButtonText text={t('GLOBAL__DELETE')} />
      <SmallText text={t('ALERT__DELETE_USER_MESSAGE')} />
      <Heading text="أهلا بك! هل تريد أن تتعلم؟" />
      <RegularText text="أهلا بك! هل تريد أن تتعلم؟" />
      <Heading text="日本語を学ぼう" />
      <RegularText text="日本語を学ぼう" />
      <Heading center text="Ďakujem · Ευχαριστώ · Спасибо · Cảm ơn" />
    </FlexContainerWithPadding>
  ),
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
      <ButtonLoading colorPrimary={color} />
      <Gap />
      <Button onPress={noop} innerContainerStyle={{ borderWidth: 1, padding: 16 }}>
        <RegularText text={t('ALERT__DELETE_USER_TITLE')} />
      </Button>
      <BackButton color="#8a959e" backFunction={noop} />
    </FlexContainerWithPadding>
  ),
  forms: () => <Forms />,
  headers: () => <Headers />,
  webPage: () => (
    <StoreContext value={store}>
      <WebviewContainer {...webPageScreen} />
    </StoreContext>
  ),
  markup: () => (
    <FlexContainerWithPadding style={{ gap: 24 }}>
      {ReplaceTextHelper.setBoldPart(t('DESC__CONTENT_LOCKED_POPUP', topics), true)}
      {ReplaceTextHelper.setBoldPart(t('DESC__CONTENT_LOCKED_POPUP', topics))}
      {ReplaceTextHelper.breakLinesAndSetBoldPart(t('DESCRIPTION_SETTINGS__ACTIVATE_PUSH_DESC_NEW'), true)}
      {[true, false].map((isPopup) => (
        <TermsAndConditionsBoldComponent
          key={`${isPopup}`}
          isPopup={isPopup}
          align={isPopup ? undefined : 'flex-start'}
          text={t('DESCRIPTION_COURSE_SHOP__TERMS_AND_CONDITION')}
          buttonName={t('GLOBAL__DELETE')}
          onPressLink1={noop}
          onPressLink2={noop}
        />
      ))}
    </FlexContainerWithPadding>
  ),
  popup: () => (
    <PopupInfoCenter
      closePopUp={noop}
      cancelable
      colorPrimary={color}
      header={t('ALERT__DELETE_USER_TITLE')}
      picturePath={AppConfig.MASCOT_MAP.camera}
      infoText={t('ALERT__DELETE_USER_MESSAGE')}
      primaryButtonText={t('GLOBAL__DELETE')}
      primaryButtonBubble={3}
      primaryColoredButton={1}
      secondaryButtonText={t('GLOBAL__CANCEL')}
      secondaryButtonStyle="flat"
    />
  ),
  popupFeedback: () => (
    <PopupInfoCenter
      closePopUp={noop}
      xClose={noop}
      colorPrimary={color}
      header={t('CANCEL_FEEDBACK__TITLE')}
      infoText={t('CANCEL_FEEDBACK__TEXT')}
      showFeedbackText
      primaryColoredButton={3}
      primaryButtonText={t('CANCEL_FEEDBACK__SEND')}
      secondaryButtonText={t('GLOBAL__CANCEL')}
      secondaryButtonStyle="secondary"
      secondaryButtonBubble="+50"
    />
  ),
  popupLocked: () => (
    <PopupInfoCenter
      closePopUp={noop}
      xClose={noop}
      colorPrimary={color}
      header="Colours"
      picturePath={picture}
      pictureSize="fullWidth"
      pictureLocked
      infoText={t('ALERT__DELETE_USER_MESSAGE')}
      primaryButtonText="One"
      secondaryButtonText="Two"
      tertiaryButtonText="Three"
      fourthButtonText="Four"
      fourthButtonStyle="flat"
      primaryColoredButton={3}
    />
  ),
  popupBottom: () => (
    <PopupInfoBottom
      closePopUp={noop}
      xClose={noop}
      cancelable
      colorPrimary={color}
      header={t('ALERT__DELETE_USER_TITLE')}
      popupAnimationPath={AppConfig.MASCOT_MAP.searchingOpponentAnimation}
      infoText={t('ALERT__DELETE_USER_MESSAGE')}
      progressBar
      estimatedWaitingTime={5.3}
      primaryButtonText={t('GLOBAL__DELETE')}
      fourthButtonText={t('GLOBAL__CANCEL')}
    />
  ),
  popupInside: () => (
    <PopupInfo
      closePopUp={noop}
      xClose={noop}
      cancelable
      colorPrimary={color}
      header={t('ALERT__DELETE_USER_TITLE')}
      picturePath={picture}
      infoText={t('ALERT__DELETE_USER_MESSAGE')}
      primaryButtonText={t('GLOBAL__DELETE')}
      primaryButtonAction={noop}
      secondaryButtonText={t('GLOBAL__CANCEL')}
    />
  ),
  courses: () => (
    <FlexContainerWithPadding style={{ gap: 16 }}>
      {[undefined, noop].map((onClick) => (
        <CourseInformationDetailed
          key={`${onClick}`}
          image={onClick ? pendingPicture : 'flag_fr_full2.png'}
          title="French for beginners who like long titles that need more than two lines"
          progress={onClick ? 96 : 0}
          maxProgress={240}
          color={color}
          onClick={onClick}
          showDeleteIcon
          onDelete={noop}
        />
      ))}
      <CourseInformationDetailed
        image="flag_de_full.png"
        title="German"
        progress={0}
        maxProgress={0}
        color={color}
        isActive
        onClick={noop}
      />
      <CourseImage
        imageSrc={pendingPicture}
        video="preview.m3u8"
        style={{ width: 200, height: 130, borderRadius: 6 }}
      />
    </FlexContainerWithPadding>
  ),
  progress: () => (
    <View>
      <SegmentedControl
        buttons={[
          { text: t('GLOBAL__BACK'), onPress: noop, numbers: 0 },
          { text: t('GLOBAL__DELETE'), onPress: noop, numbers: 3 },
        ]}
      />
      <FlexContainerWithPadding>
        {[0, 0.1, 0.6, 1].map((fill) => (
          <View key={fill} style={{ marginVertical: 8 }}>
            <ProgressBar fill={fill} color={color} />
          </View>
        ))}
        {[
          { width: 250, height: 8, progress1: 7, progress2: 7, roundEdge: true },
          { width: 114, height: 10, progress1: 6, progress2: 3 },
          { width: 114, height: 10, progress1: 9.8, progress2: 3 },
          { width: 250, height: 16, progress1: 8, progress2: 3, animated: true },
        ].map((look) => (
          <Progress key={look.progress1} {...look} max={10} colorPrimary={color} backgroundColor="#eff2f3" />
        ))}
        <FlowContainerHorizontal style={{ marginTop: 16, gap: 8 }}>
          {[0, 3, 42, 100].map((fill) => (
            <ProgressCircle
              key={fill}
              size={70}
              lineWidth={8}
              fontSize={18}
              fill={fill}
              text={`${fill}%`}
              color={color}
            />
          ))}
          {[
            { locked: true, text: '0%' },
            { loading: true, locked: true },
            { fill: 30, locked: true, imagePath: picture, onPress: noop },
            { fill: 31, text: 'x', imagePath: picture },
          ].map((look) => (
            <ProgressCircle
              key={`${look.fill}${look.text}`}
              size={70}
              lineWidth={8}
              fontSize={18}
              color={color}
              {...look}
            />
          ))}
          {[false, true].map((isFilled) => (
            <ProgressCircle
              key={`${isFilled}`}
              size={150}
              lineWidth={15}
              fill={64}
              text="64%"
              color={color}
              useBackgroundColor={isFilled}
            />
          ))}
        </FlowContainerHorizontal>
      </FlexContainerWithPadding>
    </View>
  ),
  icons: () => (
    <FlowContainerHorizontal>
      {(['course-overview', 'dictionary', 'bell', 'badge', 'user', 'slug'] as const).map((name) => (
        <View key={name} style={{ width: 60, alignItems: 'center', marginVertical: 6 }}>
          <AppIcon name={name} style={{ fontSize: 25 }} />
        </View>
      ))}
      {Object.keys(ICONS).map((name) => (
        <View key={name} style={{ width: 60, alignItems: 'center', marginVertical: 6 }}>
          <Icon name={name as IconName} size={24} />
          <SmallText text={name} style={{ fontSize: 8 }} />
        </View>
      ))}
    </FlowContainerHorizontal>
  ),
  loading: () => <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />,
}

const [group = 'texts', language = 'en'] = location.search.slice(1).split('&')

function Gallery() {
  const [ready, setReady] = useState(false)
  if (!ready) {
    void setCurrentLocale(language).then(() => setReady(true))
    return null
  }
  return (
    <AppFrame>
      <ScrollView contentContainerStyle={{ flexGrow: 1 }}>{groups[group]?.()}</ScrollView>
    </AppFrame>
  )
}

document.documentElement.dir = isRightToLeft(language) ? 'rtl' : 'ltr'
AppRegistry.registerComponent('page', () => Gallery)
AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
