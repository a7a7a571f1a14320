/** Where the device keeps secrets, apart from its settings and its backups. */
export interface SecureStorage {
  read(key: string): Promise<string | undefined>
  write(key: string, secret: string): Promise<void>
  remove(key: string): Promise<void>
  /** Leaves an empty secret, of which other windows hear. */
  wipe(key: string): Promise<void>
  /** Where several windows share it: tells what another one has written there, or removed. */
  listen(key: string, onChange: (secret: string | undefined) => void): () => void
}
