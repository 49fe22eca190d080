#pragma once
// A field that is typed into: with a keyboard, with characters that are composed of several keys, or with the keyboard
// on a phone's screen. A label shows its text; the field adds the caret, or what is selected.
//
// Places and lengths count UTF-16 units. An emoji of two is never cut.

#include "engine/device/Input.h"
#include "engine/device/TouchKeyboard.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"

class InputCaret;

class InputField : public Selectable, public TakesClick, public TakesDrag, public LayoutSizes {
public:
    // Each but the last stands for a set of the settings below.
    enum class ContentType {
        Standard,
        Autocorrected,
        IntegerNumber,
        DecimalNumber,
        Alphanumeric,
        Name,
        EmailAddress,
        Password,
        Pin,
        Custom
    };
    friend ENUM_NAMES(ContentType, Standard, Autocorrected, IntegerNumber, DecimalNumber, Alphanumeric, Name,
                      EmailAddress, Password, Pin, Custom);
    enum class InputType { Standard, AutoCorrect, Password };
    friend ENUM_NAMES(InputType, Standard, AutoCorrect, Password);
    enum class CharacterValidation { None, Integer, Decimal, Alphanumeric, Name, EmailAddress };
    friend ENUM_NAMES(CharacterValidation, None, Integer, Decimal, Alphanumeric, Name, EmailAddress);
    enum class LineType { SingleLine, MultiLineSubmit, MultiLineNewline };  // what Return does
    friend ENUM_NAMES(LineType, SingleLine, MultiLineSubmit, MultiLineNewline);
    enum class EditState { Continue, Finish };

    SafeAction<std::string> onValueChanged;
    SafeAction<std::string> onEndEdit;  // once, however the edit ends; not if the field can't be used by then
    // Text, place and character: the character to insert, or 0. In place of the field's own validation.
    Function<char32_t, std::string, int, char32_t> onValidateInput;

    const std::string& GetText() const { return text; }
    void SetText(const std::string& newText);

    Ptr<Text> textComponent() const { return label; }
    void SetTextComponent(Ptr<Text> newLabel);
    Ptr<Graphic> placeholder() const { return placeholderGraphic; }  // shown while the text is empty
    void SetPlaceholder(Ptr<Graphic> sign) { placeholderGraphic = sign; }

    // ---- what may be typed ----
    ContentType contentType() const { return content; }
    void SetContentType(ContentType type);
    // Nobody calls these six yet: the content type and templates decide.
    InputType inputType() const { return input; }
    void SetInputType(InputType type);
    KeyboardType keyboardType() const { return keys; }
    void SetKeyboardType(KeyboardType type);
    CharacterValidation characterValidation() const { return validation; }
    void SetCharacterValidation(CharacterValidation newValidation);
    LineType lineType() const { return line; }
    void SetLineType(LineType type);
    bool multiLine() const { return line != LineType::SingleLine; }
    int characterLimit() const { return limit; }  // 0: none. A longer text stays as it is
    void SetCharacterLimit(int newLimit);
    bool readOnly() const { return isReadOnly; }
    void SetReadOnly(bool only) { isReadOnly = only; }
    char32_t Validate(const std::u16string& before, int place, char32_t character) const;

    // ---- looks: templates set them; only tests call a setter ----
    void SetAsteriskChar(char16_t sign);  // shown for each unit of a password
    Color caretColor() const;             // the label's, unless it has its own
    void SetCaretColor(const Color& color);
    void SetCustomCaretColor(bool custom);
    void SetSelectionColor(const Color& color);
    void SetCaretBlinkRate(float rate);  // a second; 0: it doesn't blink
    void SetCaretWidth(int width);
    bool shouldHideMobileInput() const;  // a phone's keyboard shows no line of its own
    void SetShouldHideMobileInput(bool hide) { hidesMobileInput = hide; }

    // ---- editing ----
    bool isFocused() const { return focused; }
    bool wasCanceled() const { return canceled; }
    void ActivateInputField();  // in this frame's late step
    void DeactivateInputField();
    void ForceLabelUpdate() { UpdateLabel(); }
    void ProcessEvent(const KeyPress& press);  // nobody calls it yet

    // The caret is the moving end of the selection; setting it moves both ends. Nothing can be set while characters are
    // composed.
    int caretPosition() const { return selectionFocusPosition(); }
    void SetCaretPosition(int place);
    int selectionAnchorPosition() const { return anchor + CompositionLength(); }
    void SetSelectionAnchorPosition(int place);
    int selectionFocusPosition() const { return focus + CompositionLength(); }
    void SetSelectionFocusPosition(int place);
    std::string GetSelectedString() const;
    void SelectAll();
    void MoveTextStart(bool shift) { MoveTo(0, shift); }
    void MoveTextEnd(bool shift) { MoveTo(Length(), shift); }

    float PreferredSize(int axis) const override;
    void OnPointerDown(PointerEvent* event) override;
    void OnPointerClick(PointerEvent* event) override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;
    void OnSelect() override { ActivateInputField(); }
    void OnDeselect() override { DeactivateInputField(); }
    void OnSubmit() override;
    void OnUpdateSelected() override;
    void OnWake() override;
    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    void OnGrown() override;
    void ListFields(Fields& f) override;

protected:
    virtual EditState KeyPressed(const KeyPress& press);
    virtual void Append(const std::string& typed);  // or pasted
    virtual void Append(char32_t character);
    virtual bool ValidatesTyping() const { return true; }
    // Labels that show the text in another form map its places to theirs.
    virtual int ShownPlace(int place) const { return place; }
    virtual int TextPlace(int shownPlace) const { return shownPlace; }
    virtual void PrepareLabel();
    virtual Ptr<Text> GrowLabel();
    void UpdateLabel();
    void OnStateChanged(ControlState now) override;
    Ptr<TouchKeyboard> Keyboard() const { return keyboard; }  // none while it is closed

private:
    friend class InputCaret;

    // text
    int Length() const { return static_cast<int>(units.size()); }
    int CompositionLength() const;
    void Store(std::u16string newUnits);
    void TellChange();
    // By onValidateInput, else by Validate: the character to insert, or 0.
    char32_t Accepted(const std::u16string& before, int place, char32_t character) const;
    std::u16string ShownText() const;
    void ApplyContentType();

    // editing
    int WithinText(int place) const;   // the nearest place in the text that isn't inside an emoji
    int PlaceBehind(int place) const;  // where the character at that place ends
    int PlaceBeside(int step) const;
    bool HasSelection() const { return anchor != focus; }
    void Insert(char32_t character);
    bool RemoveSelection();
    void Backspace();
    void ForwardSpace();
    void Copy() const;
    void MoveTo(int place, bool shift);
    void MoveSideways(int step, bool shift, bool byWords);
    void MoveByLine(int step, bool shift);
    int NextWord() const;
    int PreviousWord() const;
    int PlaceInLineBeside(int step) const;

    // focus
    void Focus();
    bool IsReplaced() const;  // by what he types first
    void FollowKeyboard();
    bool TakeKeyboardText();
    void FollowKeyboardSelection();

    // pointer
    bool MayDrag() const;
    int PlaceAt(Vector2 screenPoint) const;
    void ScrollDrag();

    // caret
    void PlaceCaret();
    void ScrollToCaret();
    void RedrawCaret();
    void ShowCaret();
    void Blink();
    void FillCaret(MeshBuilder& mesh) const;  // or what is selected
    void FillBar(MeshBuilder& mesh, const TextLayout& layout) const;
    void FillSelection(MeshBuilder& mesh, const TextLayout& layout) const;

    std::string text;
    std::u16string units;  // the same in UTF-16, which places count in
    Ref<Text> label;
    Ref<Graphic> placeholderGraphic;
    ContentType content = ContentType::Standard;
    InputType input = InputType::Standard;
    KeyboardType keys = KeyboardType::Default;
    CharacterValidation validation = CharacterValidation::None;
    LineType line = LineType::SingleLine;
    int limit = 0, caretWidth = 1;
    char16_t asterisk = u'*';
    bool isReadOnly = false, hidesMobileInput = false, hasCaretColor = false;
    Color ownCaretColor = Color::FromHex(0x323232ff), selectionColor = Color::FromHex(0xa8ceffc0);
    float blinkRate = 0.85f;

    int anchor = 0, focus = 0;                  // of the selection; the second one moves
    std::string original;                       // at the beginning of the edit
    std::string textGivenToLabel, textOfLabel;  // the last one, and what the label made of it
    std::string composition;                    // as it was last shown
    Ref<TouchKeyboard> keyboard;
    Ref<InputCaret> caret;
    double blinkStart = 0, nextScrollTime = 0;  // real time in seconds
    Vector2 fingerPosition;                     // during a drag, on the screen
    bool focused = false, canceled = false, staysHighlighted = false;
    bool shouldFocus = false;  // in the next late step
    bool isUpdatingLabel = false, caretVisible = false, dragging = false;
};
