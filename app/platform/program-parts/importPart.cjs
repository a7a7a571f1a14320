/**
 * The bundler's form of `import()`. A part of the program comes in several files, some of which it shares with others.
 * It runs only once all of them are there, whatever their order: a part that fails then fails for good.
 */
module.exports = async (moduleId, filesOf) => {
  const files = filesOf?.[moduleId]?.split(' ') ?? []
  await Promise.all(files.map(file => globalThis.__loadBundleAsync(file)))
  return require.importAll(moduleId)
}
