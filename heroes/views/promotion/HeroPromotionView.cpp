/*
 * Drives the screen for raising a hero: opens it, switches between level, star and rank, and turns
 * a press into the request of the current tab. Selecting a tab runs ShowTab, which stops what the
 * old tab left running and calls ShowPanel; that shows or hides the shared parts and lets the
 * tab's own method fill them. Amounts changed in the material row come back through
 * OnMaterialChanged, which limits them and updates the buttons. Forecasts are written into one
 * preview hero, so they leave the real one as it is.
 */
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
#include "ui/effects/ImageExtension.h"

namespace {

// In "Lone Wolves" heroes grow only by what the explorer meets on his way.
bool IsSinglePVP() { return User().IsSinglePVP(); }

}  // namespace

// What the panels read, above all mHero and the preview, has to be set before Select, because the
// selection is what first fills the panel. A null result means that the view couldn't be created.
Ptr<HeroPromotionView> HeroPromotionView::Open(HeroCardInfo& hero, Tab tab) {
    const Ref<HeroPromotionView> view = UIManager::CreateActionBarView<HeroPromotionView>();
    if (!view) return nullptr;
    view->mHero = view->mMaterials->CurrentHeroInfo = &hero;
    view->mPreviewHero = HeroCardInfo::CreatePreviewHero(hero);
    view->mLargeCard->SetData(&hero);
    view->ShowGrades();
    view->mTabs->Select(static_cast<int32_t>(tab), /*force=*/true);
    return view;
}

void HeroPromotionView::OnBind(Binder& node) {
    node("m_layerHeroCard", mLargeCard)("Tabs", mTabs);
    // The titles are stored in the order of Tab, as ShowTab finds the one to mark by comparing its
    // index with the tab's number.
    for (const char* tab : {"m_btnLevelUp", "m_btnStarUp", "m_btnRankUp"})
        node(Format("Tabs/{0}/m_lblTitle", tab), mTabTitles.emplace_back());
    node("Tabs/m_btnLevelUp/Badge", mTabLevelBackground)("Tabs/m_btnLevelUp/Badge/Level", mTabLevel);
    node("Tabs/m_btnStarUp/Stars/mSprTabStar{0}", mTabStars, 5);
    node("Tabs/m_btnRankUp/Badge", mTabRankBackground)("Tabs/m_btnRankUp/Badge/Rank", mTabRank);
    node("Tabs/m_btnRankUp/Badge/Stage", mTabRankStage);
    node("m_nodeExp", mExpPart)("m_nodeExp/Bar", mExpBar);
    node("m_nodeExp/m_sprLevelUpBG", mLevelBackground)("m_nodeExp/m_sprLevelUpBG/m_lblLevelUp", mLevel);
    node("m_nodeExp/m_sprRankUpBG", mRankBackground)("m_nodeExp/m_sprRankUpBG/m_sprRankUp", mRank);
    node("m_layerStar", mStarPart)("m_layerStar/Star{0}", mStars, 5);
    node("m_layerStar/Star1/mSprStarNext", mNextStar);
    node("m_AttributeTableView", mAttributes)("mLblBuffEffect", mBonus)("LayerMaterial", mMaterials);
    node("BottomNode", mBottom)("BottomNode/m_btnPromote/mSprTipEvolution", mPromoteRedDot);
    node("BottomNode/m_btnQuickSelect", mQuickSelectButton, &HeroPromotionView::OnQuickSelect);
    node("BottomNode/m_btnUpgrade", mUpgradeButton, &HeroPromotionView::OnUpgrade);
    node("BottomNode/m_btnPromote", mPromoteButton, &HeroPromotionView::OnUpgrade);
    node("BottomNode/mBtnJump", mRecruitButton, [] { HeroSources::Heroes().ShowHeroRecruitView(); });
    node("Effect/Hang", mEffectPlace)("Effect/RankNumber", mRankNumber);
}

void HeroPromotionView::OnInitGuideObjIdentify() {
    using enum Idientify_Index_Enum;
    mGuide.AddIdentify(mUpgradeButton, {Heropromotionview_Select_7010700, Heropromotionview_Upgraderank_7030700});
    mGuide.AddIdentify(mPromoteButton, {Heropromotionview_Select_7020700});
}

void HeroPromotionView::OnInitializeComponent() {
    mLargeCard->Layout = EnumHeroLargeCardLayout::PhotoPartOnly;
    mTabs->InitTabs({"", "", ""});  // mTabTitles are in the template
    mTabs->onTabChanged.AddListener({this, &HeroPromotionView::ShowTab});
    mMaterials->OnChanged = {this, &HeroPromotionView::OnMaterialChanged};
    mBottom->SetActive(!IsSinglePVP());
}

// He may have recruited or bought materials, or locked a chosen hero on that one's page. Else what he has chosen stays.
void HeroPromotionView::OnResume() {
    UIActionBarBaseView::OnResume();
    // Until Open has set the hero there is nothing to show, and ShowPanel would read an empty
    // mHero.
    if (!mHero) return;
    const HeroPromotionMaterials chosen = mMaterials->GetSelectedMaterials();  // the star's costs are no choice
    const bool hasLocked = std::ranges::any_of(chosen, [](const Ref<HeroPromotionMaterialModel>& each) {
        const auto hero = Cast<HeroCardInfo>(each->itemInfo);
        return hero && hero->IsLockedByUser;
    });
    if (mTab == Tab::Star || chosen.empty() || hasLocked) ShowPanel();
}

// Timers and tweens end before the preview hero is disposed of, since their callbacks use this
// view. The preview was created in Open, and is empty if Open didn't get that far.
void HeroPromotionView::OnUnloaded() {
    UIActionBarBaseView::OnUnloaded();
    mAnimations.Clear();
    if (mPreviewHero) mPreviewHero->Dispose();
}

// Clearing mAnimations ends the timers and tweens that After and Keep put there, so that a late
// step of the old tab's effect can't change the new tab. mTab is set before the Show methods,
// which choose by it.
void HeroPromotionView::ShowTab(int32_t tab) {
    mAnimations.Clear();
    // mInfoRowCount still counts the old tab's rows here; on the first selection it is 0 and
    // nothing is called.
    ForEachInfoRow(&HeroPromotionInfoCell::CloseNumberAniamtion);
    mRankNumber->SetActive(false);
    mTab = static_cast<Tab>(tab);
    for (int32_t i = 0; i < std::ssize(mTabTitles); ++i)
        mTabTitles[i]->SetStyle(i == tab ? TextStyleEnum::KEL_Green_W2_Normal_ : TextStyleEnum::KEL_White_W2_Normal_);
    ShowGrades();
    ShowPanel();
    // Done here and not in ShowPanel, which also runs after a promotion or a resume, when the
    // player's place in the list isn't reset.
    mAttributes->ResetScroll();
}

// Sets the shared parts first and calls the tab's method afterwards, so that the latter can
// overrule them. ShowWhetherReady comes last because it reads the materials which that method has
// just put in.
void HeroPromotionView::ShowPanel() {
    const bool isStar = mTab == Tab::Star;
    mExpPart->SetActive(!isStar);
    mLevelBackground->SetActive(mTab == Tab::Level);
    mRankBackground->SetActive(mTab == Tab::Skill);
    mStarPart->SetActive(isStar);
    mQuickSelectButton->SetActive(!isStar);
    mUpgradeButton->SetActive(!isStar);
    mPromoteButton->SetActive(isStar);
    mRecruitButton->SetActive(false);  // a tab without materials shows it
    switch (mTab) {
        case Tab::Level: ShowLevelPanel(); break;
        case Tab::Star: ShowStarPanel(); break;
        case Tab::Skill: ShowRankPanel(); break;
    }
    ShowWhetherReady();
}

// A press on a grey button says what is missing.
void HeroPromotionView::ShowWhetherReady() {
    ImageExtension::SetGrayForUI(mQuickSelectButton, mMaterials->Materials().empty());
    ImageExtension::SetGrayForUI(mUpgradeButton, mMaterials->GetSelectedMaterials().empty());
    ImageExtension::SetGrayForUI(mPromoteButton, mHero->Star() >= mHero->GetMaxStar() || LacksLevelForStar());
}

void HeroPromotionView::ShowGrades() {
    // ShowHeroLevel is given Disposables() for what it sets up. Without clearing them first, each
    // call would add to those of the call before.
    ClearDisposable();
    HeroCardHelper::ShowHeroLevel(mTabLevel, mTabLevelBackground, *mHero, Disposables());
    HeroCardHelper::ShowHeroLevel(mLevel, mLevelBackground, *mHero, Disposables());
    HeroCardHelper::ShowHeroStar(mTabStars, *mHero);
    HeroCardHelper::ShowHeroRank(mTabRank, mTabRankStage, mTabRankBackground, *mHero);
    HeroCardHelper::ShowHeroRank(mRank, nullptr, mRankBackground, *mHero);
}

void HeroPromotionView::OnEffectComplete() {
    // Must come before ShowPanel: the rows begin to turn their numbers when they are bound to new
    // values, and by then the flag has to be set.
    if (mTab != Tab::Star) ForEachInfoRow(&HeroPromotionInfoCell::OpenNumberAniamtion);
    mIsAutoSelected = false;  // nothing is chosen now: the next press chooses
    ShowGrades();
    ShowPanel();
}

// ---- buttons and materials ----

void HeroPromotionView::OnQuickSelect() {
    mIsAutoSelected = !mIsAutoSelected;
    if (mTab == Tab::Skill)
        QuickSelectForRank();
    else
        QuickSelectForLevel();
    // Refresh draws the new amounts, then ShowChosen scrolls to a chosen card. The buttons follow
    // last, since a cleared choice makes the upgrade button grey.
    mMaterials->Refresh();
    mMaterials->ShowChosen();
    ShowWhetherReady();
}

void HeroPromotionView::OnUpgrade() {
    if (HeroSpec::CheckExperienceHero(mHero, /*popupTip=*/true)) return;
    switch (mTab) {
        case Tab::Level: return DoLevelUp();
        case Tab::Star:
            return HeroUpgradeStarHandler::DoUpgradeHeroStar(*mHero, {this, &HeroPromotionView::OnStarUpgradeResponse});
        case Tab::Skill: return DoRankUp();
    }
}

void HeroPromotionView::OnMaterialChanged(Ptr<HeroPromotionMaterialModel> changed) {
    // The adapter has already stored the new amount and redraws after this call, so setting it
    // back to 0 is enough to refuse a hero who holds an office.
    if (const auto hero = Cast<HeroCardInfo>(changed->itemInfo); hero && hero->IsOfficer()) {
        changed->selectedAmount = 0;
        return ToastOf("city_office_working_tips");
    }
    if (mTab == Tab::Skill)
        LimitRankMaterials();
    else
        LimitLevelMaterials();
    ShowWhetherReady();
}

// In "Lone Wolves" he can choose none. What a tab says in place of materials, such as that the hero is at the top,
// stays.
void HeroPromotionView::ShowMaterials(const HeroPromotionMaterials& materials, const std::string& emptyText) {
    if (IsSinglePVP() && !materials.empty())
        mMaterials->Show({}, "");
    else
        mMaterials->Show(materials, emptyText);
}

// ---- previews ----

void HeroPromotionView::ShowInfoRows(InfoRows rows) {
    // Counted before the rows are moved away on the next lines; ForEachInfoRow relies on it.
    mInfoRowCount = static_cast<int32_t>(rows.size());
    constexpr float starRowHeight = 100, templatesHeight = 0;
    HeroPromotionRows::Show(*this, mAttributes, std::move(rows), mTab == Tab::Star ? starRowHeight : templatesHeight);
}

void HeroPromotionView::ForEachInfoRow(void (HeroPromotionInfoCell::*call)()) {
    for (int32_t i = 0; i < mInfoRowCount; ++i)
        if (const auto row = RowAt<HeroPromotionInfoCell>(mAttributes, i)) ((*row).*call)();
}

void HeroPromotionView::ShowFullBar() { mExpBar->ShowFull(Lang::GetString("herolevel_max")); }

// Live servers may give these effects. Ours has none of them, and wouldn't count them when it raises a hero.
void HeroPromotionView::ShowBuffEffects(const std::vector<GameEffect>& effects) {
    std::string lines;
    for (GameEffect effect : effects) {
        const float value = Systems().BuffComputation()->SumAllGameEffect(effect).FloatValue();
        const auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
        // Effects without a gain or a table row are left out. With sums of 5, 0 and 2 the label
        // gets two lines with one break between them; with none above 0 it is hidden.
        if (value <= 0 || !row) continue;
        // Of these two the description has a place for the value, of the others the name.
        const bool isDescribed =
            effect == GameEffect::HERO_RANK_CHIP_REDUCE || effect == GameEffect::HERO_RANK_USE_RATIO_INCREASED;
        lines += (lines.empty() ? "" : "\n") + Lang::GetString(std::string(isDescribed ? row->Desc : row->Name), value);
    }
    mBonus->SetText(lines);
    mBonus->SetActive(!lines.empty());
}

// Each call rewrites the same preview hero, so a reference from an earlier call shows the new
// values too. Use one forecast up before asking for the next.
HeroCardInfo& HeroPromotionView::Preview(int32_t star, int32_t level, int32_t rankExp) {
    HeroPromotionRows::SetPreview(*mPreviewHero, *mHero, star, level, rankExp);
    return *mPreviewHero;
}

// ---- effects ----

Ref<UIEffectProperty> HeroPromotionView::PlayEffect(const std::string& name, double seconds) {
    return CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("UIEffectTemp/Prefab/" + name), "", mEffectPlace,
                                  static_cast<float>(seconds));
}

void HeroPromotionView::After(double seconds, void (HeroPromotionView::*call)()) {
    Timer::After(seconds, {this, call}).AddTo(mAnimations);
}

void HeroPromotionView::Keep(const Ref<Tween>& tween) {
    // The lambda holds a Ref of its own, so the tween still exists when mAnimations is cleared,
    // even if it has long finished.
    Disposable([tween] { tween->Kill(); }).AddTo(mAnimations);
}
