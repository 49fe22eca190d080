/*
 * Gives a button the picture and label that its style prescribes for each state, and shrinks it
 * while pressed. SetStyle stores the style, fits label and background to it and ends in
 * OnStateChanged, which chooses the look for the present state. A template holds just an id, in
 * mAuthored, which OnWake turns into a style unless one was set before. The label is the child
 * node "Text"; it is looked up when needed and removed for styles that hide texts. A button whose
 * label is still empty at its start is kept invisible until something on it shows its purpose.
 */
#include "ui/style/StyledButton.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "app/audio/UIPlayAudio.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "ui/style/ButtonParts.h"

namespace {
constexpr float pressedScale = 0.87f;
constexpr double scalingSeconds = 0.1;
// Templates must give their label node this name, or it isn't found.
constexpr const char* labelName = "Text";

// Whether the button shows what it is for: by its own label, or by something else on it, such as a sign or a price.
bool ShowsPurpose(const StyledButton& button) {
    // One image is taken for the background, so it takes a second one to count as a sign.
    return button.GetNode()->GetAllBelow<Image>().size() > 1 ||
           std::ranges::any_of(button.GetNode()->GetAllBelow<Text>(),
                               [](const Ref<Text>& label) { return !label->GetText().empty(); });
}

// Looks again in each frame until then.
void HideUntilItShowsPurpose(StyledButton& button) {
    const bool isReady = ShowsPurpose(button);
    // The node stays active, as just its background is made invisible; without text or sign there
    // is nothing else to see.
    button.BG()->SetDrawnAlpha(isReady ? 1 : 0);
    if (!isReady) Timer::Post({&button, [&button] { HideUntilItShowsPurpose(button); }});
}
}  // namespace

// ---- style ----

void StyledButton::SetStyle(ButtonStyleEnum styleType) {
    // Compares with the applied style, not with mAuthored: otherwise OnWake could never apply the
    // id from the template.
    if (mCurrentStyle && mCurrentStyle->Uid == styleType) return;
    Ptr<const ButtonStyle> style = StyleConfigManager::Instance().GetButtonStyle(styleType);
    if (!style) return Log::Error("there is no button style {0}", styleType);
    SetStyle(style);
}

// The style must not be null and must outlive the button, as just a plain pointer is kept.
// mCurrentStyle is set first because the calls below read it, and the label is found before it
// gets its text style.
void StyledButton::SetStyle(Ptr<const ButtonStyle> style) {
    mCurrentStyle = style.Raw();
    mAuthored = style->Uid;
    FindLabel();
    SetButtonTextStyle(style->DefaultTextStyle);
    Ptr<Image> background = BG();
    background->SetSprite(style->DefaultBG);
    // Pictures behind a text are sliced, so that their borders keep their shape at any width.
    background->SetType(style->DisableText ? ImageType::Simple : ImageType::Sliced);
    // Picks the look of the present state, so a disabled button stays visibly disabled under its
    // new style.
    OnStateChanged(State());
}

void StyledButton::SetNativeSize() {
    if (mCurrentStyle && mCurrentStyle->Size != Vector2{})
        BG()->GetNode()->SetSize(mCurrentStyle->Size);
    else
        BG()->SetNativeSize();
}

Ptr<Image> StyledButton::BG() {
    if (mBackground) return mBackground;
    Ptr<Image> image = Get<Image>();
    mBackground = image ? image : GetNode()->Add<AdvancedImage>();
    SetTargetGraphic(mBackground);
    return mBackground;
}

// Without a picture the override is cleared and DefaultBG shows through. Needs a current style,
// which OnStateChanged checks first.
void StyledButton::ShowLook(Ptr<Sprite> picture, TextStyleEnum textStyle) {
    BG()->SetOverrideSprite(picture);
    SetButtonTextStyle(textStyle == NoTextStyle ? mCurrentStyle->DefaultTextStyle : textStyle);
}

void StyledButton::OnStateChanged(ControlState now) {
    Button::OnStateChanged(now);
    if (!mCurrentStyle) return;
    switch (now) {
        case ControlState::Normal: return ShowLook(nullptr, NoTextStyle);
        // Resets the picture but leaves the text style as the previous state set it.
        case ControlState::Highlighted: return BG()->SetOverrideSprite(nullptr);
        case ControlState::Pressed: return ShowLook(mCurrentStyle->PressedBG, mCurrentStyle->PressedTextStyle);
        case ControlState::Disabled: return ShowLook(mCurrentStyle->DisabledBG, mCurrentStyle->DisabledTextStyle);
    }
}

// ---- label ----

// Finds the label from the template, which exists before the button wakes.
void StyledButton::FindLabel() {
    if (mLabel || !GetNode()) return;
    if (Ptr<Node> drawn = GetNode()->Find(labelName)) mLabel = drawn->Get<StyledText>();
}

void StyledButton::SetButtonText(const std::string& text) {
    FindLabel();
    if (!mLabel) return;
    mLabel->SetText(text);
    // Shows a label again that was hidden.
    mLabel->SetActive(true);
}

// An existing label keeps its text and just gets its place and style back; a new one says
// "Button".
void StyledButton::RestoreInitialTextStyle() {
    if (!mCurrentStyle || mCurrentStyle->DisableText || mCurrentStyle->DefaultTextStyle == NoTextStyle) return;
    if (mLabel)
        InitTextRectSize(mLabel);
    else
        mLabel = CreateStyleText();
    SetButtonTextStyle(mCurrentStyle->DefaultTextStyle);
}

void StyledButton::RestoreInitialTextSize() {
    if (mLabel) InitTextRectSize(mLabel);
}

Ptr<StyledText> StyledButton::CreateStyleText() {
    Ptr<Node> labelNode = GetNode()->Find(labelName);
    // Takes over a label that is already there, so that no second node gets the same name.
    if (Ptr<StyledText> label = labelNode ? labelNode->Get<StyledText>() : nullptr) return label;
    Ptr<StyledText> label = UIControlUtilitys::CreateStyledTextFor(GetNode(), labelName, /*stretchToParent=*/true);
    InitTextRectSize(label);
    label->SetText("Button");
    return label;
}

void StyledButton::InitTextRectSize(Ptr<StyledText> styledText) {
    styledText->GetNode()->SetAnchors({0, 0}, {1, 1});
    // The anchors span the whole button, so these are margins: on a button of 200 by 80 the label
    // gets 184 by 60.
    styledText->GetNode()->SetOffsets({8, 12}, {-8, -8});
}

// DisableText wins over the given style. A missing label isn't created here;
// RestoreInitialTextStyle does that.
void StyledButton::SetButtonTextStyle(TextStyleEnum textStyle) {
    if (textStyle == NoTextStyle || (mCurrentStyle && mCurrentStyle->DisableText)) return DeleteButtonTextComponent();
    if (mLabel) mLabel->SetStyle(textStyle);
}

void StyledButton::DeleteButtonTextComponent() {
    Destroy(mLabel ? mLabel->GetNode() : GetNode()->Find(labelName));
    mLabel = nullptr;
}

// ---- life ----

void StyledButton::OnWake() {
    Button::OnWake();
    Ptr<UIPlayAudio> sound = GetNode()->GetOrAdd<UIPlayAudio>();
    if (Ptr<ButtonAudioOverride> audioOverride = Get<ButtonAudioOverride>())
        sound->audioName = audioOverride->GetAudioAssetName();
    FindLabel();
    // A style set before waking wins over that of the template.
    if (!mCurrentStyle && mAuthored != NoButtonStyle) SetStyle(mAuthored);
}

// Each start is tried once, in this order: "mBtnClose" becomes "BtnClose", then "Close". If
// nothing remains, as with "mBtn", the text is "Button".
std::string StyledButton::PurposeOf(std::string nodeName) {
    for (const char* start : {"m", "_", "Btn", "btn"})
        if (nodeName.starts_with(start)) nodeName.erase(0, std::strlen(start));
    return nodeName.empty() ? "Button" : nodeName;
}

void StyledButton::OnGrown() {
    // Must come first and must find its style, as the next line reads mCurrentStyle.
    SetStyle(ButtonStyleEnum::LargeButtonNormalBlue);
    if (GetNode()->Size().y < mCurrentStyle->Size.y) SetNativeSize();
    // The label must exist before SetButtonText, which otherwise does nothing.
    RestoreInitialTextStyle();
    SetButtonText(PurposeOf(Name()));
    mSaysPurpose = true;
}

// Texts in templates are empty at first. The button stays hidden until it has got a text.
void StyledButton::OnStart() {
    if (!mLabel || !buttonText().empty()) return;
    if (mSaysPurpose) return mLabel->SetText(PurposeOf(Name()));
    // Without a picture there is nothing to hide.
    if (BG()->ShownSprite()) HideUntilItShowsPurpose(*this);
}

void StyledButton::ListFields(Fields& f) {
    Button::ListFields(f);
    // mCurrentStyle isn't listed: a copy gets it from mAuthored when it wakes.
    f("background", mBackground)("label", mLabel)("style", mAuthored)("saysPurpose", mSaysPurpose);
}

// ---- press ----

void StyledButton::OnPointerDown(PointerEvent* event) {
    Button::OnPointerDown(event);
    if (IsInteractable()) TweenScale(pressedScale);
}

// Also needed if it was disabled meanwhile: otherwise it would stay small.
void StyledButton::OnPointerUp(PointerEvent* event) {
    Button::OnPointerUp(event);
    if (mScaling) TweenScale(1);
}

void StyledButton::OnDisable() {
    Button::OnDisable();
    if (!mScaling) return;
    // A tween killed halfway would leave the button small, so the full size is set at once.
    mScaling->Kill();
    mScaling = nullptr;
    GetNode()->SetLocalScale(ScaledTo(1));
}

void StyledButton::TweenScale(float to) {
    // Two tweens must not pull at the same scale. The new one goes on from the size reached so
    // far.
    if (mScaling) mScaling->Kill();
    mScaling = Tween::Scale(GetNode(), ScaledTo(to), scalingSeconds);
}

// Mirrored ones, such as an arrow to the next page, stay mirrored.
Vector3 StyledButton::ScaledTo(float size) const {
    const Vector3& now = GetNode()->LocalScale();
    // Takes the signs from the present scale: with x at -1, a size of 0.87 gives -0.87.
    return {std::copysign(size, now.x), std::copysign(size, now.y), size};
}
