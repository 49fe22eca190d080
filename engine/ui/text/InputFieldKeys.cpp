// What the keys do: typing, moving, selecting, the clipboard; and which characters are taken.

#include <wctype.h>

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/text/Utf.h"
#include "engine/ui/text/InputCaret.h"

namespace {

// The word moves stop behind these; an apostrophe or a hyphen ends no word, so "o'neill" is passed
// in one step.
constexpr std::u16string_view separators = u" .,\t\r\n";
constexpr std::u32string_view emailSigns = U"!#$%&'*+-/=?^_`{|}~";
constexpr int longestTypedText = 16382;  // a set text may be longer
constexpr char32_t deleted = 127;

bool IsPlain(char32_t c) { return IsLetter(c) || IsDigit(c); }
bool EndsName(char16_t c) { return c == ' ' || c == '\''; }

// Like the other checks it returns the character to insert, or 0 to drop it. "-12-3.x" typed as an
// integer gives "-123": the second minus isn't at place 0, and the point and the x fail.
char32_t CheckNumber(const std::u16string& text, int place, char32_t c, bool isDecimal) {
    // Nothing goes in front of a minus that is already there, neither a digit nor a second minus.
    if (place == 0 && text.starts_with(u'-')) return 0;
    const bool isPoint = isDecimal && c == '.' && text.find(u'.') == text.npos;
    // The whole chain of || is the condition of the ?:, which binds more loosely.
    return IsDigit(c) || (c == '-' && place == 0) || isPoint ? c : 0;
}

// Each part begins with a capital letter.
char32_t CheckName(const std::u16string& text, int place, char32_t c) {
    // Made once and kept. With it letters such as é are known whatever locale the process has set.
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    // The start of the text counts as if a space stood before it, so the first letter becomes a
    // capital.
    const char16_t before = place > 0 ? text[place - 1] : u' ';
    if (iswalpha_l(c, unicode)) {
        if (before == ' ') return towupper_l(c, unicode);
        // Behind an apostrophe the letter stays as typed, elsewhere inside a part it becomes
        // small: "o'neill'S" gives "O'neills", as the second apostrophe is dropped and the S then
        // follows an l.
        return before == '\'' ? c : towlower_l(c, unicode);
    }
    if (c != ' ' && c != '\'') return 0;
    if (c == '\'' && text.find(u'\'') != text.npos) return 0;
    // Looks at both neighbours, since the caret may be in the middle; two spaces in a row become
    // one.
    const bool isBetween =
        (place > 0 && EndsName(before)) || (place < static_cast<int>(text.size()) && EndsName(text[place]));
    return isBetween ? 0 : c;
}

char32_t CheckAddress(const std::u16string& text, int place, char32_t c) {
    if (IsPlain(c) || emailSigns.find(c) != emailSigns.npos) return c;
    if (c == '@') return text.find(u'@') == text.npos ? c : 0;
    if (c != '.') return 0;
    // -1 for an empty text, which must not be indexed below; a point is taken there.
    const int last = static_cast<int>(text.size()) - 1;
    const bool besidePoint =
        last >= 0 && (text[std::min(place, last)] == '.' || text[std::min(place + 1, last)] == '.');
    return besidePoint ? 0 : c;
}

}  // namespace

// Gives an empty text for 0 and two units for a character such as 😀, so callers must go on by the
// size of the result, not by 1.
std::u16string Utf16Of(char32_t character) {
    std::string text;
    if (character) AppendCodePoint(text, character);
    return ToUtf16(text);
}

// ---- which characters are taken ----

char32_t InputField::Validate(const std::u16string& before, int place, char32_t character) const {
    if (!IsEnabled()) return character;  // only code can fill a disabled field
    switch (validation) {
        case CharacterValidation::None: return character;
        case CharacterValidation::Integer: return CheckNumber(before, place, character, /*isDecimal=*/false);
        case CharacterValidation::Decimal: return CheckNumber(before, place, character, /*isDecimal=*/true);
        case CharacterValidation::Alphanumeric: return IsPlain(character) ? character : 0;
        case CharacterValidation::Name: return CheckName(before, place, character);
        case CharacterValidation::EmailAddress: return CheckAddress(before, place, character);
    }
    // Reached only if validation holds none of the values above; then nothing is taken.
    return 0;
}

// The callback replaces the built-in rules altogether, those for a disabled field too. It may hand
// back another character, or 0 to drop this one.
char32_t InputField::Accepted(const std::u16string& before, int place, char32_t character) const {
    return onValidateInput ? onValidateInput(ToUtf8(before), place, character) : Validate(before, place, character);
}

// ---- keys ----

void InputField::OnUpdateSelected() {
    if (!focused) return;
    const std::vector<KeyPress> presses = Input::TakeKeys();
    for (const KeyPress& press : presses) {
        // What is told during a key may end the edit, so focused is asked again after each one.
        // Presses behind the one that ends the edit are dropped.
        if (KeyPressed(press) == EditState::Continue && focused) continue;
        DeactivateInputField();
        return;
    }
    // Composed characters are drawn in the label before they belong to the text, so a change of
    // them needs a new label even without a key.
    if (presses.empty() && composition == Input::Composition()) return;
    UpdateLabel();
    ShowCaret();
}

void InputField::ProcessEvent(const KeyPress& press) {
    KeyPressed(press);
    UpdateLabel();
}

InputField::EditState InputField::KeyPressed(const KeyPress& press) {
    // Control with shift or alt is no command: Ctrl+Shift+A leaves the selection as it is.
    const bool isCommand = press.control && !press.shift && !press.alt;
    switch (press.key) {
        // Set before the edit ends, as the end of a canceled edit brings back the text it began
        // with.
        case Key::Back: canceled = true; return EditState::Finish;
        case Key::Return:
            // Only here Return goes on to Append below, which inserts its line break; for the
            // other line types it ends the edit.
            if (line != LineType::MultiLineNewline) return EditState::Finish;
            break;
        case Key::Backspace: Backspace(); break;
        case Key::Delete: ForwardSpace(); break;
        case Key::Home: MoveTextStart(press.shift); break;
        case Key::End: MoveTextEnd(press.shift); break;
        case Key::Left: MoveSideways(-1, press.shift, press.control); break;
        case Key::Right: MoveSideways(1, press.shift, press.control); break;
        case Key::Up: MoveByLine(-1, press.shift); break;
        case Key::Down: MoveByLine(1, press.shift); break;
        case Key::A:
            if (isCommand) SelectAll();
            break;
        case Key::C:
            if (isCommand) Copy();
            break;
        case Key::V:
            if (isCommand) Append(Device::Clipboard());
            break;
        case Key::X:
            if (!isCommand) break;
            // Must come before the removal, since it reads the selection.
            Copy();
            RemoveSelection();
            TellChange();
            break;
        default: break;
    }
    Append(press.text);  // of the keys above, only Return has one
    return EditState::Continue;
}

// ---- typing ----

void InputField::Append(const std::string& typed) {
    for (std::string_view remaining = typed; !remaining.empty();) {
        char32_t character = TakeCodePoint(remaining);
        // Of "\r\n" the '\r' is kept as it is and falls through the next test, so the pair gives
        // one line break; a '\r' alone becomes one itself.
        if (character == endOfText || (character == '\r' && !remaining.starts_with('\n'))) character = '\n';
        const bool breaksLine = character == '\n' || character == '\t';
        // A single line takes no breaks or tabs: "a\nb\tc" gives "abc". Each character is checked,
        // inserted and told on its own, pasted ones too.
        if (breaksLine ? multiLine() : character >= ' ' && character != deleted) Append(character);
    }
}

// A phone's keyboard gives the whole text instead: see TakeKeyboardText.
void InputField::Append(char32_t character) {
    if (isReadOnly || Length() >= longestTypedText || character == 0 || TouchKeyboard::IsSupported()) return;
    if (ValidatesTyping()) {
        std::u16string around = units;
        const int place = std::min(anchor, focus);
        // The character is judged against the text as it will be without the selection. If "-12"
        // is selected whole, a typed minus is then taken; with the old text CheckNumber would
        // refuse it.
        around.erase(place, std::abs(focus - anchor));
        character = Accepted(around, place, character);
    }
    // A refused character leaves the selection in place.
    if (character) Insert(character);
}

void InputField::Insert(char32_t character) {
    const bool removed = RemoveSelection();  // tells nobody yet
    // Asked after the removal, which may make room, and before the insertion. With a limit of 4, 😀
    // behind "abc" is therefore taken whole and makes 5 units.
    const bool isFull = limit > 0 && Length() >= limit;
    // If something was removed, the change must still be told below, even when the new character
    // finds no room.
    if (isFull && !removed) return;
    if (!isFull) {
        const std::u16string inserted = Utf16Of(character);
        std::u16string longer = units;
        longer.insert(anchor, inserted);
        Store(std::move(longer));
        anchor = focus = anchor + static_cast<int>(inserted.size());
    }
    TellChange();
}

// Leaves the telling to the caller, so that typing over a selection is told once and not twice.
// False means that the text is unchanged.
bool InputField::RemoveSelection() {
    if (isReadOnly || !HasSelection()) return false;
    const int first = std::min(anchor, focus), count = std::abs(focus - anchor);
    std::u16string remaining = units;
    Store(remaining.erase(first, count));
    anchor = focus = first;
    return true;
}

// Removes the last sign of a letter that consists of several. Delete removes the whole letter.
void InputField::Backspace() {
    if (isReadOnly) return;
    // Selects what is to go, then removes it like any selection. In "a😀b" from 3, place 2 is
    // inside the pair and becomes 1, so both halves go. At 0 the anchor stays at the focus and
    // nothing happens.
    if (!HasSelection()) anchor = WithinText(focus - 1);
    if (!RemoveSelection()) return;
    TellChange();
}

void InputField::ForwardSpace() {
    if (isReadOnly) return;
    if (!HasSelection()) anchor = PlaceBeside(1);
    if (!RemoveSelection()) return;
    TellChange();
}

// ---- the clipboard ----

std::string InputField::GetSelectedString() const {
    return ToUtf8(std::u16string_view(units).substr(std::min(anchor, focus), std::abs(focus - anchor)));
}

// Without a selection the clipboard keeps what it has; for a password it is overwritten with an
// empty text.
void InputField::Copy() const {
    if (HasSelection()) Device::SetClipboard(input == InputType::Password ? "" : GetSelectedString());
}

// ---- places ----

int InputField::CompositionLength() const { return focused ? static_cast<int>(Utf16Length(Input::Composition())) : 0; }

// Brings a place into the text and out of the middle of a surrogate pair: in "a😀b" 2 becomes 1.
// Units may be cut only at such places.
int InputField::WithinText(int place) const {
    place = std::clamp(place, 0, Length());
    const bool isInside =
        place > 0 && place < Length() && IsLowSurrogate(units[place]) && IsHighSurrogate(units[place - 1]);
    return isInside ? place - 1 : place;
}

// A pair needs a step of two: from 1 in "a😀b" a step to 2 would be taken back to 1, and the caret
// would stick.
int InputField::PlaceBehind(int place) const {
    return place < Length() && IsHighSurrogate(units[place]) ? WithinText(place + 2) : WithinText(place + 1);
}

// The next place where a caret can be: there is none inside letters that are drawn as one.
int InputField::PlaceBeside(int step) const {
    // To the left this may be -1 or inside a pair; MoveTo corrects it with WithinText.
    int place = step < 0 ? focus - 1 : PlaceBehind(focus);
    if (!label) return place;
    const std::vector<TextLayout::Unit>& letters = label->GetLayout().Units();
    const int end = static_cast<int>(letters.size()) - 1;
    while (place > 0 && place < Length() && letters[std::clamp(ShownPlace(place), 0, end)].isBound) place += step;
    return place;
}

void InputField::SetSelectionAnchorPosition(int place) {
    // While characters are being composed the place stays as it is.
    if (CompositionLength() == 0) anchor = WithinText(place);
    RedrawCaret();
}

void InputField::SetSelectionFocusPosition(int place) {
    if (CompositionLength() == 0) focus = WithinText(place);
    RedrawCaret();
}

void InputField::SetCaretPosition(int place) {
    SetSelectionAnchorPosition(place);
    SetSelectionFocusPosition(place);
}

void InputField::SelectAll() {
    anchor = Length();
    focus = 0;  // the caret goes to the front
    RedrawCaret();
}

// The moves by key and finger end here. Without shift the anchor follows, which drops the
// selection; the blinking starts anew, so the caret is seen at once.
void InputField::MoveTo(int place, bool shift) {
    focus = WithinText(place);
    if (!shift) anchor = focus;
    ShowCaret();
}

void InputField::MoveSideways(int step, bool shift, bool byWords) {
    // A selection is left at its edge and not one letter further: Left on "a[😀]b" gives "a|😀b".
    if (HasSelection() && !shift)
        return MoveTo(step < 0 ? std::min(anchor, focus) : std::max(anchor, focus), /*shift=*/false);
    if (byWords) return MoveTo(step < 0 ? PreviousWord() : NextWord(), shift);
    MoveTo(PlaceBeside(step), shift);
}

int InputField::NextWord() const {
    // Begins behind the focus, so a separator right at it is passed: in "one, two" from 0 to 4,
    // behind the comma, and from 4 past the space to the end.
    const size_t found = units.find_first_of(separators, focus + 1);
    return found == units.npos ? Length() : static_cast<int>(found) + 1;
}

int InputField::PreviousWord() const {
    // focus - 2 would be negative and, as a size_t, count from the end of the text.
    if (focus < 2) return 0;
    // Skips the separator directly before the caret, which would give the same place again. In
    // "one, two" it goes from 8 to 5, then to 4.
    const size_t found = units.find_last_of(separators, focus - 2);
    return found == units.npos ? 0 : static_cast<int>(found) + 1;
}

void InputField::MoveByLine(int step, bool shift) {
    // The line is counted from the edge of the selection on the side of the move.
    if (HasSelection() && !shift) anchor = focus = step < 0 ? std::min(anchor, focus) : std::max(anchor, focus);
    MoveTo(multiLine() ? PlaceInLineBeside(step) : step < 0 ? 0 : Length(), shift);
}

// One line further up or down, the first place that is at least as far along; beyond the lines, the text's ends.
int InputField::PlaceInLineBeside(int step) const {
    if (!label) return focus;
    const TextLayout& layout = label->GetLayout();
    const std::vector<TextLayout::Line>& lines = layout.Lines();
    const TextLayout::Unit& from = layout.Units()[std::clamp(ShownPlace(focus), 0, layout.VisibleCount())];
    const int next = from.line + step;
    if (next < 0) return 0;
    if (next >= static_cast<int>(lines.size())) return Length();
    const int end = layout.LineEnd(next);
    // Lines that run to the left have falling positions, so there the comparison is turned round.
    auto isBefore = [&](const TextLayout::Unit& unit) {
        return unit.toLeft ? unit.Start() > from.Start() : unit.Start() < from.Start();
    };
    // For "abc\nabc\na" from 5, Up starts at 0 and stops at 1, level with the b. Down finds
    // nothing as far along in the short last line and stops at its end, 9.
    int place = lines[next].first;
    while (place < end && (isBefore(layout.Units()[place]) || layout.Units()[place].isBound)) ++place;
    // The layout counts shown units, composed characters included, so the place is converted back.
    return TextPlace(place);
}
