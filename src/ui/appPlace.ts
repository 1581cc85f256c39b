// A module of its own, as the web app's start does without its twin.
export { fillWindow, getAppPlace } from './windowMetrics'
