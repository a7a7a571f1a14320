import type {IconShape} from '#/components/Icon'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {booksIcon} from '#/icons/booksIcon'
import {buildingsIcon} from '#/icons/buildingsIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {chartBarIcon} from '#/icons/chartBarIcon'
import {confettiIcon} from '#/icons/confettiIcon'
import {examIcon} from '#/icons/examIcon'
import {firstAidKitIcon} from '#/icons/firstAidKitIcon'
import {flagIcon} from '#/icons/flagIcon'
import {handCoinsIcon} from '#/icons/handCoinsIcon'
import {handHeartIcon} from '#/icons/handHeartIcon'
import {houseIcon} from '#/icons/houseIcon'
import {identificationCardIcon} from '#/icons/identificationCardIcon'
import {imagesIcon} from '#/icons/imagesIcon'
import {lightbulbIcon} from '#/icons/lightbulbIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {newspaperIcon} from '#/icons/newspaperIcon'
import {noteIcon} from '#/icons/noteIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {smileyIcon} from '#/icons/smileyIcon'
import {starIcon} from '#/icons/starIcon'
import {sunHorizonIcon} from '#/icons/sunHorizonIcon'
import {targetIcon} from '#/icons/targetIcon'
import {trophyIcon} from '#/icons/trophyIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'

type ModuleIcon = readonly [
  icon: IconShape,
  color: 'brand' | 'indigo' | 'success' | 'warmAccent',
  labelKey: string,
]

/** The icons to choose from, by the key under which the server knows them, in the order in which they are offered. */
export const moduleIcons: {readonly [iconKey: string]: ModuleIcon} = {
  preset_note: [noteIcon, 'indigo', 'customTypes.preset.NOTE'],
  preset_star: [starIcon, 'warmAccent', 'customTypes.preset.STAR'],
  preset_flag: [flagIcon, 'success', 'customTypes.preset.FLAG'],
  preset_megaphone: [megaphoneSimpleIcon, 'brand', 'customTypes.preset.MEGAPHONE'],
  preset_lightbulb: [lightbulbIcon, 'warmAccent', 'customTypes.preset.LIGHTBULB'],
  subjects: [booksIcon, 'indigo', 'module.SUBJECTS'],
  books: [bookOpenIcon, 'brand', 'module.BOOKS'],
  assessments: [examIcon, 'warmAccent', 'module.ASSESSMENTS'],
  attendance: [userCheckIcon, 'success', 'module.ATTENDANCE'],
  student_day: [sunHorizonIcon, 'warmAccent', 'module.STUDENT_DAY'],
  weekly_schedule: [calendarDotsIcon, 'brand', 'module.TIMETABLE'],
  gallery: [imagesIcon, 'indigo', 'module.GALLERY'],
  behavior: [smileyIcon, 'success', 'module.BEHAVIOR'],
  notes_skills: [notePencilIcon, 'indigo', 'module.NOTES_SKILLS'],
  marksheet: [chartBarIcon, 'brand', 'module.MARKS'],
  tuition: [handCoinsIcon, 'warmAccent', 'module.FEES'],
  emergency: [firstAidKitIcon, 'success', 'module.EMERGENCY_CONTACTS'],
  home_location: [houseIcon, 'brand', 'module.HOME_LOCATION'],
  student_info: [identificationCardIcon, 'indigo', 'module.STUDENT_INFO'],
  school_info: [buildingsIcon, 'brand', 'module.SCHOOL_INFO'],
  week_summary: [newspaperIcon, 'indigo', 'module.WEEK_SUMMARY'],
  achievements: [trophyIcon, 'warmAccent', 'module.ACHIEVEMENTS'],
  events: [confettiIcon, 'success', 'module.EVENTS'],
  home_positives: [handHeartIcon, 'success', 'module.HOME_POSITIVES'],
  challenges: [targetIcon, 'indigo', 'module.CHALLENGES'],
}

export const moduleIconKeys = Object.keys(moduleIcons)

/** The usual icon of a built-in module. */
export const moduleIconKey = (module: string): string | undefined =>
  moduleIconKeys.find(key => moduleIconLabelKey(key) === `module.${module}`)

/** The key of a built-in module's own name. An unknown module is called by its own key. */
export const moduleLabelKey = (module: string): string =>
  moduleIconKey(module) ? `module.${module}` : module

/** An unknown icon is called by its key, too. */
export const moduleIconLabelKey = (iconKey: string): string => moduleIcons[iconKey]?.[2] ?? iconKey
