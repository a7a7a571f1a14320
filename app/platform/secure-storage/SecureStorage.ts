/** Where the device keeps secrets, apart from its settings and its backups. */
export interface SecureStorage {
  read(key: string): Promise<string | undefined>
  write(key: string, secret: string): Promise<void>
  remove(key: string): Promise<void>
  /** Removes what is of no use any more. Other windows hear of an empty secret. */
  wipe(key: string): Promise<void>
  /** Where several windows share it: tells what another one has written there, or removed. */
  listen(key: string, onChange: (secret: string | undefined) => void): () => void
}
