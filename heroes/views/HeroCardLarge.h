#pragma once
// A hero at full size: the portrait, and under it the skills, the values in battles, and the captivity. It fills the
// node that it is bound to: some 640 by 900, or 640 by 300 for the photo part alone.

#include "config/types/GuideTarget.h"
#include "config/types/ItemIds.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/views/Hero3DView.h"
#include "ui/core/UIObject.h"

class AbsSkill;
class HeroCaptivityPanel;
enum class SkillAddType : int32_t;

class HeroCardLarge : public UIItem {
public:
    static constexpr int32_t NORMAL_REBORN_GOODS = ItemIds::SmellingSalts, ADVANCE_REBORN_GOODS = ItemIds::ElixirOfLife;

    // ---- set before SetData ----
    EnumHeroLargeCardLayout Layout = EnumHeroLargeCardLayout::Normal;  // or PhotoPartOnly
    bool ShowEnemyBuff = false;  // an opponent: the battle values come first, with the bonuses of opponents

    void SetData(Ptr<HeroCardInfo> hero, bool isShowHeroEffect = false);
    void ResetTab();  // back to the tab that comes first for this hero
    void InitTabs();  // shows the skills
    void SetArmBand();
    void SetHeroSkills(HeroCardInfo& hero);

private:
    enum Tab { SkillsTab, StageTab, CaptivityTab };

    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mAwakeButton, {Idientify_Index_Enum::Herocardlarge_27000400});
    }
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void ShowTab(int32_t tab);
    void ShowHeroData(HeroCardInfo& hero, bool isShowHeroEffect);
    void SetHeroStatus(const HeroCardInfo& hero);
    void ShowSkills(Ptr<Node> panel, const RefList<AbsSkill>& skills);
    void ShowStageData(HeroCardInfo& hero);
    std::string WithBonus(float value, SkillAddType type) const;
    void ShowAwakeButton();
    void OnDirection(const AbsSkill& skill);
    void OnArmband();
    void OnAwake();

    Ref<HeroCardInfo> mHero;
    Ref<Hero3DView> mModel;
    DisposableGroup mFollowing, mStageValues, mArmbandEffect;
    Ref<Node> mSmallBackground, mBigBackground, mPortrait, mStatus, mStatusIcon, mNoRankCardsButton, mPowerPart,
        mBottomPart, mShareButton, mEffectBehind, mEffectInFront, mAwakeButton, mAwakeLock, mSkillPage, mStagePage,
        mSkills, mStageSkills, mTrialTime;
    Ref<Image> mQuality, mType, mLevelBackground, mRankBackground, mRank, mRankStage, mTroopIcon, mCaptivityIcon;
    RefList<Image> mStars;
    Ref<UIHotImage> mArmbandIcon;
    Ref<StyledText> mStatusText, mName, mPower, mLevel, mTroopCount, mTroopName;
    RefList<StyledText> mAttributes;  // damage, health, speed, range
    Ref<StyledTabView> mTabs;
    Ref<HeroCaptivityPanel> mCaptivity;
    Ref<CountdownLabel> mTrialTimeLeft;
};
