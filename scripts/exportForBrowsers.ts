import {exportProgram} from './exportProgram'

/** Builds the browser version as it ships, or in the same way another entry than the program's. */
export const exportForBrowsers = (folder: string, entry?: string): Promise<void> =>
  exportProgram('web', folder, entry ? {PROGRAM_ENTRY: entry} : {})
