/*
 * Builds controls, writes styles onto them, and measures or removes nodes. The functions keep no
 * state of their own; the style manager, the language and the text direction decide what a style
 * turns into. The makers create a node under its parent, place it and then add the component.
 * SetTextDataWithStyle hands a label on to the font, alignment and shadow helpers, which must bear
 * being run again on the same label.
 */
#include "ui/style/UIControlUtilitys.h"

#include <algorithm>

#include "app/localization/LocalizationService.h"
#include "engine/text/Direction.h"
#include "engine/ui/MeshEffect.h"
#include "ui/style/StyledText.h"
#include "ui/style/StyledToggleButton.h"

// Only Warning asks the style, and is plain red without one. None ends up white in the default
// case, so callers check NeedOverride first.
Color TextStyleColorOverrideHelper::GetColor(EnumTextStyleColorOverride thiz, Ptr<const TextStyle> style) {
    switch (thiz) {
        case EnumTextStyleColorOverride::Warning: return style ? style->Warning : Color{1, 0, 0, 1};
        case EnumTextStyleColorOverride::Green: return GreenColor;
        case EnumTextStyleColorOverride::Gray: return {0.5f, 0.5f, 0.5f, 1};
        default: return {1, 1, 1, 1};
    }
}

namespace UIControlUtilitys {

namespace {

constexpr float lineSpacing = 0.9f;
constexpr int smallestBestFit = 10;

// Outlines are shadows, too, but no style sets them.
std::vector<Ref<Shadow>> PlainShadows(Ptr<Node> node) {
    std::vector<Ref<Shadow>> shadows = node->GetAll<Shadow>();
    // GetAll also returns outlines, as they derive from Shadow. Without this filter, restyling a
    // label would recolour or destroy its outline.
    std::erase_if(shadows, [](const Ref<Shadow>& each) { return Cast<Outline>(each) != nullptr; });
    return shadows;
}

template <class T>
Ptr<T> CreateButton(Ptr<Node> parent, ButtonStyleEnum style, const std::string& objName, bool stretchToParent) {
    Ref<Node> node = CreateUIObject(objName, parent);
    SetCenterPosition(node, stretchToParent);
    Ptr<T> button = node->Add<T>();
    button->SetStyle(style);
    // A stretched button has its parent's size, which the native size would replace.
    if (!stretchToParent) button->SetNativeSize();
    button->RestoreInitialTextStyle();
    return button;
}

}  // namespace

// ---- looks ----

void SetTextDataWithStyle(Ptr<Text> text, const TextStyle& style, bool isBestFit) {
    UpdateTextFont(text, style);
    text->SetFontSize(style.Size);
    UpdateTextAlignment(text);
    text->SetBestFit(isBestFit);
    // The style's size is the upper limit: with a size of 24, the text is fitted between 10 and
    // 24.
    if (isBestFit) text->SetBestFitSizes(smallestBestFit, style.Size);
    text->SetLineSpacing(lineSpacing);
    // On a StyledText this runs its own SetColor. UpdateStyle calls here with the style already
    // stored, so that doesn't apply it a second time.
    text->SetColor({style.Color.r, style.Color.g, style.Color.b, style.Opacity / 100});
    SetShadowEffect(text, style.ShadowOffset, style.ShadowColor);
}

// The styles' own fonts needn't have the letters of other languages.
void UpdateTextFont(Ptr<Text> text, const TextStyle& style) {
    const bool isEnglish = LocalizationService::Instance().CurrentLanguageAbbr() == "en";
    text->SetBold(false);
    // A style without a font gets the default one even in English.
    text->SetFont(style.Font && isEnglish ? Ptr<Font>(style.Font)
                                          : StyleConfigManager::Instance().GetDefaultFontField());
}

void UpdateTextDefaultFont(Ptr<Text> text) {
    // TextStyleEnum{} is the id with the value 0. If it has no style, the text keeps its font.
    if (Ptr<const TextStyle> first = StyleConfigManager::Instance().GetTextStyle(TextStyleEnum{}))
        UpdateTextFont(text, *first);
}

// Runs again at each change of a label, so it mustn't turn right-aligned texts to the left.
void UpdateTextAlignment(Ptr<Text> text) {
    if (!TextDirection::IsRightToLeft()) return;
    // Only left anchors have a case, so a second run finds a right one and changes nothing.
    switch (text->Anchor()) {
        case TextAnchor::UpperLeft: return text->SetAnchor(TextAnchor::UpperRight);
        case TextAnchor::MiddleLeft: return text->SetAnchor(TextAnchor::MiddleRight);
        case TextAnchor::LowerLeft: return text->SetAnchor(TextAnchor::LowerRight);
        default: return;
    }
}

void SetShadowEffect(Ptr<Graphic> graphic, Vector2 shadowOffset, const Color& shadowColor) {
    if (!graphic) return;
    // Needed when a label changes styles: the shadow of the former one would stay otherwise.
    if (shadowOffset == Vector2{}) return DisableShadowEffect(graphic->GetNode());
    const std::vector<Ref<Shadow>> shadows = PlainShadows(graphic->GetNode());
    // Takes the shadow that is there, since adding one at each restyling would pile them up.
    const Ptr<Shadow> shadow = shadows.empty() ? graphic->GetNode()->Add<Shadow>() : Ptr<Shadow>(shadows.front());
    shadow->SetEffectColor(shadowColor);
    shadow->SetEffectDistance(shadowOffset);
}

void DisableShadowEffect(Ptr<Node> target) {
    // The loop runs over a list of its own, so destroying components can't disturb it.
    for (const Ref<Shadow>& each : PlainShadows(target)) Destroy(Ptr<Component>(each));
}

// ---- making ----

Ref<Node> CreateUIObject(const std::string& name, Ptr<Node> parent) {
    Ref<Node> node = Node::CreateRect(name, parent);
    if (parent) node->SetLayer(parent->Layer());
    return node;
}

void SetCenterPosition(Ptr<Node> rectTransform, bool stretchToParent) {
    if (stretchToParent) return rectTransform->FillParent();
    rectTransform->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rectTransform->SetAnchoredPosition({});
}

Ptr<StyledText> CreateStyledTextFor(Ptr<Node> parent, const std::string& objName, bool stretchToParent) {
    Ref<Node> node = CreateUIObject(objName, parent);
    SetCenterPosition(node, stretchToParent);
    Ptr<StyledText> text = node->Add<StyledText>();
    text->SetAnchor(TextAnchor::MiddleCenter);
    text->SetHitTarget(false);
    text->SetMarkup(false);  // callers whose texts contain tags switch it on
    text->SetBestFit(true);  // until it gets a style, which has a size of its own
    return text;
}

Ptr<StyledButton> CreateStyledButtonFor(Ptr<Node> parent, ButtonStyleEnum style, const std::string& objName,
                                        bool stretchToParent) {
    return CreateButton<StyledButton>(parent, style, objName, stretchToParent);
}

Ptr<StyledToggleButton> CreateStyledToggleButtonFor(Ptr<Node> parent, ButtonStyleEnum style, const std::string& objName,
                                                    bool stretchToParent) {
    return CreateButton<StyledToggleButton>(parent, style, objName, stretchToParent);
}

// ---- sizes ----

void SetPreferredSizeWithCurrentAnchors(Ptr<Node> rect) {
    if (!rect) return;
    rect->SetWidth(Layout::PreferredSize(rect, 0));
    rect->SetHeight(Layout::PreferredSize(rect, 1));
}

void SetPreferredSizeWithCurrentAnchors(Ptr<Text> txt) {
    if (!txt) return;
    // Width goes first, so that the height of a wrapped text can be measured at its new width.
    txt->GetNode()->SetWidth(txt->PreferredWidth());
    txt->GetNode()->SetHeight(txt->PreferredHeight());
}

// Position is where the pivot lies, so the corner is found by going back the pivot's share of the
// scaled size. A node at 100, 50 with size 40 x 20, scale 2 and pivot 0.5 gives 60, 30, 80 x 40. A
// negative scale gives a negative width or height.
Rect WorldRect(Ptr<Node> rectTransform) {
    const Vector3 at = rectTransform->Position(), scale = rectTransform->Scale();
    const Vector2 size = rectTransform->SizeDelta() * scale.XY(), pivot = rectTransform->Pivot();
    return {at.x - size.x * pivot.x, at.y - size.y * pivot.y, size.x, size.y};
}

bool Overlaps(Ptr<Node> a, Ptr<Node> b, bool allowInverse) {
    auto rectOf = [&](Ptr<Node> node) {
        Rect rect = WorldRect(node);
        if (!allowInverse) return rect;
        // Turns a mirrored rectangle the right way round: x 100 with width -40 becomes x 60 with
        // width 40.
        return Rect{std::min(rect.x, rect.XMax()), std::min(rect.y, rect.YMax()), std::abs(rect.width),
                    std::abs(rect.height)};
    };
    return rectOf(a).Overlaps(rectOf(b));
}

// ---- removing ----

void RetainOfChildrens(Ptr<Node> target, int32_t retainCount) {
    if (retainCount < 0) return;
    const std::vector<Ref<Node>> children = target->Children();
    // Here i is one above the index, so the unsigned count can stop at 0. Of 5 children with 2 to
    // retain, those at 4, 3 and 2 go.
    for (size_t i = children.size(); i > static_cast<size_t>(retainCount); --i) Destroy(children[i - 1]);
}

}  // namespace UIControlUtilitys
