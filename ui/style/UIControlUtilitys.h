#pragma once
// Makes, places, measures and styles controls.

#include "engine/ui/text/Text.h"
#include "ui/style/StyleConfigManager.h"

class StyledButton;
class StyledText;
class StyledToggleButton;

namespace TextStyleColorOverrideHelper {

constexpr Color GreenColor{0.2f, 1, 0, 1};
Color GetColor(EnumTextStyleColorOverride thiz, Ptr<const TextStyle> style);
inline bool NeedOverride(EnumTextStyleColorOverride thiz) { return thiz != EnumTextStyleColorOverride::None; }

}  // namespace TextStyleColorOverrideHelper

namespace UIControlUtilitys {

constexpr Vector2 sOutlineDist{1.2f, -1.2f};

// ---- looks ----
void SetTextDataWithStyle(Ptr<Text> text, const TextStyle& style, bool isBestFit = false);
void UpdateTextFont(Ptr<Text> text, const TextStyle& style);
void UpdateTextDefaultFont(Ptr<Text> text);
void UpdateTextAlignment(Ptr<Text> text);  // in right-to-left languages, left-aligned texts become right-aligned
void SetShadowEffect(Ptr<Graphic> graphic, Vector2 shadowOffset, const Color& shadowColor);  // none at 0, 0
void DisableShadowEffect(Ptr<Node> target);                                                  // outlines stay

// ---- making: in the middle of the parent, or as large as it ----
Ref<Node> CreateUIObject(const std::string& name, Ptr<Node> parent = nullptr);
void SetCenterPosition(Ptr<Node> rectTransform, bool stretchToParent = false);
Ptr<StyledText> CreateStyledTextFor(Ptr<Node> parent, const std::string& objName = "Text",
                                    bool stretchToParent = false);
Ptr<StyledButton> CreateStyledButtonFor(Ptr<Node> parent, ButtonStyleEnum style, const std::string& objName = "Button",
                                        bool stretchToParent = false);
Ptr<StyledToggleButton> CreateStyledToggleButtonFor(Ptr<Node> parent, ButtonStyleEnum style,
                                                    const std::string& objName = "ToggleButton",
                                                    bool stretchToParent = false);

// ---- sizes ----
void SetPreferredSizeWithCurrentAnchors(Ptr<Node> rect);
void SetPreferredSizeWithCurrentAnchors(Ptr<Text> txt);
Rect WorldRect(Ptr<Node> rectTransform);
bool Overlaps(Ptr<Node> a, Ptr<Node> b, bool allowInverse = false);  // those that only touch don't

// ---- removing ----
void RetainOfChildrens(Ptr<Node> target, int32_t retainCount);  // the first ones; too many or below 0: all
template <class T>
bool RemoveComponent(Ptr<Node> target) {
    Ptr<T> found = target->Get<T>();
    if (found) Destroy(Ptr<Component>(found));
    return static_cast<bool>(found);
}

}  // namespace UIControlUtilitys
