import { t } from '#/texts/texts'
import { ButtonText } from '#/ui/buttons/ButtonText'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { BoldText } from '#/ui/texts/BoldText'
import { Heading } from '#/ui/texts/Heading'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { ReplaceTextHelper } from '#/ui/texts/ReplaceTextHelper'
import { SmallText } from '#/ui/texts/SmallText'
import { TermsAndConditionsBoldComponent } from '#/ui/texts/TermsAndConditionsBoldComponent'
import { type Group, noop, topics } from './samples'

export const texts = {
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
} satisfies Group
