#pragma once
// A hero's armband: its stages to leaf through, what its levels give, and the materials that feed it.

#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/growth/HeroArmband.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroPromotionMaterialsAdapter;
class Tween;

class HeroArmBindView : public UIActionBarBaseView {
public:
    static void Open(HeroCardInfo& hero);
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnUnloaded() override;

    HeroArmband& Own() const { return *mHeroInfo->ArmbandData; }
    void Init();
    void OnPurchase(bool isDelivered);
    void ShowStage(int32_t stage);
    void ShowBuffEffect();
    void DisplayTop();
    void DisplayMaterial(ArmbandMaterials materials);
    ArmbandMaterials Picked() const;
    void DisplayGain();
    void DisplaySkills(int32_t toLevel);

    bool CheckGrowth() const;
    void OnClickQuickSelectCallback();
    void OnClickUpgradeCallback();
    void OnUpgraded(int32_t fromLevel, float fromRate);
    void UpgradedAni();

    Ref<HeroCardInfo> mHeroInfo;
    Ref<HeroArmband> mCurArmband, mNextArband;  // the one shown; the one after his own, or none
    bool mIsUprading = false;                   // from the request to the end of the bar's run
    Ref<Tween> mLevelUpAniSequence;
    DisposableGroup mArmBandEffect;
    Ref<UIHotImage> mArmBindIcon;
    Ref<Node> mEffectBGHang, mEffectHang, mBtnLeft, mBtnRight, mStep, mJumpStore, mExp, mBottom;
    Ref<StyledText> mStage, mLevel, mLblUpgradeDesc, mLblCurExp, mLblGainExp, mLblBuffEffect;
    Ref<Slider> mSprLevelExpProgress;
    Ref<TableView> mAttributeTableView;
    Ref<HeroPromotionMaterialsAdapter> mMaterials;
};
