import { View } from 'react-native'
import { t } from '#/texts/texts'
import { SegmentedControl } from '#/ui/buttons/SegmentedControl'
import { CourseImage } from '#/ui/courses/CourseImage'
import { CourseInformationDetailed } from '#/ui/courses/CourseInformationDetailed'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { FlowContainerHorizontal } from '#/ui/layout/FlowContainerHorizontal'
import { AppIcon } from '#/ui/pictures/AppIcon'
import { Icon } from '#/ui/pictures/Icon'
import { ICONS, type IconName } from '#/ui/pictures/icons'
import { Loading } from '#/ui/progress/Loading'
import { Progress } from '#/ui/progress/Progress'
import { ProgressBar } from '#/ui/progress/ProgressBar'
import { ProgressCircle } from '#/ui/progress/ProgressCircle'
import { SmallText } from '#/ui/texts/SmallText'
import { color, type Group, noop, pendingPicture, picture } from './samples'

export const courses = {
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
} satisfies Group
