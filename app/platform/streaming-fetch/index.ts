import {fetch} from 'expo/fetch'

/** Gives an answer's body as it arrives, which the phones' usual `fetch` does not. */
export const streamingFetch = fetch
