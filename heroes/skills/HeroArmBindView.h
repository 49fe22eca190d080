#pragma once
// A hero's armband: its stages to leaf through, what its levels give, and the materials that feed it.

#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/growth/HeroArmband.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroPromotionMaterialsAdapter;
class Tween;
class TweenSequence;

class HeroArmBindView : public UIActionBarBaseView {
public:
    static void Open(HeroCardInfo& hero);
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnUnloaded() override;

    HeroArmband& Own() const { return *mHero->ArmbandData; }
    void ShowAll();
    void OnPurchase(bool isDelivered);
    void ShowStage(int32_t stage);
    void ShowBuffEffect();
    void ShowTop();
    void ShowMaterials(ArmbandMaterials materials);
    ArmbandMaterials Picked() const;
    void ShowGain();
    void ShowSkills(int32_t toLevel);

    bool CheckGrowth() const;
    void OnQuickSelect();
    void OnUpgrade();
    void OnUpgraded(int32_t fromLevel, float fromRate);
    void AppendFilling(TweenSequence& steps, float from, float to);
    void PlayLevelUp();

    Ref<HeroCardInfo> mHero;
    Ref<HeroArmband> mShownArmband, mNextArmband;  // the one shown; the one after the hero's own, or none
    bool mIsUpgrading = false;                     // from the request to the end of the bar's run
    Ref<Tween> mBarRun;
    DisposableGroup mEffects;
    Ref<UIHotImage> mIcon;
    Ref<Node> mEffectBehind, mEffectInFront, mLeftButton, mRightButton, mPageMarks, mStoreButton, mExpPart, mBottom;
    Ref<StyledText> mStage, mLevel, mLevelGain, mProgress, mExpGain, mBonus;
    Ref<Slider> mBar;
    Ref<TableView> mAttributes;
    Ref<HeroPromotionMaterialsAdapter> mMaterials;
};
