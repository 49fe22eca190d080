/*
 * Holds the text of a field and runs an edit from focus to end. The text is kept twice, as UTF-8
 * for callers and as UTF-16 units for counting places, and an edit stores both before it tells
 * listeners and updates the label. Asking for focus only sets a flag; the late step acts on it,
 * and in later frames places the caret, follows the phone's keyboard or a drag, and blinks.
 * DeactivateInputField ends the edit, restores the old text if it was canceled, and reports the
 * result.
 */
#include "engine/ui/text/InputField.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/draw/Window.h"
#include "engine/text/Utf.h"
#include "engine/ui/text/InputCaret.h"

namespace {

struct Preset {
    InputField::ContentType content;
    bool isSingleLine;
    KeyboardType keys;
    InputField::InputType input;
    InputField::CharacterValidation validation;
};
using Content = InputField::ContentType;
using Typed = InputField::InputType;
using Check = InputField::CharacterValidation;
// Custom has no row, so applying it leaves the settings as they are.
constexpr Preset presets[] = {
    {Content::Standard, false, KeyboardType::Default, Typed::Standard, Check::None},
    {Content::Autocorrected, false, KeyboardType::Default, Typed::AutoCorrect, Check::None},
    {Content::IntegerNumber, true, KeyboardType::NumberPad, Typed::Standard, Check::Integer},
    {Content::DecimalNumber, true, KeyboardType::NumbersAndPunctuation, Typed::Standard, Check::Decimal},
    {Content::Alphanumeric, true, KeyboardType::AsciiCapable, Typed::Standard, Check::Alphanumeric},
    {Content::Name, true, KeyboardType::NamePhonePad, Typed::Standard, Check::Name},
    {Content::EmailAddress, true, KeyboardType::EmailAddress, Typed::Standard, Check::EmailAddress},
    {Content::Password, true, KeyboardType::Default, Typed::Password, Check::None},
    {Content::Pin, true, KeyboardType::NumberPad, Typed::Password, Check::Integer},
};

}  // namespace

// ---- settings ----

void InputField::ListFields(Fields& f) {
    Selectable::ListFields(f);
    f("text", text)("label", label)("placeholder", placeholderGraphic)("contentType", content)("inputType", input);
    f("keyboardType", keys)("characterValidation", validation)("lineType", line)("characterLimit", limit);
    f("asteriskChar", asterisk)("readOnly", isReadOnly)("hideMobileInput", hidesMobileInput);
    f("caretColor", ownCaretColor)("customCaretColor", hasCaretColor)("selectionColor", selectionColor);
    f("caretBlinkRate", blinkRate)("caretWidth", caretWidth)("caret", caret)("onValueChanged", onValueChanged);
    f("onEndEdit", onEndEdit);
}

void InputField::SetContentType(ContentType type) {
    if (content == type) return;
    content = type;
    ApplyContentType();
    UpdateLabel();
}

void InputField::ApplyContentType() {
    for (const Preset& preset : presets) {
        if (preset.content != content) continue;
        // The other presets leave the line type alone: a Pin field that becomes Standard stays on
        // a single line.
        if (preset.isSingleLine) line = LineType::SingleLine;
        keys = preset.keys;
        input = preset.input;
        validation = preset.validation;
    }
    PrepareLabel();
}

void InputField::SetLineType(LineType type) {
    if (line == type) return;
    line = type;
    // These two presets don't fix the line type, so they still hold after a change. For any other
    // the settings no longer match its row.
    if (content != ContentType::Standard && content != ContentType::Autocorrected) content = ContentType::Custom;
    PrepareLabel();
}

void InputField::SetInputType(InputType type) {
    // The exchange stores the new value and yields the old one, so setting the same value again
    // doesn't turn a preset into Custom.
    if (std::exchange(input, type) == type) return;
    content = ContentType::Custom;
    UpdateLabel();
}

void InputField::SetKeyboardType(KeyboardType type) {
    if (type == KeyboardType::ConsoleAccount)
        Log::Warning("Only a console has this keyboard; the field will use the default one");
    if (std::exchange(keys, type) != type) content = ContentType::Custom;
}

void InputField::SetCharacterValidation(CharacterValidation newValidation) {
    if (std::exchange(validation, newValidation) != newValidation) content = ContentType::Custom;
}

void InputField::SetCharacterLimit(int newLimit) {
    limit = std::max(newLimit, 0);
    UpdateLabel();
}

void InputField::SetAsteriskChar(char16_t sign) {
    asterisk = sign;
    UpdateLabel();
}

// ---- the label ----

void InputField::SetTextComponent(Ptr<Text> newLabel) {
    // A callback is found again by its object and method, so OnDisable can remove this one with a
    // new Callback. Removing it before adding keeps the field from listening twice when OnEnable
    // passes the label it already has.
    const Callback<> onDirty(this, &InputField::UpdateLabel);
    if (label) label->OnVerticesDirty.RemoveListener(onDirty);
    label = newLabel;
    // Forgets what the former label was given, so that UpdateLabel compares the new one afresh.
    textGivenToLabel = textOfLabel = "";
    PrepareLabel();
    if (label && IsOn()) label->OnVerticesDirty.AddListener(onDirty);
    UpdateLabel();
}

void InputField::PrepareLabel() {
    if (!label) return;
    label->SetWraps(multiLine());
    label->SetScrolls(true);
    label->SetScrolled(0);
    if (multiLine()) label->SetTruncates(false);  // nor is it drawn smaller
    label->SetMarkup(false);                      // what a player types is shown as it is
}

std::u16string InputField::ShownText() const {
    std::u16string shown = units;
    // Characters still being composed are shown at the anchor but aren't part of units. The anchor
    // is limited because insert throws when it is beyond the end.
    if (focused) shown.insert(std::min<size_t>(anchor, shown.size()), ToUtf16(Input::Composition()));
    // One sign for each unit keeps places the same in the shown text: an emoji of two units gives
    // two signs.
    return input == InputType::Password ? std::u16string(shown.size(), asterisk) : shown;
}

void InputField::UpdateLabel() {
    // Setting the label's text makes it call back here; the flag stops that round.
    if (!label || !label->GetFont() || isUpdatingLabel) return;
    const std::string shown = ToUtf8(ShownText());
    if (placeholderGraphic) placeholderGraphic->SetEnabled(shown.empty());
    // The second check notices when somebody else has changed the label. It compares with what the
    // label made of the text, which may differ from what it was given.
    if (shown != textGivenToLabel || label->GetText() != textOfLabel) {
        isUpdatingLabel = true;  // the label tells of its change
        Guard("showing what was typed", [&] { label->SetText(shown); });
        isUpdatingLabel = false;
        textGivenToLabel = shown;
        textOfLabel = label->GetText();
    }
    if (focused) composition = Input::Composition();
    RedrawCaret();
}

float InputField::PreferredSize(int axis) const {
    if (!label) return 0;
    // A width is measured on unbroken lines, a height with the lines broken at the label's present
    // width. Both measure the stored text, not the asterisks or characters being composed.
    TextSettings adjusted = label->SettingsFor({axis ? label->GetNode()->Size().x : 0, 0});
    adjusted.wraps = axis == 1 && adjusted.wraps;
    TextLayout measured;
    measured.Populate(text, adjusted);
    return measured.Size()[axis];
}

// ---- the text ----

void InputField::SetText(const std::string& newText) {
    if (newText == text) return;
    std::string wanted = newText;
    // Going byte by byte is fine here: in UTF-8 these values don't occur inside longer characters.
    std::erase_if(wanted, [&](char c) { return c == 0 || (!multiLine() && (c == '\n' || c == '\t')); });
    // The limit cuts before characters are checked, so refused ones use it up: with a limit of 3
    // and a listener that refuses letters, "a123" is cut to "a12" and ends as "12".
    if (limit > 0) wanted = Utf16Sub(wanted, 0, limit);
    if (onValidateInput || validation != CharacterValidation::None) {
        std::u16string accepted;
        // Each character is judged against what was accepted so far, as if typed at the end. A
        // refused one comes back as 0 and adds nothing.
        for (std::string_view left = wanted; !left.empty();)
            accepted += Utf16Of(Accepted(accepted, static_cast<int>(accepted.size()), TakeCodePoint(left)));
        Store(accepted);
        anchor = focus = Length();
    } else {
        Store(ToUtf16(wanted));
    }
    // Otherwise the next FollowKeyboard would find a difference and take the old text back.
    if (keyboard) keyboard->Text = text;
    // An anchor of 4 and a focus of 1 both become 3 in a text of 3 units. If only the focus is too
    // far, the anchor stays and the selection gets shorter.
    if (anchor > Length()) focus = Length();  // then both ends of the selection go there
    anchor = WithinText(anchor);
    focus = WithinText(focus);
    TellChange();
    UpdateLabel();
}

// Sets both forms together. The anchor and focus stay as they were, so callers have to bring them
// back into the text.
void InputField::Store(std::u16string newUnits) {
    units = std::move(newUnits);
    text = ToUtf8(units);
}

void InputField::TellChange() {
    onValueChanged.Invoke(std::string(text));  // a listener may set another one
}

// ---- focus ----

void InputField::ActivateInputField() {
    if (!label || !label->GetFont() || !IsOn() || !IsInteractable()) return;
    // The keyboard was put away while the edit goes on: it is shown again with the present text,
    // and the late step drops the request below because the field still has focus.
    if (focused && keyboard && !keyboard->IsActive) {
        keyboard->IsActive = true;
        keyboard->Text = text;
    }
    shouldFocus = true;
}

void InputField::OnSubmit() {
    if (IsOn() && IsInteractable() && !focused) shouldFocus = true;
}

// He mostly types another number in place of the old one, and can't go on with what he doesn't see. Any other text
// stays when he goes on writing.
bool InputField::IsReplaced() const {
    using enum KeyboardType;
    return input == InputType::Password || keys == NumberPad || keys == NumbersAndPunctuation;
}

void InputField::Focus() {
    Ptr<EventSystem> events = EventSystem::Current();
    if (!events) return;
    events->Select(GetNode());  // the end of another edit may close the window
    if (!IsOn()) return;
    // Follows the selecting, whose listeners may have changed this text; the keyboard and the
    // original below take it from here too.
    anchor = focus = Length();
    if (TouchKeyboard::IsSupported()) {
        keyboard = TouchKeyboard::Open({text, keys, input == InputType::AutoCorrect, multiLine(),
                                        input == InputType::Password, shouldHideMobileInput()});
    } else {
        Window::SetTyping(true);
        // With all of it selected, the first character typed replaces the old text.
        if (IsReplaced()) SelectAll();
    }
    focused = true;
    shouldFocus = false;  // being selected asked for it once more
    original = text;
    canceled = false;
    PlaceCaret();
    ShowCaret();
    UpdateLabel();
}

void InputField::DeactivateInputField() {
    if (!focused) return;
    // Cleared first, so that a listener or a deselection that calls this again returns at once and
    // the end is reported once.
    focused = staysHighlighted = dragging = false;
    if (label) label->SetScrolled(0);
    Window::SetTyping(false);
    // Calls the base directly: the override would raise staysHighlighted again if the field is
    // still pressed.
    Selectable::OnStateChanged(State());
    RedrawCaret();
    if (!label || !IsInteractable()) return;
    // Goes through SetText, so listeners hear that the old text is back. That comes before
    // onEndEdit, which then reports the original.
    if (canceled) SetText(original);
    if (keyboard) keyboard->IsActive = false;
    keyboard = nullptr;
    anchor = focus = 0;
    UpdateLabel();
    // Comes last, when the edit is fully closed, so a listener may start another one.
    onEndEdit.Invoke(std::string(text));
}

// A field that is typed into looks highlighted once it was pressed.
void InputField::OnStateChanged(ControlState now) {
    if (staysHighlighted) now = ControlState::Highlighted;
    // The press itself still looks pressed; the states after it look highlighted until the edit
    // ends.
    if (now == ControlState::Pressed) staysHighlighted = true;
    Selectable::OnStateChanged(now);
}

void InputField::OnWake() {
    Selectable::OnWake();
    if (content != ContentType::Standard) ApplyContentType();  // a standard one keeps its template's settings
}

void InputField::OnEnable() {
    Selectable::OnEnable();
    // Loading fills only the UTF-8 text. The units must follow before the label is set, since it
    // shows those.
    units = ToUtf16(text);
    SetTextComponent(label);
}

void InputField::OnDisable() {
    DeactivateInputField();
    // Follows the end of the edit, whose listeners may have asked for focus again; a field that is
    // off must not keep that wish.
    shouldFocus = false;
    if (label) label->OnVerticesDirty.RemoveListener(Callback<>(this, &InputField::UpdateLabel));
    Selectable::OnDisable();
}

void InputField::OnLateUpdate() {
    // The request is used up even if the field already has focus. A field that just got it waits a
    // frame before it follows the keyboard.
    if (std::exchange(shouldFocus, false) && !focused) return Focus();
    if (!focused) return;
    PlaceCaret();
    if (TouchKeyboard::IsSupported())
        FollowKeyboard();
    else
        ScrollDrag();
    // Following the keyboard may have ended the edit.
    if (!focused) return;
    ScrollToCaret();
    Blink();
}

// ---- a phone's keyboard ----

bool InputField::shouldHideMobileInput() const {
    return Device::Facts().platform == RuntimePlatform::Desktop || hidesMobileInput;
}

void InputField::FollowKeyboard() {
    if (!keyboard) return DeactivateInputField();
    if (keyboard->IsDone) {
        if (!isReadOnly) SetText(keyboard->Text);
    } else if (keyboard->Text != text) {
        if (isReadOnly)
            keyboard->Text = text;
        else if (!TakeKeyboardText())
            return DeactivateInputField();
    } else {
        // Only while both texts agree do the keyboard's places mean the same here.
        FollowKeyboardSelection();
    }
    // A listener told of the new text may have ended the edit, which drops the keyboard.
    if (!keyboard || !keyboard->IsDone) return;
    // Must be known before the edit ends, as that decides whether the original comes back.
    canceled = keyboard->IsCanceled;
    DeactivateInputField();
}

// False when it ends the edit.
bool InputField::TakeKeyboardText() {
    std::u16string taken;
    // The view below points into this copy, so a validating listener may set keyboard->Text
    // meanwhile.
    const std::string offered = keyboard->Text;
    for (std::string_view left = offered; !left.empty();) {
        char32_t character = TakeCodePoint(left);
        // Every form of Enter becomes a newline before it is checked, so one test below finds them
        // all.
        if (character == '\r' || character == endOfText) character = '\n';
        character = Accepted(taken, static_cast<int>(taken.size()), character);
        // Return submits here: "hi\nyou" keeps "hi", and the caller ends the edit.
        if (character == '\n' && line == LineType::MultiLineSubmit) {
            Store(taken);
            keyboard->Text = text;
            return false;
        }
        taken += Utf16Of(character);
    }
    Store(taken);
    if (limit > 0 && Length() > limit) Store(ToUtf16(Utf16Sub(text, 0, limit)));
    // The end is the default. A keyboard that reports a selection moves it in the next line, which
    // needs the new text stored to limit the places.
    anchor = focus = Length();
    FollowKeyboardSelection();
    // Hands back what was accepted, so the next frame finds no difference and doesn't take the
    // same text again.
    keyboard->Text = text;
    TellChange();
    UpdateLabel();
    return true;
}

void InputField::FollowKeyboardSelection() {
    if (!keyboard->Selection) return;
    const int start = WithinText(keyboard->Selection->start);
    // In a text of 5 units a selection from 3 with a length of 4 would end at 7; it ends at 5.
    const int end = WithinText(keyboard->Selection->start + keyboard->Selection->length);
    if (start == anchor && end == focus) return;
    anchor = start;
    focus = end;
    ShowCaret();
}
