#pragma once
// The top parts of windows that list items.

#include "ui/core/UIObject.h"

class AdvancedImage;

// A bar with the time left; for a queue also the button that finishes it.
class UseToolTopTime : public UIItem {
public:
    void ShowTime(const std::string& text, float progress);
    void ShowNote(const std::string& text);
    void ShowFinish(std::optional<int32_t> gold);  // none: it is free
    Callback<> OnFinish;

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;

    Ref<Slider> mTimeProgressBar;
    Ref<StyledText> mTimeText, mNote, mGoldText;
    Ref<StyledButton> mFinishButton;
    Ref<Node> mPrice;
};

// An amount that updates by itself.
class UseToolTopIconText : public UIItem {
public:
    void SetIcon(const std::string& iconStr);      // empty: no icon
    void OnValueChange(const std::string& value);  // shows it

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mText;
};
