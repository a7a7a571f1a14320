import assert from 'node:assert/strict'
import {readdirSync, readFileSync} from 'node:fs'
import path from 'node:path'
import {startSchoolServer} from '../school-server/SchoolServer'
import {demoPassword} from '../school-server/sample/demoAccounts'
import {buildForPhone} from './phone/buildForPhone'
import type {System} from './phone/systems'
import {VirtualPhone} from './phone/VirtualPhone'

const system: System = process.argv.includes('ios') ? 'ios' : 'android'
const program = await buildForPhone(system)
const school = await startSchoolServer()
const phone = new VirtualPhone(program, school.url, system)

await phone.see('سجّل الدخول برقم هاتفك')
await phone.tap('الدخول بكلمة المرور')
if (system === 'ios') {
  // An iPhone has no button for it.
  await phone.swipeBack()
  await phone.see('سجّل الدخول برقم هاتفك')
  await phone.tap('الدخول بكلمة المرور')
}
await phone.type('البريد الإلكتروني أو رقم الهاتف', 'owner@school.example')
await phone.type('كلمة المرور', demoPassword)
await phone.tap('تسجيل الدخول')
await phone.see('نظرة عامة')

const pages = supervisorPages()
for (const page of pages) await phone.open(page)

// Letters were lost here once: a phone tells of each one and of the caret behind it in the same moment.
await phone.open('/supervisor/notifications/create')
assert.equal(await phone.type('النص', 'مرحباً بكم'), 'مرحباً بكم')

// A photo's way to a colleague, and from there among one's own, leads through most of what only phones have.
await phone.open('/supervisor/messages')
await phone.tap(/^الكادر/)
await phone.tap(/رنا النجار/)
await phone.tap('إضافة صور أو ملفات')
await phone.tap(/^صور وفيديو/)
await phone.tap('إرسال')
await phone.tap('صورة: 1 من 1')
await phone.tap('حفظ في معرض الجهاز')
await phone.see('تم الحفظ في معرض الجهاز')
assert.equal(phone.photos.held, 0, 'Decoded photos stay in the memory.')

console.log(
  `The phone version starts, signs in, keeps what is typed, sends a photo and opens ${pages.length} pages.`,
)
process.exit()

/** A page that needs a record leads to the one where it is chosen. */
function supervisorPages(): readonly string[] {
  const files = readdirSync('app/features', {recursive: true, encoding: 'utf8'})
  return files
    .filter(file => path.basename(file) === 'routes.ts')
    .flatMap(
      file =>
        readFileSync(path.join('app/features', file), 'utf8').match(/(?<=path: ')\/supervisor\S+(?=')/g) ??
        [],
    )
}
