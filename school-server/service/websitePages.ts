const pageOf = (text: string) =>
  `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width">
  <p dir="auto" style="margin: 32px; font: 18px sans-serif">${text}</p>`

/** Stands in for the pages of a school's website. */
export const websitePages: {readonly [path: string]: string | undefined} = {
  '/privacy': pageOf('هنا تكون سياسة الخصوصية على موقع المدرسة.'),
  '/terms': pageOf('هنا تكون شروط الاستخدام على موقع المدرسة.'),
  '/en/privacy': pageOf('Here the school’s website has its privacy policy.'),
  '/en/terms': pageOf('Here the school’s website has its terms of use.'),
}
