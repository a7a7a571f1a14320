import {type ChildProcess, spawn} from 'node:child_process'

/** Runs Expo's own command without questions, network or reports of use. */
export function runExpo(args: readonly string[], settings: Record<string, string> = {}): ChildProcess {
  return spawn(process.execPath, ['node_modules/expo/bin/cli', ...args], {
    env: {...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', ...settings},
    stdio: ['ignore', 'pipe', 'pipe'],
  })
}
