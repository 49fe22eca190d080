#pragma once
// A plane's five cores. Each is activated, then fed; at its highest level it opens the next.

#include "airforce/views/PlaneItems.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroPromotionProgressBar;
class ItemPresenter;
class SlideBarWithButton;

class AirplaneCoreView : public UIActionBarBaseView {
public:
    static constexpr int64_t ITEM_EXP = 100;  // experience that a core gets from one manual

    static void Open(const Ref<AirplaneInfo>& plane);

private:
    void OnBind(Binder& node) override;
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void SetData(const Ref<AirplaneInfo>& plane);

    const AirplaneCoreInfo& Core() const { return mPlane->CoreInfos[mCoreIndex]; }
    bool IsOpen(int index) const { return index == 0 || mPlane->CoreInfos[index - 1].IsMax(); }
    void SelectCoreBall(int index);
    void RefreshView();
    void UpdateSliderRange();
    void ShowPreview();
    void ShowExperience();
    int64_t ChosenExp() const;  // that the chosen manuals bring
    AirplaneCoreInfo::Rise ChosenRise() const;
    void ActivateOrFeed();

    Ref<AirplaneInfo> mPlane;
    int mCoreIndex = 0;
    Ref<AirplaneStage> mStage;
    RefList<Node> mBalls, mBallLocks, mBallGlows;
    RefList<StyledText> mBallLevels;
    Ref<StyledText> mLevel, mExp, mExpGain, mLevelGain, mManualCount;
    Ref<HeroPromotionProgressBar> mExpBar;
    Ref<TableView> mEffects;
    Ref<NeedItemList> mParts;
    Ref<Node> mFeedPart;
    Ref<ItemPresenter> mManual;
    Ref<SlideBarWithButton> mSlider;
    Ref<StyledButton> mUpgradeButton;
};
