import type {DocumentLook} from '#/platform/document/DocumentLook'

/** Only a browser has a document around the program. */
export function useDocument(_look: DocumentLook): void {}

export function setDocumentTitle(_title: string): void {}
