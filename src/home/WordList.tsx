import type { ReactNode, Ref } from 'react'
import { Image, SectionList, StyleSheet, View } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { useStore } from '#/core/useStore'
import { ProgressBar } from '#/ui/progress/ProgressBar'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { fitText, sized } from '#/ui/texts/fitWords'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { START_AREA_HEIGHT } from './StartArea'
import { SECTION_HEADER_HEIGHT, type useSectionList } from './useSectionList'
import { BOX, CheckBox, WordRow } from './WordRow'
import { isClosed, isPicked, sectionBox, type WordChoice, type WordSection } from './wordChoice'

interface Props extends Pick<ReturnType<typeof useSectionList>, 'getItemLayout'> {
  ref: Ref<SectionList<WordModel, WordSection>>
  sections: readonly WordSection[]
  /** Without it, nothing can be picked. */
  choice?: WordChoice
  showTranslations: boolean
  pickWord: (word: WordModel) => void
  pickSection: (section: WordSection) => void
  openWord: (word: WordModel) => void
}

/** Words by subtopic, each with a box to pick it. */
export function WordList({ choice, showTranslations, pickWord, pickSection, openWord, ...list }: Props) {
  const { colorPrimary } = useStore()
  const boxOf = (word: WordModel) =>
    choice && (isClosed(choice, word) ? 'closed' : isPicked(choice, word) ? 'all' : 'none')
  return (
    <SectionList
      {...list}
      keyExtractor={(word) => String(word.getId())}
      stickySectionHeadersEnabled={false}
      contentContainerStyle={{ paddingBottom: START_AREA_HEIGHT }}
      renderSectionHeader={({ section }) => {
        const box = choice && sectionBox(choice, section)
        return (
          <SectionHeader
            section={section}
            room={choice ? BESIDE_BOX : NAME}
            showProgress={section.progress > 1 || !choice}
          >
            {box && <CheckBox state={box} label={section.title} onPress={() => pickSection(section)} />}
          </SectionHeader>
        )
      }}
      renderItem={({ item }) => (
        <WordRow
          word={item}
          showTranslations={showTranslations}
          box={boxOf(item)}
          colorPrimary={colorPrimary}
          onBox={pickWord}
          onPress={openWord}
        />
      )}
    />
  )
}

interface SectionHeaderProps {
  section: WordSection
  /** How much room its name has. */
  room: typeof NAME
  showProgress: boolean
  children: ReactNode
}

function SectionHeader({ section, room, showProgress, children }: SectionHeaderProps) {
  const { colorPrimary } = useStore()
  const { title, progress, maxProgress } = section
  return (
    <View style={styles.header}>
      <View style={{ flex: 1 }}>
        <HeadingSmall text={title} style={sized(fitText(title, FONT_SIZES_REDESIGN.HEADLINE_SMALL, room))} />
        {showProgress && (
          <View style={styles.progress}>
            <Image source={STARS} resizeMode="contain" style={styles.stars} />
            <BoldText text={String(progress)} />
            <View style={styles.bar}>
              <ProgressBar fill={progress / maxProgress} color={colorPrimary} backgroundColor={COLORS.WHITE} />
            </View>
          </View>
        )}
      </View>
      {children}
    </View>
  )
}

const STARS = require('../../assets/img/category_stars.png')
const { COLORS, FONT_SIZES_REDESIGN, HORIZONTAL_PADDING, PADDING_LARGE, WINDOW_WIDTH } = StyleConstants
/** Above the progress. */
const NAME = { width: WINDOW_WIDTH - 2 * PADDING_LARGE, height: 40 }
const BESIDE_BOX = { ...NAME, width: WINDOW_WIDTH - 2 * HORIZONTAL_PADDING - BOX }

const styles = StyleSheet.create({
  header: {
    height: SECTION_HEADER_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: HORIZONTAL_PADDING,
    backgroundColor: COLORS.LIGHT_GREY_1,
  },
  progress: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 4 },
  stars: { width: 25, height: 20 },
  bar: { flex: 1 },
})
