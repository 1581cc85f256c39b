import { ContentLoaderComponent } from '#/accounts/ContentLoaderComponent'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { useStore } from '#/core/useStore'

/** Shown in place of a course whose download was cut off. Continues it, also when a lost connection is back. */
export function UnfinishedDownload({ course }: { course: UserLanguageModel }) {
  const store = useStore()
  return (
    <ContentLoaderComponent
      key={course.getLanguage() + course.getTitle()}
      store={store}
      userLanguages={[course]}
      goOn={() => store.showCourses(store.user)}
    />
  )
}
