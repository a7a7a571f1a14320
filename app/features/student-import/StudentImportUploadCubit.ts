import {StudentCustomFieldRepository} from '#/features/custom-fields/StudentCustomFieldRepository'
import type {CustomFieldDefinition} from '#/features/custom-fields/StudentCustomFieldsCubit'
import type {StudentImportMappingFields} from '#/features/student-import/fragments.generated'
import {type ImportMapping, mappingInput} from '#/features/student-import/importMapping'
import {StudentImportRepository} from '#/features/student-import/StudentImportRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface StudentImportMappingState {
  /** The file's first rows. */
  readonly preview: readonly (readonly string[])[]
  /** The mapping of the last file. */
  readonly saved: StudentImportMappingFields | null
  readonly customFields: readonly CustomFieldDefinition[]
}

/** The data for choosing the fields of a file's columns. */
export class StudentImportUploadCubit extends LoadingHolder<StudentImportMappingState> {
  constructor(
    private readonly repository = service(StudentImportRepository),
    private readonly fields = service(StudentCustomFieldRepository),
  ) {
    super({preview: [], saved: null, customFields: []})
  }

  loadColumns(fileId: string) {
    return Promise.all([
      this.load('preview', () => this.repository.headerPreview(fileId), fileId),
      this.load('saved', () => this.repository.getMapping()),
      this.load('customFields', () => this.fields.loadStudentCustomFields()),
    ])
  }

  /** Keeps the mapping for the next file too, and has the server read this one by it. */
  saveAndStage(fileId: string, mapping: ImportMapping) {
    return this.change(async () => {
      await this.repository.setMapping(mappingInput(mapping))
      return this.repository.create(fileId)
    })
  }
}
