// A module of its own, so that the web app's start needn't load the web's `windowMetrics`.
export { fillWindow, getAppPlace } from './windowMetrics'
