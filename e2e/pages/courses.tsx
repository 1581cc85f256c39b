// The whole app, and the import of a course's words by itself, to compare a new course with.
import { ContentLoader } from '#/content/ContentLoader'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import '../../index'

const loaders: ContentLoader[] = []
const { setUser } = ContentLoader.prototype
ContentLoader.prototype.setUser = function (user) {
  loaders.push(this)
  setUser.call(this, user)
}

Object.assign(globalThis, {
  /** Returns the duration in ms. */
  async importWords(language: string, title: string) {
    const begin = performance.now()
    await loaders[0].loadCourseInitially(UserLanguageModel.createFromParams(0, language, title, 0, 0), true)
    return performance.now() - begin
  },
})
