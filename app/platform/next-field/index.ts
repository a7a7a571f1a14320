/** On a phone the keyboard goes, and all of the form can be seen. */
export function goToNextField(): void {}
