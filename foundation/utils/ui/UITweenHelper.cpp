/*
 * Builds tweens for counting numbers, rolling texts, fading and scaling, and returns them so that
 * the caller can go on to change or stop them. The number and text tweens pass each step to a
 * callback or write it into a Text; the fades work on the node's AlphaGroup, which GroupOf adds
 * where there is none. The start value of the count-up text, the fade and the scale is applied at
 * once, before the tween runs.
 */
#include "foundation/utils/ui/UITweenHelper.h"

#include "engine/text/Format.h"
#include "engine/text/Utf.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/text/Text.h"

namespace {

Ptr<AlphaGroup> GroupOf(Ptr<Node> obj) { return obj ? obj->GetOrAdd<AlphaGroup>() : nullptr; }

// Decides whether a node takes input: an alpha of 0.0005 already counts as invisible.
bool IsSeen(float alpha) { return std::abs(alpha) > 0.001f; }

// First a letter more is seen at each step, the last one first; then one less, from the first one on.
std::string RolledText(const std::vector<std::string>& letters, int32_t step, const std::string& replace) {
    // For the letters abc and a dash as replacement, step 1 gives c--, step 3 gives cba, step 4
    // gives -bc and step 6 gives three dashes.
    const auto count = static_cast<int32_t>(letters.size());
    std::string text;
    for (int32_t i = 0; i < count; ++i) {
        if (step <= count)
            text += i < step ? letters[count - 1 - i] : replace;
        else
            text += i < step - count ? replace : letters[i];
    }
    return text;
}

}  // namespace

Ref<Tween> UITweenHelper::TweenSetChangingText(Ptr<Text> txt, int32_t source, int32_t target,
                                               const std::string& strFormat, float duration, float delay,
                                               Callback<Ref<Text>, int32_t, int32_t, std::string> onChangeEnd) {
    std::string format = strFormat.empty() ? "{0}" : strFormat;
    // The callbacks hold a plain pointer, so they don't keep the Text alive. txt must not be null,
    // as it is dereferenced here.
    Text* text = &*txt;
    auto show = [=](int32_t value) { text->SetText(Format(format, value)); };
    // Shown now, so that the old text isn't seen during the delay.
    show(source);
    Ref<Tween> tween = Tween::Value<int32_t>(txt, source, target, duration, show);
    tween->SetDelay(delay)->OnComplete([=] { onChangeEnd(text, source, target, format); });
    return tween;
}

Ref<Tween> UITweenHelper::TweenChangingValue(int32_t source, int32_t target, Callback<int32_t> onChanged,
                                             float duration, float delay, Callback<int32_t, int32_t> onChangeEnd) {
    // Without a listener there is nothing to drive, so callers must expect a null tween.
    if (!onChanged) return nullptr;
    Ref<Tween> tween = Tween::Value<int32_t>(nullptr, source, target, duration, std::move(onChanged));
    tween->SetDelay(delay)->OnComplete([=] { onChangeEnd(source, target); });
    return tween;
}

Ref<Tween> UITweenHelper::RollString(Ptr<Text> txt, const std::string& orgStr, const std::string& rollStr,
                                     float duration, const std::string& replace) {
    std::vector<std::string> letters;
    // Split by code points and not by bytes, so that a letter of several bytes is never cut apart.
    for (std::string_view remaining = rollStr; !remaining.empty();)
        AppendCodePoint(letters.emplace_back(), TakeCodePoint(remaining));
    // One half of the steps brings the letters in and the other takes them out: three letters give
    // steps 0 to 6.
    const auto steps = static_cast<int32_t>(letters.size()) * 2;
    Text* text = &*txt;
    return Tween::Value<int32_t>(txt, 0, steps, duration,
                                 [=](int32_t step) { text->SetText(orgStr + RolledText(letters, step, replace)); });
}

bool UITweenHelper::SetObjAplha(Ptr<Node> obj, float alpha, bool changeInteractable) {
    Ptr<AlphaGroup> group = GroupOf(obj);
    if (!group) return false;
    group->SetAlpha(alpha);
    if (changeInteractable) group->SetInteractable(IsSeen(alpha));
    return true;
}

Ref<Tween> UITweenHelper::CustomFaded(Ptr<Node> obj, bool changeInteractable, float duration, float fromAlpha,
                                      float targetAlpha) {
    Ptr<AlphaGroup> group = GroupOf(obj);
    if (!group) return nullptr;
    // Follows the target and not the start: a node that fades out stops taking input at once, and
    // one that fades in takes it from the first frame.
    if (changeInteractable) group->SetInteractable(IsSeen(targetAlpha));
    group->SetAlpha(fromAlpha);
    AlphaGroup* raw = group.Raw();
    return Tween::To<float>(
        group, [=] { return raw->Alpha(); }, [=](float alpha) { raw->SetAlpha(alpha); }, targetAlpha, duration);
}

Ref<Tween> UITweenHelper::CustomScale(Ptr<Node> obj, const Vector3& fromScale, const Vector3& targetScale,
                                      float duration, Ease easeType) {
    // GroupOf serves as the null check here, and gives the node an alpha group as well.
    if (!GroupOf(obj)) return nullptr;
    obj->SetLocalScale(fromScale);
    Ref<Tween> tween = Tween::Scale(obj, targetScale, duration);
    tween->SetEase(easeType);
    return tween;
}
