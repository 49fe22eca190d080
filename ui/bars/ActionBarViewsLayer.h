#pragma once
// The layer of the views with the shared top bar: the bar, the views below or behind it, what covers the scene, and the
// bars over the parts of a phone's screen that are cut out, of which the upper one shows the time and the battery.

#include "engine/core/Disposable.h"
#include "ui/bars/UIActionProvider.h"
#include "ui/core/UIObject.h"

class Image;
class LayoutElement;
class LinearLayout;
class Slider;
class StyledText;

// On a view's template: which of the bars over the cut-out parts it wants.
class SafeBound : public Component {
public:
    EShowSafeBound SafeBoundMode = EShowSafeBound::enDoubleSafeBound;
    void ListFields(Fields& f) override { f("mode", SafeBoundMode); }
};

class ActionBarViewsLayer : public UIItem {
public:
    Ptr<Node> GetViews() const { return mViews; }
    Ptr<Node> GetActionBar() const { return mActionBar; }

    void ShowLook(const UIActionProvider::Look& look);
    void SetNeedBlockScene(bool block) { mBlockScene->SetActive(block); }

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    struct SafeBar {
        Ref<Image> image;
        Ref<LayoutElement> height;
        EnumSafeBoundStyle style = EnumSafeBoundStyle::None;
    };
    static void ShowPicture(SafeBar& bar, EnumSafeBoundStyle style);
    static void ShowHeight(SafeBar& bar, float height);  // 0 hides it
    void ShowSafeBars();
    float HeightOf(EShowSafeBound bar) const;
    void ShowStatus();
    void SeparateBar(bool separate);  // else it lies over the views

    Ref<Node> mActionBar, mViews, mBlockScene;
    Ref<LinearLayout> mUi;
    SafeBar mUpperSafeBar, mLowerSafeBar;
    Ref<StyledText> mTime;
    Ref<Slider> mBattery;
    Ref<Image> mCharging;
    EShowSafeBound mShowSafeBound = EShowSafeBound::enNone;
    Disposable mStatusTimer;  // while the upper bar shows the time and the battery
};
