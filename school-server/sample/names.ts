import type {Random} from './Random'

const words = (text: string) => text.trim().split(/\s+/)

const men = words(`
  أحمد محمد عمر خالد يوسف إبراهيم حسن حسين علي سامر باسل رامي زيد كريم ليث مازن نزار وائل أنس فراس طارق جاد
  إياد مجد تيم هادي سليم بشار غيث ورد قصي عبيدة حمزة ياسين آدم نور كنان شادي عمار مهند`)

const women = words(`
  فاطمة مريم سارة ليلى نور هبة رنا ريم دانا لين جنى تالا سلمى رغد آية شهد بتول زينب أمل منى هناء سمر غادة
  ندى لمى روان يارا ميس جودي سيلين حلا ماسة لارا نايا تيماء إسراء ولاء بيان أسيل رؤى`)

const families = words(`
  الخطيب الحلبي الشامي المصري العلي الأحمد الحسن النجار الحداد الصباغ القاسم الدرويش البيطار الحمصي العمر
  الرفاعي السيد الطويل الكردي اليوسف المحمد الشيخ العطار الزعبي الصالح الحموي الجندي الخوري الأسعد قباني
  مارديني عرنوس دياب شحادة بركات حيدر سلوم عيسى منصور طعمة`)

export type Gender = 'FEMALE' | 'MALE'

export const firstName = (random: Random, gender: Gender) => random.pick(gender === 'MALE' ? men : women)

export const familyName = (random: Random) => random.pick(families)
