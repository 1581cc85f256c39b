export type DeviceState = 'active' | 'inactive' | 'background'
export type Orientation = 'portrait' | 'landscape' | 'all'
