#pragma once
// Bars that show how far something is.

#include "engine/ui/controls/Selectable.h"
#include "ui/controls/IconType.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/style/StyledText.h"

enum class ProgressBarType { Blue = 0, Red = 1, Green = 2, Yellow = 3 };
ENUM_NAMES(ProgressBarType, Blue, Red, Green, Yellow)

// A bar with an icon before it and a text at each end.
class CommonProgressBar : public Component {
public:
    ProgressBarType GetProgressBarType() const { return mProgressBarType; }
    void SetProgressBarType(ProgressBarType type);  // throws outside the type
    IconType GetIconType() const { return mIconType; }
    void SetIconType(IconType type);

    std::string LeftText() const { return mLeftText ? mLeftText->GetText() : ""; }
    std::string RightText() const { return mRightText ? mRightText->GetText() : ""; }
    void SetLeftText(const std::string& text) { mLeftText->SetText(text); }
    void SetRightText(const std::string& text) { mRightText->SetText(text); }
    bool IsIconImageActive() const { return IsShown(mIcon); }
    bool IsLeftTextActive() const { return IsShown(mLeftText); }
    bool IsRightTextActive() const { return IsShown(mRightText); }
    void SetIconImageActive(bool active) { ShowPart(mIcon, active); }
    void SetLeftTextActive(bool active) { ShowPart(mLeftText, active); }
    void SetRightTextActive(bool active) { ShowPart(mRightText, active); }
    Ptr<::Slider> Slider() const { return mSlider; }

    void OnWake() override;
    void OnGrown() override;
    void ListFields(Fields& f) override;

private:
    static bool IsShown(Ptr<Component> part) { return part && part->GetNode()->IsActive(); }
    static void ShowPart(Ptr<Component> part, bool active) {
        if (part) part->SetActive(active);
    }
    void MakeParts();
    Ptr<AdvancedImage> MakeImage(Ptr<Node> parent, const char* name);
    Ptr<StyledText> MakeText(const char* name, TextAnchor anchor);

    ProgressBarType mProgressBarType = ProgressBarType::Blue;
    IconType mIconType = IconType::Gold;
    Ref<AdvancedImage> mBackground, mFill, mIcon;
    Ref<StyledText> mLeftText, mRightText;
    Ref<::Slider> mSlider;
};

// A filled image that changes its colour, or its picture, at key points of the way. No template has one yet.
class UIProgressBar : public Component {
public:
    void SetForeGroundFillAmount(float fillAmount);
    void SetIntentGroundFillAmount(float fillAmount);  // a second layer: how far it would go
    float GetForeGroundKey(float ratio) const;         // the first key point that isn't below; -1 without one

    Ref<Image> IntentGround, ForeGround;
    std::vector<float> KeyPoint;
    std::vector<Color> ForeGroundColor;         // one for each key point
    std::vector<Ref<Sprite>> ForeGroundSprite;  // or these

    void ListFields(Fields& f) override;

private:
    void UpdateForeGround();
};
