/*
 * Shows the totals of his army with rows of troops and of forts, and leads to the editing of his
 * formations. ShowTroopsView reads the figures anew and rewrites the totals and both columns; the
 * opener calls it, and so does a change in the promotion data. OnShow only decides which formation
 * buttons are visible. The panel with those buttons is toggled by one button and closed by a
 * choice in it.
 */
#include "city/troops/views/ViewTroopsView.h"

#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingSystem.h"
#include "city/operations/PanelSources.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/troops/views/SoldierCell.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {
constexpr int32_t formationCount = 9, basicFormations = 2, formationsFromLevel = 8;
// The research whose bonus works while so many of his soldiers are of the three highest levels. Our tables lack it.
constexpr int32_t highArmyResearch = 831004;
// The limit itself counts: 50 works, 49.99 does not.
constexpr float highArmyWorksFrom = 50;  // percent
}  // namespace

void ViewTroopsView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(108724));  // "Troops"
}

void ViewTroopsView::OnBind(Binder& node) {
    node("Totals/Army/m_armyNum", mTroopCount);
    node("Totals/Free/m_freeTroopsNum", mFreeTroopCount);
    node("Totals/March/m_marchNum", mMarchCount);
    node("Totals/Food/m_foodSpd", mFoodUpkeep);
    node("Totals/Wounded/m_woundedNum", mWoundedCount);
    node("Totals/Forts/m_fortificationNum", mFortCount);
    node("Totals/mHighArmy", mHighArmy);
    node("Totals/mHighArmy/m_highArmyNum", mHighArmyState);
    node("Totals/mHighArmy/mHighArmyBtn", [] {
        GameHelpSpec::ShowHelpTips(
            Lang::GetString("senior_soldiers", Format("{0:F2}%", OwnTroops().GetUserHighArmyPercent())));
    });
    node("List/Viewport/Content/armysNode", mTroopColumn);
    node("List/Viewport/Content/FortTitle", mFortTitle);
    node("List/Viewport/Content/fortNode", mFortColumn);
    node("FormationRect", mFormationRect);
    // The position in mFormations is the index that ClickFormation gets, and it starts at 0.
    node("FormationRect/Formation{0}", mFormations, formationCount, &ViewTroopsView::ClickFormation);
    node("Bottom/mBtnFormation", &ViewTroopsView::ClickShowFormation);
}

void ViewTroopsView::OnInitializeComponent() {
    for (size_t i = 0; i < mFormations.size(); ++i)
        mFormations[i]->SetButtonText(Format("{0} {1}", Lang::GetString(137663), i + 1));  // "Formation"
    // The subscription goes into the view's disposables, so that it ends with the view.
    OwnTroops()
        .SoldierPromoteDataObservable.ObserveChange()
        .Subscribe({this, &ViewTroopsView::ShowTroopsView})  // he can promote them from here
        .AddTo(Disposables());
}

void ViewTroopsView::ShowHighArmy() {
    CommonScienceDataProvider& research = Systems().Science()->CommonDataProvider();
    // The whole block is hidden while the research has no progress. The state text below is set in
    // either case and depends on the percentage alone.
    mHighArmy->SetActive(research.CalculateScienceClassProgressPercent(highArmyResearch) > 0);
    const bool works = OwnTroops().GetUserHighArmyPercent() >= highArmyWorksFrom;
    mHighArmyState->SetText(Lang::GetString(works ? "skill_short_label_work" : "skill_short_label_notwork"));
}

void ViewTroopsView::OnShow() {
    UIActionBarBaseView::OnShow();
    const int32_t open = Panels::Effects().GetAttributeValue(AttributeType::ADD_FORMATION, basicFormations);
    // The loop starts after the basic formations, so their two buttons are never hidden here,
    // however small the attribute is. If `open` is 4, indexes 2 and 3 are shown and 4 to 8 hidden.
    for (int32_t i = basicFormations; i < std::ssize(mFormations); ++i) mFormations[i]->SetActive(i < open);
}

void ViewTroopsView::ShowTroopsView() {
    ShowHighArmy();
    ArmyController& army = OwnTroops();
    WorldMapMarchController& marches = Systems().WorldMap()->MarchController();
    const int32_t maxMarches = marches.GetMarchMaxQueueCount();
    // This is the number of marches he can still send, not of those under way: with 5 queues and 2
    // marches running it reads "3/5". The lower bound of 0 keeps a negative number away if more
    // marches run than the maximum allows.
    mMarchCount->SetText(Format("{0}/{1}", std::max(0, maxMarches - marches.GetMyRunningMarchCount()), maxMarches));
    mFortCount->SetText(Format("{0:N0}/{1:N0}", army.GetTotalFortNum(), army.GetMaxFortCapacity()));
    mWoundedCount->SetText(Format("{0:N0}/{1:N0}", Systems().Troops()->Wounded().TotalWoundedArmy(),
                                  army.GetAllHospitalMaxCureCapacity()));
    mFreeTroopCount->SetText(NumberText(army.GetTotalFree(), "N0"));
    mFoodUpkeep->SetText(Format("{0:N0}/h", army.GetTotalUpKeep()));
    mTroopCount->SetText(NumberText(army.GetTotalArmy(), "N0"));

    // Both columns and the fort title use this one result, so they agree with each other.
    const ClassifiedArmyDatas troops = army.GetArmyDataClassified();
    TroopLevelNode::ShowRowsOf(*this, mTroopColumn, TroopLevelNode::ByClass(troops),
                               EnumTroopNodeDisplayType::ViewTroops);
    TroopLevelNode::ShowRowsOf(*this, mFortColumn, TroopLevelNode::InFours(troops.fortDatas),
                               EnumTroopNodeDisplayType::ViewTroops);
    // Without forts the column is empty, so its title goes as well.
    mFortTitle->SetActive(!troops.fortDatas.empty());
}

void ViewTroopsView::ClickShowFormation() {
    // Below the level the panel keeps its state, and he only gets the toast.
    if (BaseLevel() < formationsFromLevel) return ToastOf(137669);  // "Formations open at..."
    mFormationRect->SetActive(!mFormationRect->IsActive());
}

void ViewTroopsView::ClickFormation(int index) {
    mFormationRect->SetActive(false);
    // Formations are numbered from 1, as on the buttons: index 0 is labelled with 1 and opens
    // formation 1.
    Systems().WorldMap()->ShowEditFormationMarchView(index + 1);
}
