import { chooseFiles, openDocument, saveDocument } from './files'
import { system } from './system'

export type { ChosenFile, FileChoice, FileSource } from './files'
export { dropFile, fileDialog, keepFile, readFile, useFileUrl } from './files'
export type { SystemInfo } from './system'

/** What only a phone can do; a browser does it as far as it can. */
export const phone = { system, chooseFiles, openDocument, saveDocument }
