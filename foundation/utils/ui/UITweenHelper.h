#pragma once
// Small animations of UI objects. Each answers its tween, to be chained, kept or killed.

#include "engine/anim/Tween.h"

class Text;

namespace UITweenHelper {

// Counts in a text; an empty format shows the bare number. The first number shows at once, also before a delay.
// `onChangeEnd` gets the text, source, target and format.
Ref<Tween> TweenSetChangingText(Ptr<Text> txt, int32_t source, int32_t target, const std::string& strFormat,
                                float duration, float delay = 0,
                                Callback<Ref<Text>, int32_t, int32_t, std::string> onChangeEnd = nullptr);
// None without onChanged.
Ref<Tween> TweenChangingValue(int32_t source, int32_t target, Callback<int32_t> onChanged, float duration,
                              float delay = 0, Callback<int32_t, int32_t> onChangeEnd = nullptr);
// Rolls `rollStr` in and out behind `orgStr`, with `replace` for each missing letter. "ABC" behind "x" shows "x   ",
// "xC  ", "xCB ", "xCBA", and then "x BC", "x  C", "x   ".
Ref<Tween> RollString(Ptr<Text> txt, const std::string& orgStr, const std::string& rollStr, float duration,
                      const std::string& replace = " ");

// These use the object's alpha group, and add a missing one. For a destroyed object they return false or none. With
// `changeInteractable` an invisible object takes no input.
bool SetObjAplha(Ptr<Node> obj, float alpha, bool changeInteractable = true);
Ref<Tween> CustomFaded(Ptr<Node> obj, bool changeInteractable = true, float duration = 0.2f, float fromAlpha = 0,
                       float targetAlpha = 1);
Ref<Tween> CustomScale(Ptr<Node> obj, const Vector3& fromScale, const Vector3& targetScale, float duration,
                       Ease easeType = Ease::Linear);

}  // namespace UITweenHelper
