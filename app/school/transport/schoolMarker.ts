import {markerImage} from '#/components/map/mapLayers'
import {graduationCapIcon} from '#/icons/graduationCapIcon'

export const schoolColor = '#3F51B5'

/** The school, as every map of the buses shows it. */
export const schoolMarker = markerImage(graduationCapIcon, schoolColor)
