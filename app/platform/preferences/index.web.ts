import {createPreferences} from '#/platform/preferences/createPreferences'

export const preferences = createPreferences({
  readAll: async () => Object.entries({...localStorage}),
  write: async (key, text) => localStorage.setItem(key, text),
  remove: async key => localStorage.removeItem(key),
  listen(onChange) {
    addEventListener('storage', ({key, newValue}) => key !== null && onChange(key, newValue ?? undefined))
  },
})
