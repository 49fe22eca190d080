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
constexpr double BUTTON_TWEEN_DURATION = 0.1;
constexpr const char* labelName = "Text";

// Whether the button shows what it is for: by its own label, or by something else on it, such as a sign or a price.
bool Speaks(const StyledButton& button) {
    return button.GetNode()->GetAllBelow<Image>().size() > 1 ||
           std::ranges::any_of(button.GetNode()->GetAllBelow<Text>(),
                               [](const Ref<Text>& label) { return !label->GetText().empty(); });
}

void ShowOnceItSpeaks(StyledButton& button) {
    const bool speaks = Speaks(button);
    button.BG()->SetDrawnAlpha(speaks ? 1 : 0);
    if (!speaks) Timer::Post({&button, [&button] { ShowOnceItSpeaks(button); }});
}
}  // namespace

// ---- style ----

void StyledButton::SetStyle(ButtonStyleEnum styleType) {
    if (m_CurrentStyle && m_CurrentStyle->Uid == styleType) return;
    Ptr<const ButtonStyle> style = StyleConfigManager::Instance().GetButtonStyle(styleType);
    if (!style) return Log::Error("there is no button style {0}", styleType);
    SetStyle(style);
}

void StyledButton::SetStyle(Ptr<const ButtonStyle> style) {
    m_CurrentStyle = style.Raw();
    authored = style->Uid;
    FindLabel();
    SetButtonTextStyle(style->DefaultTextStyle);
    Ptr<Image> background = BG();
    background->SetSprite(style->DefaultBG);
    background->SetType(style->DisableText ? ImageType::Simple : ImageType::Sliced);
    OnStateChanged(State());
}

void StyledButton::SetNativeSize() {
    if (m_CurrentStyle && m_CurrentStyle->Size != Vector2{})
        BG()->GetNode()->SetSize(m_CurrentStyle->Size);
    else
        BG()->SetNativeSize();
}

Ptr<Image> StyledButton::BG() {
    if (m_BGComponent) return m_BGComponent;
    Ptr<Image> own = Get<Image>();
    m_BGComponent = own ? own : GetNode()->Add<AdvancedImage>();
    SetTargetGraphic(m_BGComponent);
    return m_BGComponent;
}

void StyledButton::ShowLook(Ptr<Sprite> picture, TextStyleEnum textStyle) {
    BG()->SetOverrideSprite(picture);
    SetButtonTextStyle(textStyle == NoTextStyle ? m_CurrentStyle->DefaultTextStyle : textStyle);
}

void StyledButton::OnStateChanged(ControlState now) {
    Button::OnStateChanged(now);
    if (!m_CurrentStyle) return;
    switch (now) {
        case ControlState::Normal: return ShowLook(nullptr, NoTextStyle);
        case ControlState::Highlighted: return BG()->SetOverrideSprite(nullptr);
        case ControlState::Pressed: return ShowLook(m_CurrentStyle->PressedBG, m_CurrentStyle->PressedTextStyle);
        case ControlState::Disabled: return ShowLook(m_CurrentStyle->DisabledBG, m_CurrentStyle->DisabledTextStyle);
    }
}

// ---- label ----

// Finds the label from the template, which exists before the button wakes.
void StyledButton::FindLabel() {
    Ptr<Node> drawn = m_TEXTComponent || !GetNode() ? nullptr : GetNode()->Find(labelName);
    if (drawn) m_TEXTComponent = drawn->Get<StyledText>();
}

void StyledButton::SetButtonText(const std::string& text) {
    FindLabel();
    if (!m_TEXTComponent) return;
    m_TEXTComponent->SetText(text);
    m_TEXTComponent->SetActive(true);
}

void StyledButton::RestoreInitialTextStyle() {
    if (!m_CurrentStyle || m_CurrentStyle->DisableText || m_CurrentStyle->DefaultTextStyle == NoTextStyle) return;
    if (m_TEXTComponent)
        InitTextRectSize(m_TEXTComponent);
    else
        m_TEXTComponent = CreateStyleText();
    SetButtonTextStyle(m_CurrentStyle->DefaultTextStyle);
}

void StyledButton::RestoreInitialTextSize() {
    if (m_TEXTComponent) InitTextRectSize(m_TEXTComponent);
}

Ptr<StyledText> StyledButton::CreateStyleText() {
    Ptr<Node> own = GetNode()->Find(labelName);
    if (Ptr<StyledText> label = own ? own->Get<StyledText>() : nullptr) return label;
    Ptr<StyledText> label = UIControlUtilitys::CreateStyledTextFor(GetNode(), labelName, /*stretchToParent=*/true);
    InitTextRectSize(label);
    label->SetText("Button");
    return label;
}

void StyledButton::InitTextRectSize(Ptr<StyledText> styledText) {
    styledText->GetNode()->SetAnchors({0, 0}, {1, 1});
    styledText->GetNode()->SetOffsets({8, 12}, {-8, -8});
}

void StyledButton::SetButtonTextStyle(TextStyleEnum textStyle) {
    if (textStyle == NoTextStyle || (m_CurrentStyle && m_CurrentStyle->DisableText)) return DeleteButtonTextComponent();
    if (m_TEXTComponent) m_TEXTComponent->SetStyle(textStyle);
}

void StyledButton::DeleteButtonTextComponent() {
    Destroy(m_TEXTComponent ? m_TEXTComponent->GetNode() : GetNode()->Find(labelName));
    m_TEXTComponent = nullptr;
}

// ---- life ----

void StyledButton::OnWake() {
    Button::OnWake();
    Ptr<UIPlayAudio> sound = GetNode()->GetOrAdd<UIPlayAudio>();
    if (Ptr<ButtonAudioOverride> other = Get<ButtonAudioOverride>()) sound->audioName = other->GetAudioAssetName();
    FindLabel();
    if (!m_CurrentStyle && authored != NoButtonStyle) SetStyle(authored);
}

std::string StyledButton::PurposeOf(std::string nodeName) {
    for (const char* start : {"m", "_", "Btn", "btn"})
        if (nodeName.starts_with(start)) nodeName.erase(0, std::strlen(start));
    return nodeName.empty() ? "Button" : nodeName;
}

void StyledButton::OnGrown() {
    SetStyle(ButtonStyleEnum::LargeButtonNormalBlue);
    if (GetNode()->Size().y < m_CurrentStyle->Size.y) SetNativeSize();
    RestoreInitialTextStyle();
    SetButtonText(PurposeOf(Name()));
    saysPurpose = true;
}

// Texts in templates are empty at first. The button stays hidden until it has got a text.
void StyledButton::OnStart() {
    if (!m_TEXTComponent || !buttonText().empty()) return;
    if (saysPurpose) return m_TEXTComponent->SetText(PurposeOf(Name()));
    if (BG()->ShownSprite()) ShowOnceItSpeaks(*this);
}

void StyledButton::ListFields(Fields& f) {
    Button::ListFields(f);
    f("background", m_BGComponent)("label", m_TEXTComponent)("style", authored)("saysPurpose", saysPurpose);
}

// ---- press ----

void StyledButton::OnPointerDown(PointerEvent* event) {
    Button::OnPointerDown(event);
    if (IsInteractable()) TweenScale(pressedScale);
}

// Also needed if it was disabled meanwhile: otherwise it would stay small.
void StyledButton::OnPointerUp(PointerEvent* event) {
    Button::OnPointerUp(event);
    if (m_BuildInTween) TweenScale(1);
}

void StyledButton::OnDisable() {
    Button::OnDisable();
    if (!m_BuildInTween) return;
    m_BuildInTween->Kill();
    m_BuildInTween = nullptr;
    GetNode()->SetLocalScale(ScaledTo(1));
}

void StyledButton::TweenScale(float to) {
    if (m_BuildInTween) m_BuildInTween->Kill();
    m_BuildInTween = Tween::Scale(GetNode(), ScaledTo(to), BUTTON_TWEEN_DURATION);
}

// Mirrored ones, such as an arrow to the next page, stay mirrored.
Vector3 StyledButton::ScaledTo(float size) const {
    const Vector3& now = GetNode()->LocalScale();
    return {std::copysign(size, now.x), std::copysign(size, now.y), size};
}
