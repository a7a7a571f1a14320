import type {
  DescriptiveScaleLevelFields,
  DescriptiveScaleTemplateFields,
} from '#/school/scales/fragments.generated'

/** The server's records, under the names by which the screens know them. */
export type DescriptiveScaleTemplateItem = DescriptiveScaleTemplateFields
export type DescriptiveScaleLevelItem = DescriptiveScaleLevelFields
