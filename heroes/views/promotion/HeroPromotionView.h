#pragma once
// The screen on which a hero is raised: in level, star or rank. It previews what the chosen materials would bring; a
// request sends exactly those that are shown as chosen.

#include "heroes/views/promotion/PromotionMaterials.h"
#include "heroes/views/promotion/PromotionParts.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroCardLarge;
class Tween;
enum class GameEffect : int32_t;

class HeroPromotionView : public UIActionBarBaseView {
public:
    enum class Tab { Level, Star, Skill };  // Skill is the rank

    static Ptr<HeroPromotionView> Open(HeroCardInfo& hero, Tab tab);

    // The animations after a promotion.
    void DoUpgradeLevelAni(int32_t levelDiff);
    void DoUpgradeStarAni();
    void DoUpgradeRankAni(int32_t rankLevelDiff, int32_t rankStageDiff, float progress);

private:
    using InfoRows = HeroPromotionRows::Rows;
    using Offer = HeroPromotionMaterialModel;

    void OnCreateProvider() override { SetActionBar(EProviderType::NORMAL_BACK); }
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void OnResume() override;
    void OnUnloaded() override;

    // ---- for all tabs ----
    void ShowTab(int32_t tab);
    void ShowPanel();
    void ShowWhetherReady();
    void ShowGrades();
    void OnEffectComplete();
    void OnQuickSelect();
    void OnUpgrade();
    void OnMaterialChanged(Ptr<HeroPromotionMaterialModel> changed);
    void ShowMaterials(const HeroPromotionMaterials& materials, const std::string& emptyText);
    void ShowInfoRows(InfoRows rows);
    void ForEachInfoRow(void (HeroPromotionInfoCell::*call)());
    void ShowFullBar();
    void ShowBuffEffects(const std::vector<GameEffect>& effects);
    HeroCardInfo& Preview(int32_t star, int32_t level, int32_t rankExp);
    Ref<UIEffectProperty> PlayEffect(const std::string& name, double seconds);
    void After(double seconds, void (HeroPromotionView::*call)());  // unless he leaves the tab
    void Keep(const Ref<Tween>& tween);                             // likewise

    // ---- level ----
    void ShowLevelPanel();
    void ShowLevelGain(int32_t appendExp);         // of the chosen cards
    void ShowDiplomaGain(int32_t levelOfDiploma);  // likewise
    void ShowNoGain();
    void ShowGain(int32_t appendExp, const HeroCardInfo::Upgrade& gain);
    void ShowLevelRows(int32_t previewLevel);  // 0: only the present values
    int32_t LevelOfChosenDiploma() const;      // 0: none is chosen. A diploma is a super card
    bool TellsOfLevelCap(bool hasDiploma) const;
    void LimitLevelMaterials();
    int32_t LimitExpCards(int32_t need);
    void QuickSelectForLevel();
    void DoLevelUp();

    // ---- star ----
    void ShowStarPanel();
    void ShowStarCosts();
    void ShowStarRows();
    void ShowIfStarCanRise();
    bool LacksLevelForStar() const;
    void OnStarUpgradeResponse(bool success);

    // ---- rank ----
    void ShowRankPanel();
    void ShowRankGain(int32_t appendExp);
    void ShowRankRows(int32_t appendExp);
    void LimitRankMaterials();
    void QuickSelectForRank();
    void DoRankUp();
    void DoUpgradeHeroRank();
    void FlyNewRank();

    Ref<HeroCardInfo> mHero, mPreviewHero;
    Tab mTab = Tab::Level;
    bool mIsAutoSelected = false;  // what the last "Quick select" did
    int32_t mInfoRowCount = 0;
    DisposableGroup mAnimations;
    DisposableGroup mStarCosts;  // follows what he owns of them

    Ref<HeroCardLarge> mLargeCard;
    Ref<StyledTabView> mTabs;
    RefList<StyledText> mTabTitles;
    Ref<Image> mTabLevelBackground, mTabRankBackground, mTabRank, mTabRankStage, mLevelBackground, mRankBackground,
        mRank, mNextStar, mRankNumber;
    RefList<Image> mTabStars, mStars;
    Ref<StyledText> mTabLevel, mLevel, mBonus;
    Ref<HeroPromotionExpItem> mExpBar;
    Ref<HeroPromotionMaterialsAdapter> mMaterials;
    Ref<TableView> mAttributes;
    Ref<Node> mExpPart, mStarPart, mBottom, mPromoteButton, mPromoteRedDot, mQuickSelectButton, mUpgradeButton,
        mRecruitButton, mEffectPlace;
};
