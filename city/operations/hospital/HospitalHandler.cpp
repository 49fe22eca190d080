/*
 * Keeps the list of wounded for the open tab with the number chosen of each kind, and works out
 * what healing them costs in resources, time, gold or event score. RefreshHospital rebuilds the
 * list from Wards() and then has the view draw it. The view's sliders and the two select functions
 * change CurrentNum in the rows, and the price functions and both requests read it from there. The
 * list lives in the handler, so the choice outlasts the view.
 */
#include "city/operations/hospital/HospitalHandler.h"

#include "activities/battles/fourking/FourKingActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "city/buildings/BuildingLogic.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/PanelSources.h"
#include "city/operations/hospital/HospitalViews.h"
#include "city/queues/QueueSystem.h"
#include "config/types/ResourceType.h"
#include "engine/core/Sort.h"
#include "engine/math/Round.h"
#include "player/PlayerSystem.h"
#include "player/models/GoldConvertions.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

WoundedController& Wards() { return Systems().Troops()->Wounded(); }

void BuildOperationBuildingHospitalHandler::ShowBuildingHospitalView(Ptr<BuildingLogic> logic) {
    if (!logic) return;
    // Set before the view exists, so the panel opens on the ordinary hospital whichever tab was
    // used last.
    Wards().HospitalTopTabIndex.SetValue(INDEX_TOPTAB_HOSPITAL);
    mHospitalView = UIManager::CreateActionBarView<BuildingHospitalView>();
    mHospitalView->ShowLevel(logic->BuildingLevel());
    // The subscription is tied to the view's disposables, so a change of tab after the panel has
    // closed doesn't come here.
    Wards()
        .HospitalTopTabIndex
        .Subscribe({&OptSystem,
                    [this] {
                        HospitalItemDataList.clear();  // the numbers were chosen for the other tab
                        RefreshHospital();
                    }})
        .AddTo(mHospitalView->Disposables());
}

void BuildOperationBuildingHospitalHandler::RefreshHospital() {
    // Wounded may change while no panel is open; then there is nothing to rebuild, as opening the
    // panel starts afresh.
    if (!mHospitalView) return;
    UpdateHospitalData(Wards().IsVirtualTab());
    mHospitalView->ShowHospitalViewInfo();
}

// Keeps the numbers that he has chosen.
void BuildOperationBuildingHospitalHandler::UpdateHospitalData(bool isVirtual) {
    // Must be taken before the list is cleared, since the numbers are kept nowhere else.
    const OrderedMap<std::string, int32_t> chosen = Chosen();
    HospitalItemDataList.clear();
    for (const auto& [id, wounded] : Wards().WardOf(isVirtual)) {
        const Ptr<const ArmsConfigLine> arms = wounded->Config();
        // Kinds with nobody wounded, or unknown to the config, get no row and so can't be chosen.
        if (wounded->Dead < 1 || !arms) continue;
        BuildingHospitalItemData& row = *HospitalItemDataList.emplace_back(Make<BuildingHospitalItemData>());
        row.ID = id;
        row.Config = arms;
        row.ItemName = Lang::GetString(arms->Name);
        row.ItemLevel = arms->Level;
        row.TotalNum = wounded->Dead;
        // If 50 were chosen and 30 are still wounded, 30 remain chosen. A kind that is new in the
        // list starts at 0.
        row.CurrentNum = std::min(chosen.Get(id, 0), row.TotalNum);
    }
    // The negated level puts the highest first. Both select functions walk the list in this order,
    // so the highest levels get the resources or the score before the others.
    SortByKey(HospitalItemDataList, [](const auto& row) { return -row->ItemLevel; });
}

// ---- the choice ----

void BuildOperationBuildingHospitalHandler::ProcessSelectAllWoundArmy() {
    // A private budget that shrinks from row to row. With 2290 wood, a first row at 28 each gets
    // 81 and leaves 22, and a next row at 16 each gets 1.
    std::map<EnumWorldResourceType, int64_t> available;
    for (EnumWorldResourceType type : Panels::BasicResources) available[type] = Panels::Stock(type);
    for (const auto& row : HospitalItemDataList) {
        int64_t count = row->TotalNum;
        // Each resource can only lower the count, so the scarcest decides. A price of 0 sets no
        // limit and must be skipped, as it would be a division by zero.
        for (auto [type, left] : available)
            if (const int64_t each = Wards().GetSoldierCureResCost(type, row->ID, 1); each > 0)
                count = std::clamp<int64_t>(left / each, 0, count);
        row->CurrentNum = static_cast<int32_t>(count);
        for (auto& [type, left] : available) left -= count * Wards().GetSoldierCureResCost(type, row->ID, 1);
    }
}

void BuildOperationBuildingHospitalHandler::CalculateCurScoreCureArmy() {
    const auto war = GetActivity<FourKings::FourKingActivity>();
    if (!war) return;
    // Works like the budget above: with a score of 1000 and a price of 30, 33 are chosen and 10
    // points are left for the next row. A price of 0 chooses the whole row.
    int64_t score = war->Info.FourKingScore.Value();
    for (const auto& row : HospitalItemDataList) {
        // The default of -1 tells a level without a price from one that is healed for nothing.
        const int64_t each = war->Info.VirtualHospitalScoreDic.Get(std::to_string(row->ItemLevel), -1);
        if (each < 0) return;  // no price, so no cure for score
        row->CurrentNum =
            each ? static_cast<int32_t>(std::clamp<int64_t>(score / each, 0, row->TotalNum)) : row->TotalNum;
        score -= each * row->CurrentNum;
    }
}

OrderedMap<std::string, int32_t> BuildOperationBuildingHospitalHandler::Chosen() const {
    OrderedMap<std::string, int32_t> counts;
    for (const auto& row : HospitalItemDataList)
        if (row->CurrentNum > 0) counts.Set(row->ID, row->CurrentNum);
    // Rows at 0 are left out, so a request names just the kinds that are to be healed.
    return counts;
}

int32_t BuildOperationBuildingHospitalHandler::GetTotalHealAmryNum() const {
    int32_t total = 0;
    for (const auto& row : HospitalItemDataList) total += row->CurrentNum;
    return total;
}

// ---- its price ----

bool BuildOperationBuildingHospitalHandler::Needs(EnumWorldResourceType type) const {
    // Asks the price of a single soldier, so the answer doesn't depend on what is chosen. The
    // field hospital's wounded count only while its tab is open, the ordinary ones on both tabs.
    auto costs = [type](const auto& entry) { return Wards().GetSoldierCureResCost(type, entry.first, 1) > 0; };
    return (Wards().IsVirtualTab() && std::ranges::any_of(Wards().VirtualWoundedData, costs)) ||
           std::ranges::any_of(Wards().WoundedData, costs);
}

int64_t BuildOperationBuildingHospitalHandler::GetTotalResCost(EnumWorldResourceType type) const {
    int64_t total = 0;
    for (const auto& row : HospitalItemDataList) total += Wards().GetSoldierCureResCost(type, row->ID, row->CurrentNum);
    return total;
}

int32_t BuildOperationBuildingHospitalHandler::GetTotalTimeCost() const {
    float seconds = 0;
    // A kind without an army model adds no time.
    for (const auto& row : HospitalItemDataList)
        if (const Ptr<ArmyModel> army = OwnTroops().GetArmyModelById(row->ID))
            seconds += float(army->HealTime) / 1000 * float(army->Time) * float(row->CurrentNum);
    seconds = Panels::Effects().GetAttributeValue(AttributeType::CureSoldierTime, seconds);
    // Fractions are cut off, but work that takes any time takes at least a second: 12.9 gives 12
    // and 0.4 gives 1. Exactly 0 stays 0, which means that nothing is to be done.
    return seconds == 0 ? 0 : std::max(Truncate32(seconds), 1);
}

int32_t BuildOperationBuildingHospitalHandler::GetGoldByRes() const {
    int32_t gold = 0;
    // Only the shortfall is turned into gold: for 500 needed with 300 in stock, 200 are converted.
    // A surplus of one resource doesn't make up for the lack of another.
    for (EnumWorldResourceType type : Panels::BasicResources)
        if (const int64_t missing = GetTotalResCost(type) - Panels::Stock(type); missing > 0)
            gold += Systems().Player()->ResToGoldConvertion.getResGlodByType(type, missing);
    return gold;
}

int32_t BuildOperationBuildingHospitalHandler::GetInstantGold() const {
    // Not `isInstant`, which would cost 1 even while he has chosen none.
    return GetGoldByRes() +
           Systems().Player()->TimeToGoldConvertion.getGoldByTime(GetTotalTimeCost(), /*isInstant=*/false);
}

double BuildOperationBuildingHospitalHandler::GetFourKingScoreCost() const {
    const auto war = GetActivity<FourKings::FourKingActivity>();
    if (!war) return 0;
    double score = 0;
    for (const auto& row : HospitalItemDataList)
        score += double(war->Info.VirtualHospitalScoreDic.Get(std::to_string(row->ItemLevel))) * row->CurrentNum;
    return score;
}

// ---- cures ----

void BuildOperationBuildingHospitalHandler::SendHospitalCureCmd(int32_t goldForMissing) {
    UIManager::BackToUIMain();  // first: it ends all waiting
    // Checked again at sending, and when a cure is running no request goes out.
    if (Queues().IsQueueRunning(EnumQueueType::HOSPITAL))
        ToastOf(102152);  // "Work of this kind is under way already. Wait..."
    else
        Wards().HospitalCureNormal(Chosen(), goldForMissing > 0, goldForMissing);
}

void BuildOperationBuildingHospitalHandler::SendHospitalCureCDCmd() {
    UIManager::BackToUIMain();
    // This cure occupies no queue, so a running one doesn't hinder it.
    Wards().HospitalCureCD(Chosen());
}
