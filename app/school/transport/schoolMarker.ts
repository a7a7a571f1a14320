import {markerImage} from '#/components/map/mapLayers'
import {graduationCapIcon} from '#/icons/graduationCapIcon'

export const schoolColor = '#3F51B5'

/** The school's marker on all maps of the buses. */
export const schoolMarker = markerImage(graduationCapIcon, schoolColor)
