/*
 * Raises a plane's level with manuals, or its star with items, in two tabs over a shared model and
 * rank. SetData hands the plane to all parts and subscribes to its level and star, so a change of
 * either repaints both buttons. The panels hold the player's choice of amount and cost; the click
 * handlers here check it against the plane's star row and send the command. Grey buttons still
 * take presses, so each handler repeats the checks and gives the reason for a refusal.
 */
#include "airforce/views/AirplaneUpgradeView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "airforce/views/AfUpgradeLevelPanel.h"
#include "airforce/views/AfUpgradeStarPanel.h"
#include "airforce/views/PlaneViewParts.h"
#include "effects/GameEffectSpec.h"
#include "progression/purchases/PackOffers.h"
#include "ui/effects/ImageExtension.h"

void AirplaneUpgradeView::Open(const Ref<AirplaneInfo>& plane, EnumAirplaneUpgradeTab tab) {
    UIManager::CreateActionBarView<AirplaneUpgradeView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)
        ->SetData(plane, tab);
}

void AirplaneUpgradeView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }

void AirplaneUpgradeView::OnBind(Binder& node) {
    node("NodeTop", mStage)("NodeTop/Rank", mRank)("NodeTab", mTabs);
    node("LevelPanel", mLevelPanel)("LevelPanel/mLblBuffEffect", mBonusText)("StarPanel", mStarPanel);
    node("LevelPanel/BtnUpLevel", mLevelButton, &AirplaneUpgradeView::OnClickBtnUpLevel);
    node("StarPanel/BtnUpStar", mStarButton, &AirplaneUpgradeView::OnClickBtnUpStar);
}

void AirplaneUpgradeView::SetData(const Ref<AirplaneInfo>& plane, EnumAirplaneUpgradeTab tab) {
    mPlane = plane;
    ActionProvider->SetTitle(plane->Name());
    mStage->SetData(plane);
    mRank->SetData(plane);
    mLevelPanel->SetData(plane);
    mStarPanel->SetData(plane);
    // The labels must stand in the order of EnumAirplaneUpgradeTab, whose values serve as tab
    // indexes here and in ShowTab.
    mTabs->InitTabs({Lang::GetString("airplane_tab_level"), Lang::GetString("airplane_tab_stars")},
                    static_cast<int32_t>(tab));
    mTabs->onTabChanged.AddListener({this, &AirplaneUpgradeView::ShowTab});
    // The listener was added after InitTabs, so the first tab needs this call.
    ShowTab(static_cast<int32_t>(tab));
    for (const auto* value : {&plane->SyncInfo.Level, &plane->SyncInfo.Star})
        value->Subscribe({this, &AirplaneUpgradeView::ShowWhetherReady}).AddTo(Disposables());
}

// A star needs the highest level of the one before, and opens higher levels. A press on a grey button says so.
void AirplaneUpgradeView::ShowWhetherReady() {
    const auto row = mPlane->StarRow();
    // With a Max_Lv of 20, level 19 leaves the star button grey; at 20 the level button turns grey
    // instead, unless the stars are full, when both are. Without a star row both are grey too.
    const bool isAtCap = !row || mPlane->SyncInfo.Level.Value() >= row->Max_Lv;
    ImageExtension::SetGrayForUI(mLevelButton, isAtCap);
    ImageExtension::SetGrayForUI(mStarButton, !isAtCap || !row || row->Star >= AIR_PLANE_STAR_MAX);
}

void AirplaneUpgradeView::ShowTab(int32_t tab) {
    const bool isStar = EnumAirplaneUpgradeTab{tab} == EnumAirplaneUpgradeTab::UpStar;
    mLevelPanel->SetActive(!isStar);
    mStarPanel->SetActive(isStar);
    // The bonus is worked out only when this tab is shown; an event that starts or ends meanwhile
    // doesn't change the text.
    if (!isStar) ShowEventBonus();
}

// An event may make manuals worth more. Only shown, as the server counts their points; nothing of ours gives this
// effect.
void AirplaneUpgradeView::ShowEventBonus() {
    constexpr GameEffect effect = GameEffect::PLANE_UP_LEVEL_USE_RATIO_INCREASED;
    const float bonus = IsActivityOpen(EnumActivityEventType::kEventChristmas2020Privilege)
                            ? Systems().BuffComputation()->SumAllGameEffect(effect).FloatValue()
                            : 0;
    mBonusText->SetActive(bonus > 0);
    if (bonus > 0) mBonusText->SetText(Lang::GetString(GameEffectSpec::GetDescLangKeyByEffect(effect), bonus));
}

void AirplaneUpgradeView::OnClickBtnUpLevel() {
    const auto row = mPlane->StarRow();
    const int32_t times = mLevelPanel->SelectedAmount();
    if (!row || mPlane->IsMaxLv(/*addLv=*/0)) return PlaneViews::Tell("herolevel_max");
    // At least one manual is asked for even if none is chosen. With an empty bag the player is
    // thus offered manuals, and not told to choose some.
    if (!Bag().IsEnoughItemCount(AIR_PLANE_UPGRADE_ITEM, std::max(times, 1))) return PlaneViews::OfferManuals();
    // This comes before the choice, as the card takes no manuals then.
    if (mPlane->SyncInfo.Level.Value() >= row->Max_Lv)
        return PlaneViews::Refuse(AfUpgradeLevelPanel::RefusalOf(*mPlane));
    if (times == 0) return PlaneViews::Tell("heroRankUpdate_noMaterials");
    // The reply goes to the level panel, not to this view.
    PlaneViews::Air().CommandControl.SendUpgradePlane(mPlane, AIR_PLANE_UPGRADE_ITEM, times,
                                                      {mLevelPanel.Raw(), &AfUpgradeLevelPanel::OnFed});
}

void AirplaneUpgradeView::OnClickBtnUpStar() {
    const auto row = mPlane->StarRow();
    const NeedItemList& cost = *mStarPanel->Cost;
    if (!row || row->Star >= AIR_PLANE_STAR_MAX) return PlaneViews::Refuse("airplane_stars_full");
    if (mPlane->SyncInfo.Level.Value() < row->Max_Lv) return PlaneViews::Refuse("hero_level_need", row->Max_Lv);
    // If items are missing, the offer depends on the chosen way: a pack with those very items for
    // the new tool, if packs are offered, and otherwise the plane's reform pack.
    if (cost.IsFull())
        PlaneViews::Air().CommandControl.SendUpgradeStar(mPlane, cost.ItemIds(), mStarPanel->UseNewTool);
    else if (mStarPanel->UseNewTool && PackOffers::AreOffered())
        PackOffers::Show(cost.ItemIds(), "");
    else
        PlaneViews::OfferReformPack(*mPlane);
}
