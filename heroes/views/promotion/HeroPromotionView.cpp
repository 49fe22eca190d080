#include "heroes/views/promotion/HeroPromotionView.h"

#include "config/general/PresentationTables.h"
#include "config/types/GuideTarget.h"
#include "engine/anim/Tween.h"
#include "engine/core/Sort.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroCardLarge.h"
#include "login/session/SessionSystem.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

// In that war heroes grow only by what the explorer meets on his way.
bool IsSinglePVP() { return User().IsSinglePVP(); }

}  // namespace

Ptr<HeroPromotionView> HeroPromotionView::Open(HeroCardInfo& hero, Tab tab) {
    const Ref<HeroPromotionView> view = UIManager::CreateActionBarView<HeroPromotionView>();
    if (!view) return nullptr;
    view->mHero = view->mMaterialAdapter->CurrentHeroInfo = &hero;
    view->mPreviewHeroInfo = HeroCardInfo::CreatePreviewHero(hero);
    view->mLargeCard->SetData(&hero);
    view->ShowGrades();
    view->mTabs->Select(static_cast<int32_t>(tab), /*force=*/true);
    return view;
}

void HeroPromotionView::OnBind(Binder& node) {
    node("m_layerHeroCard", mLargeCard)("Tabs", mTabs);
    for (const char* tab : {"m_btnLevelUp", "m_btnStarUp", "m_btnRankUp"})
        node(Format("Tabs/{0}/m_lblTitle", tab), mTabTitles.emplace_back());
    node("Tabs/m_btnLevelUp/Badge", mTabLevelBG)("Tabs/m_btnLevelUp/Badge/Level", mTabLevel);
    node("Tabs/m_btnStarUp/Stars/mSprTabStar{0}", mTabStars, 5);
    node("Tabs/m_btnRankUp/Badge", mTabRankBG)("Tabs/m_btnRankUp/Badge/Rank", mTabRank);
    node("Tabs/m_btnRankUp/Badge/Stage", mTabRankStage);
    node("m_nodeExp", mNodeExp)("m_nodeExp/Bar", mExp);
    node("m_nodeExp/m_sprLevelUpBG", mLevelUpBG)("m_nodeExp/m_sprLevelUpBG/m_lblLevelUp", mLevelUp);
    node("m_nodeExp/m_sprRankUpBG", mRankUpBG)("m_nodeExp/m_sprRankUpBG/m_sprRankUp", mRankUp);
    node("m_layerStar", mLayerStar)("m_layerStar/Star{0}", mUpgradStars, 5);
    node("m_layerStar/Star1/mSprStarNext", mSprStarNext);
    node("m_AttributeTableView", mInfoTableView)("mLblBuffEffect", mLblBuffEffect)("LayerMaterial", mMaterialAdapter);
    node("BottomNode", mBottomNode)("BottomNode/m_btnPromote/mSprTipEvolution", mSprTipEvolution);
    node("BottomNode/m_btnQuickSelect", mBtnQuickSelect, &HeroPromotionView::OnQuickSelect);
    node("BottomNode/m_btnUpgrade", mBtnUpgrade, &HeroPromotionView::OnUpgrade);
    node("BottomNode/m_btnPromote", mBtnPromote, &HeroPromotionView::OnUpgrade);
    node("BottomNode/mBtnJump", mBtnJump, [] { HeroSources::Heroes().ShowHeroRecruitView(); });
    node("Effect/Hang", mEffectHang)("Effect/RankNumber", mRankNumber);
}

void HeroPromotionView::OnInitGuideObjIdentify() {
    using enum Idientify_Index_Enum;
    mGuide.AddIdentify(mBtnUpgrade, {Heropromotionview_Select_7010700, Heropromotionview_Upgraderank_7030700});
    mGuide.AddIdentify(mBtnPromote, {Heropromotionview_Select_7020700});
}

void HeroPromotionView::OnInitializeComponent() {
    mLargeCard->Layout = EnumHeroLargeCardLayout::PhotoPartOnly;
    mTabs->InitTabs({"", "", ""});  // mTabTitles are in the template
    mTabs->onTabChanged.AddListener({this, &HeroPromotionView::ShowTab});
    mMaterialAdapter->OnChanged = {this, &HeroPromotionView::OnMaterialChanged};
    mBottomNode->SetActive(!IsSinglePVP());
}

// He may have recruited or bought materials, or locked a chosen hero on that one's page. Else what he has chosen stays.
void HeroPromotionView::OnResume() {
    UIActionBarBaseView::OnResume();
    if (!mHero) return;
    const HeroPromotionMaterials chosen = mMaterialAdapter->GetSelectedMaterials();  // the star's costs are no choice
    const bool hasLocked = std::ranges::any_of(chosen, [](const Ref<HeroPromotionMaterialModel>& each) {
        const auto hero = Cast<HeroCardInfo>(each->itemInfo);
        return hero && hero->IsLockedByUser;
    });
    if (mCurrentTab == Tab::Star || chosen.empty() || hasLocked) ShowPanel();
}

void HeroPromotionView::OnUnloaded() {
    UIActionBarBaseView::OnUnloaded();
    mTabPartDisposable.Clear();
    if (mPreviewHeroInfo) mPreviewHeroInfo->Dispose();
}

void HeroPromotionView::ShowTab(int32_t tab) {
    mTabPartDisposable.Clear();
    ForEachInfoRow(&HeroPromotionInfoCell::CloseNumberAniamtion);
    mRankNumber->SetActive(false);
    mCurrentTab = static_cast<Tab>(tab);
    for (int32_t i = 0; i < std::ssize(mTabTitles); ++i)
        mTabTitles[i]->SetStyle(i == tab ? TextStyleEnum::KEL_Green_W2_Normal_ : TextStyleEnum::KEL_White_W2_Normal_);
    ShowGrades();
    ShowPanel();
    mInfoTableView->ResetScroll();
}

void HeroPromotionView::ShowPanel() {
    const bool isStar = mCurrentTab == Tab::Star;
    mNodeExp->SetActive(!isStar);
    mLevelUpBG->SetActive(mCurrentTab == Tab::Level);
    mRankUpBG->SetActive(mCurrentTab == Tab::Skill);
    mLayerStar->SetActive(isStar);
    mBtnQuickSelect->SetActive(!isStar);
    mBtnUpgrade->SetActive(!isStar);
    mBtnPromote->SetActive(isStar);
    mBtnJump->SetActive(false);  // a tab without materials shows it
    switch (mCurrentTab) {
        case Tab::Level: return ShowLevelPanel();
        case Tab::Star: return ShowStarPanel();
        case Tab::Skill: return ShowRankPanel();
    }
}

void HeroPromotionView::ShowGrades() {
    ClearDisposable();
    HeroCardHelper::ShowHeroLevel(mTabLevel, mTabLevelBG, *mHero, Disposables());
    HeroCardHelper::ShowHeroLevel(mLevelUp, mLevelUpBG, *mHero, Disposables());
    HeroCardHelper::ShowHeroStar(mTabStars, *mHero);
    HeroCardHelper::ShowHeroRank(mTabRank, mTabRankStage, mTabRankBG, *mHero);
    HeroCardHelper::ShowHeroRank(mRankUp, nullptr, mRankUpBG, *mHero);
}

void HeroPromotionView::OnEffectComplete() {
    if (mCurrentTab != Tab::Star) ForEachInfoRow(&HeroPromotionInfoCell::OpenNumberAniamtion);
    mIsAutoSelected = false;  // nothing is chosen now: the next press chooses
    ShowGrades();
    ShowPanel();
}

// ---- buttons and materials ----

void HeroPromotionView::OnQuickSelect() {
    mIsAutoSelected = !mIsAutoSelected;
    mCurrentTab == Tab::Skill ? QuickSelectForRank() : QuickSelectForLevel();
    mMaterialAdapter->Refresh();
    mMaterialAdapter->ShowChosen();
}

void HeroPromotionView::OnUpgrade() {
    if (HeroSpec::CheckExperienceHero(mHero, /*popupTip=*/true)) return;
    if (mCurrentTab == Tab::Star)
        HeroUpgradeStarHandler::DoUpgradeHeroStar(*mHero, {this, &HeroPromotionView::OnStarUpgradeResponse});
    else
        mCurrentTab == Tab::Skill ? DoRankUp() : DoLevelUp();
}

void HeroPromotionView::OnMaterialChanged(Ptr<HeroPromotionMaterialModel> changed) {
    if (const auto hero = Cast<HeroCardInfo>(changed->itemInfo); hero && hero->IsOfficer()) {
        changed->selectedAmount = 0;
        return ToastOf("city_office_working_tips");
    }
    mCurrentTab == Tab::Skill ? LimitRankMaterials() : LimitLevelMaterials();
}

// In that war he can choose none. What a tab says in place of materials, such as that the hero is at the top, stays.
void HeroPromotionView::ShowMaterials(const HeroPromotionMaterials& materials, const std::string& emptyText) {
    IsSinglePVP() && !materials.empty() ? mMaterialAdapter->Show({}, "") : mMaterialAdapter->Show(materials, emptyText);
}

// ---- previews ----

void HeroPromotionView::ShowInfoRows(InfoRows rows) {
    mInfoRowCount = static_cast<int32_t>(rows.size());
    HeroPromotionRows::Show(*this, mInfoTableView, std::move(rows), mCurrentTab == Tab::Star ? 100 : 0);
}

void HeroPromotionView::ForEachInfoRow(void (HeroPromotionInfoCell::*call)()) {
    for (int32_t i = 0; i < mInfoRowCount; ++i)
        if (const auto row = RowAt<HeroPromotionInfoCell>(mInfoTableView, i)) ((*row).*call)();
}

void HeroPromotionView::ShowFullBar() { mExp->ShowFull(Lang::GetString("herolevel_max")); }

// Live servers may give these effects. Ours has none of them, and wouldn't count them when it raises a hero.
void HeroPromotionView::ShowBuffEffects(const std::vector<GameEffect>& effects) {
    std::string lines;
    for (GameEffect effect : effects) {
        const float value = Systems().BuffComputation()->SumAllGameEffect(effect).FloatValue();
        const auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
        if (value <= 0 || !row) continue;
        // Of these two the description has a place for the value, of the others the name.
        const bool isDescribed =
            effect == GameEffect::HERO_RANK_CHIP_REDUCE || effect == GameEffect::HERO_RANK_USE_RATIO_INCREASED;
        lines += (lines.empty() ? "" : "\n") + Lang::GetString(std::string(isDescribed ? row->Desc : row->Name), value);
    }
    mLblBuffEffect->SetText(lines);
    mLblBuffEffect->SetActive(!lines.empty());
}

HeroCardInfo& HeroPromotionView::Preview(int32_t star, int32_t level, int32_t rankExp) {
    HeroPromotionRows::SetPreview(*mPreviewHeroInfo, *mHero, star, level, rankExp);
    return *mPreviewHeroInfo;
}

// ---- effects ----

Ref<UIEffectProperty> HeroPromotionView::PlayEffect(const std::string& name, double seconds) {
    return CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("UIEffectTemp/Prefab/" + name), "", mEffectHang,
                                  static_cast<float>(seconds));
}

void HeroPromotionView::After(double seconds, void (HeroPromotionView::*call)()) {
    Timer::After(seconds, {this, call}).AddTo(mTabPartDisposable);
}

void HeroPromotionView::Keep(const Ref<Tween>& tween) {
    Disposable([tween] { tween->Kill(); }).AddTo(mTabPartDisposable);
}
