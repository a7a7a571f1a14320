/*
 * Shows the shared components on one scrolling page, filled with sample content in Arabic or
 * English. `CatalogueScreen` stacks the sections, and each section keeps its own state, so what is
 * typed or chosen in one does not reach another. Texts go through `useSay`, which picks the
 * language anew on each render, while colours come from the theme through `useColors`. Controls
 * that only need to be seen get the shared empty handler; the others write to the state of their
 * section, and in `Floating` they open something above the page.
 */
import {type ReactNode, useState} from 'react'
import {ScrollView, View} from 'react-native'
import {Button} from '#/components/Button'
import {CheckRow} from '#/components/CheckRow'
import {CountButton} from '#/components/CountButton'
import {EditDeleteButtons} from '#/components/EditDeleteButtons'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {EmptyListView} from '#/components/EmptyListView'
import {EmptyStateView} from '#/components/EmptyStateView'
import {EntryCard} from '#/components/EntryCard'
import {ErrorNotice} from '#/components/ErrorNotice'
import {FilterPill} from '#/components/FilterPill'
import {FoldingSection} from '#/components/FoldingSection'
import {FrozenColumnTable} from '#/components/FrozenColumnTable'
import {showLoadingOverlay} from '#/components/floating/loadingOverlay'
import {openSheet} from '#/components/floating/openSheet'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showInAppBanner} from '#/components/floating/showInAppBanner'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {HeaderCard} from '#/components/HeaderCard'
import {HighlightFrame} from '#/components/HighlightFrame'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {IconInfoCard} from '#/components/IconInfoCard'
import {IconLine} from '#/components/IconLine'
import {IconTile} from '#/components/IconTile'
import {InfoRow} from '#/components/InfoRow'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {LanguageToggleButton} from '#/components/LanguageToggleButton'
import {MarkedCard} from '#/components/MarkedCard'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {NavigationTile} from '#/components/NavigationTile'
import {NumberField} from '#/components/NumberField'
import {OneTimeCodeField} from '#/components/OneTimeCodeField'
import {OwnKindCard} from '#/components/OwnKindCard'
import {PasswordField} from '#/components/PasswordField'
import {PersonRow} from '#/components/PersonRow'
import {PhoneField} from '#/components/PhoneField'
import {PickerSheet} from '#/components/PickerSheet'
import {PillRow} from '#/components/PillRow'
import {ProgressRing} from '#/components/ProgressRing'
import {RejectApproveButtons} from '#/components/RejectApproveButtons'
import {ReorderableList} from '#/components/ReorderableList'
import {ReorderHint} from '#/components/ReorderHint'
import {ResponsiveGrid} from '#/components/ResponsiveGrid'
import {MarkupTextView} from '#/components/rich-text/MarkupTextView'
import {RichBodyField} from '#/components/rich-text/RichBodyField'
import {RichTextController} from '#/components/rich-text/RichTextController'
import {Screen} from '#/components/Screen'
import {SearchField} from '#/components/SearchField'
import {SectionHeader} from '#/components/SectionHeader'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SelectionField} from '#/components/SelectionField'
import {SkeletonList} from '#/components/SkeletonList'
import {StarRatingRow} from '#/components/StarRatingRow'
import {StatTile} from '#/components/StatTile'
import {StatusChip} from '#/components/StatusChip'
import {Stepper} from '#/components/Stepper'
import {SummaryBanner} from '#/components/SummaryBanner'
import {SurfaceCard} from '#/components/SurfaceCard'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {SecondsField} from '#/features/school-settings/SecondsField'
import {SwitchNumberRow} from '#/features/school-settings/SwitchNumberRow'
import {busIcon} from '#/icons/busIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {clockIcon} from '#/icons/clockIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {trashIcon} from '#/icons/trashIcon'
import {userIcon} from '#/icons/userIcon'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import {xCircleIcon} from '#/icons/xCircleIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {moved} from '#/state/moved'
import {useOwnHolder, usePage} from '#/state/useHolder'

/**
 * Stands in wherever a component wants a handler but the sample has nothing to do. It is not the
 * same as leaving the handler out: `Choices` passes it or `undefined` to show a pill with and
 * without `onClear`.
 */
const nothing = () => {}

/** Sample texts stand here in both languages: they are none of the program's own. */
function useSay() {
  // The returned function is bound to the language of this render, so texts follow a switch as
  // soon as the section renders again. Any language other than "ar" gets the English text.
  const {language} = useTexts()
  return (arabic: string, english: string) => (language === 'ar' ? arabic : english)
}

/**
 * The toggle in the header lets both languages be compared in place. The content fills a narrow
 * window but stops at 640 and is centred: a window 1000 wide leaves 180 free on either side.
 * Sections are spaced by the `gap` of the scroll view, so a section that returns a fragment has
 * each of its children spaced like a section.
 */
export function CatalogueScreen() {
  const say = useSay()
  return (
    <Screen title={say('المكوّنات', 'Components')} actions={<LanguageToggleButton />}>
      <ScrollView
        contentContainerStyle={{padding: 16, gap: 16, width: '100%', maxWidth: 640, alignSelf: 'center'}}
      >
        <Fields />
        <Choices />
        <Limits />
        <Cards />
        <Rows />
        <Order />
        <Table />
        <Written />
        <Notices />
        <Floating />
      </ScrollView>
    </Screen>
  )
}

/**
 * Puts the fields side by side in different conditions: filled, empty, required, with an error,
 * with several lines. The error of the phone field is a constant and stays whatever is typed, and
 * the note field is handed an empty value on each render because its handler stores nothing.
 */
function Fields() {
  const say = useSay()
  const colors = useColors()
  // The sample name only seeds the state on the first render. After a switch of language the label
  // changes, but the name stays as it was first chosen or last typed.
  const [name, setName] = useState(say('ليلى الأحمد', 'Layla Al-Ahmad'))
  const [phone, setPhone] = useState('')
  const [code, setCode] = useState('12')
  const [secret, setSecret] = useState('school')
  // Kept as text, not as a number, so a half-typed entry such as "7." can be held without being
  // changed by a conversion.
  const [mark, setMark] = useState('7.5')
  // Used three times below: as the hint of a selection field with no value, as the start of the
  // value "Grade 5" in the next one, and as the label of the action in the empty state. The two
  // selection fields thus show the same control before and after a choice.
  const grade = say('الصف', 'Grade')
  return (
    <SectionHeader title={say('حقول', 'Fields')}>
      <TextField value={name} onChange={setName} label={say('الاسم', 'Name')} isRequired />
      <PhoneField value={phone} onChange={setPhone} error={say('أدخل رقم الهاتف', 'Phone is required')} />
      <PasswordField value={secret} onChange={setSecret} label={say('كلمة المرور', 'Password')} />
      <NumberField value={mark} onChange={setMark} label={say('العلامة', 'Mark')} hasFraction />
      <TextField value="" onChange={nothing} hint={say('ملاحظة', 'Note')} lines={3} />
      <OneTimeCodeField value={code} onChange={setCode} isEnabled onCompleted={nothing} />
      <SelectionField value={undefined} hint={grade} icon={graduationCapIcon} onPress={nothing} />
      <SelectionField value={`${grade} 5`} icon={graduationCapIcon} onPress={nothing} />
      <SearchField hint={say('ابحث بالاسم', 'Search by name')} onChange={nothing} />
      <EmptyStateView message={say('لا توجد صفوف', 'No grades')} actionLabel={grade} onAction={nothing} />
      <TintedNoticeRow
        icon={warningCircleIcon}
        color={colors.error}
        text={say('حصتان في وقت واحد', 'Two lessons at once')}
      />
      <IconLine text={say('يراها أولياء الأمور أيضاً', 'Parents see it too')} />
      <FoldingSection icon={busIcon} title={say('الحافلة', 'Bus')} summary={say('اختياري', 'Optional')}>
        <IconLine icon={clockIcon} variant="label" text="07:30" />
      </FoldingSection>
    </SectionHeader>
  )
}

/**
 * A single `chosen` value feeds the three segmented controls and the row of pills. Pressing
 * "Buses" in any of them sets it to 2, and all four show the change together.
 */
function Choices() {
  const say = useSay()
  const [chosen, setChosen] = useState(0)
  // `value` is what gets stored in `chosen` and also serves as the key of a pill, so the numbers
  // must stay distinct. The pills take only value and label; the icons are for the segmented
  // controls.
  const options = [
    {value: 0, label: say('طلاب', 'Students'), icon: graduationCapIcon},
    {value: 1, label: say('معلمون', 'Teachers'), icon: userIcon},
    {value: 2, label: say('حافلات', 'Buses'), icon: busIcon},
  ]
  // The same control is drawn at its natural width, then at 240 and 200, to see how three labels
  // with icons cope with less and less room. The pills get 240 as well. Only the one with value 1
  // has an `onClear`, which shows both forms of a pill in one row.
  return (
    <SectionHeader title={say('اختيارات', 'Choices')}>
      {[undefined, 240, 200].map(width => (
        <View key={width} style={{width}}>
          <SegmentedChoice
            label={say('اختيارات', 'Choices')}
            options={options}
            value={chosen}
            onChange={setChosen}
          />
        </View>
      ))}
      <View style={{width: 240}}>
        <PillRow>
          {options.map(({value, label}) => (
            <FilterPill
              key={value}
              label={label}
              isSelected={value === chosen}
              onPress={() => setChosen(value)}
              onClear={value === 1 ? nothing : undefined}
            />
          ))}
        </PillRow>
      </View>
    </SectionHeader>
  )
}

/**
 * The switch and the number are two separate states, so turning the limit off leaves the typed
 * speed alone: "70" is still there when it is turned on again. The seconds field below is fixed at
 * "20" and stores no changes.
 */
function Limits() {
  const say = useSay()
  const [isLimited, setIsLimited] = useState(true)
  const [speed, setSpeed] = useState('70')
  return (
    <SectionHeader title={say('حدود', 'Limits')}>
      <SwitchNumberRow
        icon={busIcon}
        title={say('السرعة القصوى', 'Speed limit')}
        unit={say('كم/سا', 'km/h')}
        value={isLimited}
        onChange={setIsLimited}
        number={speed}
        onNumberChange={setSpeed}
      />
      <SecondsField
        label={say('مدة التجاوز', 'Time above it')}
        help={say('بعد هذه المدة يُبلَّغ عن التجاوز', 'Speeding is reported after this time')}
        value="20"
        onChange={nothing}
      />
    </SectionHeader>
  )
}

/**
 * Holds no state: the figures, the rating and the highlight are constants, so this section looks
 * the same after any press. Changes come only from the language and the theme.
 */
function Cards() {
  const say = useSay()
  const colors = useColors()
  // Shared shape of a menu entry, with the second one marked as destructive so that both looks
  // appear in the same menu. The list is built inside the component because its labels depend on
  // the language.
  const menu = [
    {icon: pencilSimpleIcon, label: say('تعديل', 'Edit'), onPress: nothing},
    {icon: trashIcon, label: say('حذف', 'Delete'), onPress: nothing, isDestructive: true},
  ]
  // The first surface card is pressable as a whole and also carries a menu button in `trailing`,
  // which shows one press target inside another. The rating of 3.5 is there to show a star that is
  // only half earned. In the grid, the blood group is both text and key, so the groups must not
  // repeat.
  return (
    <>
      <HeaderCard
        icon={busIcon}
        title={say('النقل المدرسي', 'Transport')}
        subtitle={say('الحافلات', 'Buses')}
      />
      <SummaryBanner icon={busIcon} count={24} label={say('الحافلات', 'Buses')} />
      <View style={{flexDirection: 'row', gap: 8}}>
        <StatTile value="412" label={say('حضور', 'Present')} icon={checkCircleIcon} color={colors.success} />
        <StatTile value="9" label={say('تأخّر', 'Late')} icon={clockIcon} color={colors.warning} />
        <StatTile value="17" label={say('غياب', 'Absent')} icon={xCircleIcon} color={colors.error} />
      </View>
      <SurfaceCard onPress={nothing} trailing={<MoreOptionsButton items={menu} />}>
        <Line>
          <InitialsAvatar name={say('ليلى', 'Layla')} radius={20} />
          <StatusChip label={say('حضور', 'Present')} color={colors.success} icon={checkCircleIcon} />
          <StatusChip label={say('غياب', 'Absent')} color={colors.error} isDense />
          <StarRatingRow rating={3.5} size={18} label="3.5" />
        </Line>
      </SurfaceCard>
      <MarkedCard color={colors.indigo}>
        <Text>{say('الخط يدل على النوع', 'The line tells the kind')}</Text>
      </MarkedCard>
      <HighlightFrame isHighlighted>
        <SurfaceCard>
          <Text>{say('هذه البطاقة مقصودة', 'This card is meant')}</Text>
        </SurfaceCard>
      </HighlightFrame>
      <ResponsiveGrid>
        {['A', 'B', 'AB', 'O'].map(group => (
          <SurfaceCard key={group} padding={8} style={{flex: 1, alignItems: 'center'}}>
            <Text>{group}</Text>
          </SurfaceCard>
        ))}
      </ResponsiveGrid>
      <NavigationTile icon={userIcon} title={say('اختر طالبًا', 'Select Student')} onPress={nothing} />
    </>
  )
}

/**
 * Two states tie several rows together. `isOn` is shown and changed by the switch row, the check
 * row and the card with `onActivate`, so each of them flips the other two. `count` belongs to the
 * stepper and is also handed to the count button.
 */
function Rows() {
  const say = useSay()
  const colors = useColors()
  const [isOn, setIsOn] = useState(true)
  // Starts inside the limits of 1 and 9 given to the stepper. One step up from 3 makes both the
  // stepper and the count button show 4.
  const [count, setCount] = useState(3)
  const layla = say('ليلى الأحمد', 'Layla Al-Ahmad')
  const grade = say('الصف الخامس — أ', 'Fifth grade — A')
  // The same pair of handlers is spread into `EditDeleteButtons` and `EditDeleteMenu`, so the two
  // ways of offering the same actions stand next to each other.
  const change = {onEdit: nothing, onDelete: nothing}
  // `handle` is null because this card stands alone and not in a list that can be reordered. The
  // ring takes a share between 0 and 1, while the number inside it is plain text: 0.7 and "70" are
  // written separately and have to be changed together.
  return (
    <SectionHeader title={say('سطور', 'Rows')}>
      <PersonRow name={layla} detail={grade} onPress={nothing}>
        <Icon icon={checkCircleIcon} color={colors.asText(colors.brand)} />
      </PersonRow>
      <EntryCard
        icon={graduationCapIcon}
        title={grade}
        detail={say('حتى الفصل الثاني', 'Until term 2')}
        onRemove={nothing}
      />
      <InfoRow icon={userIcon} label={say('ولي الأمر', 'Parent')} value={layla} isVerified />
      <SwitchRow
        icon={busIcon}
        title={say('تأتي بالحافلة', 'Comes by bus')}
        value={isOn}
        onChange={setIsOn}
      />
      <CheckRow title={say('رحلة الذهاب', 'Trip to school')} value={isOn} onChange={setIsOn} />
      <Stepper label={say('كم مرة', 'How often')} value={count} from={1} to={9} onChange={setCount} />
      <OwnKindCard
        name={say('زمرة الدم', 'Blood type')}
        isActive={isOn}
        handle={null}
        picture={<IconTile icon={pencilSimpleIcon} />}
        detail={say('نص قصير', 'Short text')}
        onEdit={nothing}
        onActivate={setIsOn}
        deleteQuestion={say('هل تريد حذفه؟', 'Delete it?')}
        onDelete={nothing}
      />
      <Line>
        <ProgressRing share={0.7} size={44} color={colors.brand}>
          <Text variant="label">70</Text>
        </ProgressRing>
        <CountButton icon={clockIcon} label={say('بانتظارك', 'Waiting')} count={count} onPress={nothing} />
        <IconButton icon={userIcon} label={layla} onPress={nothing} />
        <EditDeleteButtons {...change} />
        <EditDeleteMenu {...change} />
      </Line>
      <RejectApproveButtons onReject={nothing} onApprove={nothing} />
    </SectionHeader>
  )
}

/**
 * The list reports a move as two positions, `moved` works out the new order from them, and storing
 * its result draws the rows again. The drag handle comes from the list and is placed in `trailing`
 * by the row, so a row that leaves it out could not be dragged by it.
 */
function Order() {
  // Each letter is the item, its text and its key at once, so no letter may occur twice. The
  // `readonly` type keeps the order from being changed in place, which React would not notice.
  const [sections, setSections] = useState<readonly string[]>(['أ', 'ب', 'ج', 'د'])
  return (
    <View>
      <ReorderHint />
      <ReorderableList
        items={sections}
        keyOf={section => section}
        onMove={(from, to) => setSections(moved(sections, from, to))}
        row={(section, handle) => (
          <SurfaceCard padding={12} trailing={handle}>
            <Text>{section}</Text>
          </SurfaceCard>
        )}
      />
    </View>
  )
}

/**
 * Builds a table of four rows and nine columns, with one long name to test the width of the frozen
 * column. Pressing a row stores its index, and the next render emphasises that row alone; pressing
 * it again changes nothing.
 */
function Table() {
  const say = useSay()
  const colors = useColors()
  // Undefined until the first press. No index equals undefined, so at first no row is emphasised,
  // not even row 0.
  const [pressed, setPressed] = useState<number>()
  // `absent` gets a name of its own because the cells compare the column title with it. Both come
  // from the same render, so the comparison holds in either language.
  const [present, absent] = [say('حضور', 'Present'), say('غياب', 'Absent')]
  // Each name also becomes the `id` of its row, so the names must differ within each language.
  const names = [
    say('ليلى الأحمد', 'Layla Al-Ahmad'),
    say('عبد الرحمن محمد الخطيب', 'Abdul-Rahman Mohammad Al-Khateeb'),
    say('سامر حداد', 'Samer Haddad'),
    say('نور الهدى', 'Nour Al-Huda'),
  ]
  // Titles serve as keys for the chips too. The six numbered columns are there to make the table
  // wider than a narrow screen.
  const columns = [present, absent, say('المعدل', 'Average'), ...['1', '2', '3', '4', '5', '6']]
  // A cell under `absent` is a chip with the row index; the others are numbers from 17 to 20. Row
  // 2 in place 3 gives 6, the remainder by 4 is 2, so 19 is shown. Row 0 has 17 throughout, as its
  // product is always 0. Only the row with index 2 gets a second line, to compare rows of both
  // heights.
  return (
    <FrozenColumnTable
      cornerLabel={say('الطلاب', 'Students')}
      columns={columns}
      rows={names.map((title, index) => ({
        id: title,
        title,
        secondLine: index === 2 ? say('الشعبة أ', 'Section A') : undefined,
        isEmphasised: index === pressed,
        cells: columns.map((column, place) =>
          column === absent ? (
            <StatusChip key={column} label={`${index}`} color={colors.error} isDense />
          ) : (
            17 + ((index * place) % 4)
          ),
        ),
      }))}
      onRowPress={setPressed}
    />
  )
}

/**
 * Shows one text with many kinds of markup in full, then a text in the other language, then the
 * first text again cut to two lines with links turned off, and last an editor. The sample bodies
 * do not reach the editor, which works on its own controller.
 */
function Written() {
  const say = useSay()
  const colors = ['red', 'orange', 'green', 'blue', 'purple', 'gray']
  // Makes twelve coloured words, the six names and then the same six with "light" in front, each
  // written in its own colour: "red" becomes `{c:red}red{/c}` and later
  // `{c:lightred}lightred{/c}`.
  const inColors = [...colors, ...colors.map(name => `light${name}`)].map(name => `{c:${name}}${name}{/c}`)
  const inLight = ['yellow', 'green', 'blue', 'pink'].map(name => `{h:${name}}${name}{/h}`)
  // Both versions carry the same marks in the same order, so the two languages can be compared
  // piece by piece. A mark added to one belongs in the other as well.
  const text = say(
    'رحلة *يوم الخميس* إلى _القلعة_. ~بعشرة آلاف~ مجاناً! {u}أحضروا الماء{/u}. التفاصيل: www.school.example/trip، أو {a:tel:0112345678}اتصلوا بنا{/a}.',
    'A trip *on Thursday* to the _citadel_. ~For 10,000~ Free! {u}Bring water{/u}. More at www.school.example/trip, or {a:tel:0112345678}call us{/a}.',
  )
  // Passed as a function, so a controller is built only when the hook asks for one. Writing `new
  // RichTextController()` as the argument would build another on each render.
  const controller = useOwnHolder(() => new RichTextController())
  // The order is swapped on purpose: English stands in the Arabic place and the other way round.
  // The post is therefore always in the language the program is not using, which shows how text of
  // the opposite direction is laid out.
  const other = say('An English post in an Arabic program.', 'منشور عربي في برنامج إنكليزي.')
  // The bodies with markup begin with U+2063, a character that cannot be seen when drawn, while
  // `other` goes without it; take care not to lose it when editing. The first body ends with
  // `{h:pink}{c:red}` left open, so the view also meets marks that have no end.
  return (
    <SurfaceCard>
      <MarkupTextView
        body={`\u2063${text}\n${inColors.join(' ')}\n${inLight.join(' ')} {h:pink}{c:red}red`}
      />
      <MarkupTextView body={other} />
      <MarkupTextView
        body={`\u2063${text}`}
        numberOfLines={2}
        hasLinks={false}
        tone="muted"
        variant="label"
      />
      <RichBodyField controller={controller} label={say('النص', 'Text')} />
    </SurfaceCard>
  )
}

/**
 * Places the outcomes of a page together: success, failure, loading and nothing to show. The error
 * is created without a message, so the notice has to find its words without help from it.
 */
function Notices() {
  const say = useSay()
  return (
    <>
      <IconInfoCard
        icon={checkCircleIcon}
        title={say('تم', 'Done')}
        subtitle={say('حُفظ كل شيء', 'All is saved')}
      />
      <ErrorNotice error={new Error()} onRetry={nothing} />
      <SkeletonList count={2} />
      <EmptyListView
        message={say('لا توجد إعلانات', 'No posts')}
        actionLabel={say('إعلان', 'Post')}
        onAction={nothing}
      />
    </>
  )
}

/**
 * Each button opens something that lies above the page. The dialog and the sheet are given the
 * `page` they belong to; the banner, the snackbar and the loading overlay are called without one.
 */
function Floating() {
  const say = useSay()
  // Read here and not in the handlers, because a hook may only be called while rendering. `ask`
  // and `pick` keep hold of the result.
  const page = usePage()
  // The answer to the question is not used, so confirming deletes nothing.
  const ask = () =>
    showConfirmDialog(page, {title: say('حذف الشعبة؟', 'Delete the section?'), isDestructive: true})
  // The sheet passes in its own `close`, and each option uses it as `onPick`. Picking a section
  // therefore only shuts the sheet and stores no choice.
  const pick = () =>
    openSheet(page, close => (
      <PickerSheet
        title={say('اختر الشعبة', 'Select section')}
        icon={graduationCapIcon}
        emptyText=""
        options={['أ', 'ب', 'ج'].map(name => ({key: name, label: name, onPick: close}))}
      />
    ))
  const tell = () =>
    showInAppBanner({
      title: say('إعلان جديد', 'New post'),
      body: say('رحلة يوم الخميس', 'Trip on Thursday'),
      onPress: nothing,
    })
  // `showLoadingOverlay()` runs at once, and the function it returns is what the timer calls 1.5
  // seconds later. Without the brackets, the overlay would not appear until the time was up. The
  // timer does not depend on this component, so it still fires if the page has been left.
  const wait = () => setTimeout(showLoadingOverlay(), 1500)
  return (
    <Line>
      <Button label={say('سؤال', 'Dialog')} look="tinted" onPress={ask} />
      <Button label={say('قائمة', 'Sheet')} look="tinted" onPress={pick} />
      <Button
        label={say('رسالة', 'Message')}
        onPress={() => showAppSnackbar(say('تم الحفظ', 'Saved'), 'success')}
      />
      <Button label={say('خبر', 'News')} look="tinted" onPress={tell} />
      <Button label={say('انتظار', 'Wait')} look="plain" onPress={wait} />
      <Button label={say('حذف', 'Delete')} isDestructive onPress={nothing} />
    </Line>
  )
}

/**
 * Lets small components of different heights share a row, centred on each other, and wrap when the
 * width runs out. The sections above may use this constant although it is defined last, because
 * they render only after the whole module has been evaluated.
 */
const Line = ({children}: {children: ReactNode}) => (
  <View style={{flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8}}>{children}</View>
)
