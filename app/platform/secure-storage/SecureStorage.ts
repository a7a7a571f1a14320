/** Where the device keeps secrets, apart from its settings and its backups. */
export interface SecureStorage {
  read(key: string): Promise<string | undefined>
  write(key: string, secret: string): Promise<void>
  remove(key: string): Promise<void>
}
