import path from 'node:path'
import type {ConfigContext, ExpoConfig} from 'expo/config'
import {version} from './app/version.json'

/**
 * What a build takes from its surroundings; all else stands in app.json.
 * Messages reach a closed program only by the push project that PUSH_PROJECT_FILE names.
 * Corrected code is taken only from CODE_UPDATES_URL, and only when signed for the given certificate.
 */
export default ({config, projectRoot}: ConfigContext): ExpoConfig => {
  const {
    CODE_UPDATES_URL: url,
    CODE_UPDATES_CERTIFICATE: certificate,
    PUSH_PROJECT_FILE: googleServicesFile,
  } = process.env
  if (url && !certificate) throw new Error('CODE_UPDATES_URL needs CODE_UPDATES_CERTIFICATE beside it')
  const updates = {
    url,
    checkAutomatically: 'NEVER',
    // Expo looks for it from the project's folder on, also when it is told a full address.
    codeSigningCertificate: certificate && path.relative(projectRoot, certificate),
    codeSigningMetadata: {keyid: 'main', alg: 'rsa-v1_5-sha256'},
  }
  // Stores and phones take a program for newer by this number alone: 1.2.3 has 10203.
  const versionCode = version.split('.').reduce((code, part) => code * 100 + Number(part), 0)
  return {
    ...(config as ExpoConfig),
    version,
    android: {...config.android, versionCode, ...(googleServicesFile && {googleServicesFile})},
    runtimeVersion: {policy: 'appVersion'},
    updates: (url ? updates : {enabled: false}) as NonNullable<ExpoConfig['updates']>,
  }
}
