/*
 * Opens the panels for extending the city, works out what they list, and passes the player's
 * choice on to the build controller. ShowBuildingView stores the seat's position in mChosenSeat,
 * and the Confirm methods read it later, so the list has to be opened before they are called. What
 * a seat offers comes from the configuration rows of its position, measured against an allowance
 * that depends on the level of the main building. Closed seats don't use mChosenSeat: their
 * methods are given the seat, and check either the main building's level or the number of items
 * held.
 */
#include "city/operations/construction/ConstructionHandlers.h"

#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/construction/BuildBuildingView.h"
#include "city/operations/construction/BuildSeatUnlockViews.h"
#include "city/operations/construction/BuildUpgradeView.h"
#include "config/types/ResourceType.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Parse.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"

namespace {

// Fills what both lists have in common. Lock state, counts, level and models keep their defaults
// until the calling list sets them.
BuildBuildingItemData EntryOf(const BuildingConfigLine& row) {
    return {.BuildID = row.Type(),
            .Name = Lang::GetString(row.Name),
            .Description = Lang::GetString(row.Destip),
            .Icon = row.Icon()};
}

// How many may stand from a level of the main building on: "level;count". Empty: as many at every level.
std::vector<std::pair<int32_t, int32_t>> AllowanceSteps(const BuildingConfigLine& line) {
    std::vector<std::pair<int32_t, int32_t>> steps;
    if (line.Type() == EnumBuildingType::RTS_CLIMB) return steps;  // its entries are about moves (GetMovePower)
    // The pairs of the entries are joined in table order. GetTotalBuildCount relies on levels that
    // rise, as it stops at the first one not reached and takes the last pair's count as the
    // maximum.
    for (std::string_view entry : line.Level_Control) std::ranges::copy(ParsePairs(entry), std::back_inserter(steps));
    return steps;
}

}  // namespace

// ---- upgrading ----

void BuildOperationUpgradeHandler::ShowUpgradeDetail(Ptr<BuildingLogic> logic) {
    // The check comes before OpenPanel, so a null building leaves the screen as it was instead of
    // opening an empty panel.
    if (logic) OptSystem.OpenPanel<BuildUpgradeView>()->RefreshUpgradeUIByLogic(logic);
}

void BuildOperationUpgradeHandler::ShowBuildingDetail(Ptr<BuildingLogic> seat, EnumBuildingType type) {
    if (seat) OptSystem.OpenPanel<BuildUpgradeView>()->RefreshBuildingUIByLogic(seat, type);
}

// ---- building ----

void BuildOperationBuildingHandler::ShowBuildingView(Ptr<BuildingLogic> seat, EnumBuildingType selectedType) {
    if (!seat || !seat->PModel) return;
    // Has to be set before the next statement, which builds both lists from it.
    mChosenSeat = seat->PModel->Pos;
    OptSystem.OpenPanel<BuildBuildingView>()->ShowBuildingView(seat, GetIntentBuildingListByPos(mChosenSeat),
                                                               GetStorageBuildingListByPos(mChosenSeat), selectedType);
}

// Walks the steps up to the main building's level. With the steps 1;1, 10;2 and 20;3 at level 12,
// the first two are passed and the third is not: Count is 2, UnlockLevel 20, MaxBuildCount 3. From
// level 20 on, the loop runs through and UnlockLevel stays 0.
BuildOperationBuildingHandler::Allowance BuildOperationBuildingHandler::GetTotalBuildCount(
    const BuildingConfigLine& line) const {
    const std::vector<std::pair<int32_t, int32_t>> steps = AllowanceSteps(line);
    const int32_t maxCount = steps.empty() ? line.Num : steps.back().second;
    // Count stays 0 here, which GetIntentBuildingListByPos takes as locked. The same happens
    // further down if even the first step is above the main building's level.
    if (!line.IsUnlock()) return {.UnlockLevel = line.UnlockBaseLevel(), .MaxBuildCount = maxCount};
    if (steps.empty()) return {.Count = line.Num, .MaxBuildCount = maxCount};
    Allowance allowed{.MaxBuildCount = maxCount};
    for (auto [level, count] : steps) {
        if (OptSystem.GetMainBaseLevel() < level)
            return {.Count = allowed.Count, .UnlockLevel = level, .MaxBuildCount = maxCount};
        // A later step with a smaller count can't lower what an earlier one has allowed.
        allowed.Count = std::max(allowed.Count, count);
    }
    return allowed;
}

int32_t BuildOperationBuildingHandler::GetValidBuildCountByType(EnumBuildingType type) {
    return BuildingSys().DataProvider().NumberOfValidBuilding(type);
}

int32_t BuildOperationBuildingHandler::GetAlreadyFinishBuildCount(EnumBuildingType type) {
    return GetValidBuildCountByType(type) + BuildingSys().DataProvider().NumberOfPackedBuilding(type);
}

std::vector<BuildBuildingItemData> BuildOperationBuildingHandler::GetIntentBuildingListByPos(int32_t seatId) const {
    std::vector<BuildBuildingItemData> list;
    for (int32_t id : BuildingSys().DataProvider().GetBuildingIDsByPos(seatId)) {
        auto row = BuildingConfig::GetDataById(id);
        if (!row) continue;
        const Allowance allowed = GetTotalBuildCount(*row);
        // Packed buildings count towards the maximum, but not towards the numbers below. With a
        // maximum of 3 and 2 allowed now, 1 standing and 1 packed keep the kind listed as 1/2,
        // while 2 standing and 1 packed remove it from the list.
        if (GetAlreadyFinishBuildCount(row->Type()) >= allowed.MaxBuildCount) continue;

        BuildBuildingItemData& entry = list.emplace_back(EntryOf(*row));
        const int32_t built = GetValidBuildCountByType(row->Type());
        entry.Locked = allowed.Count == 0;
        // Locked has to be ruled out first: with an allowance of 0, even no building at all would
        // pass as full.
        entry.IsFull = !entry.Locked && built >= allowed.Count;
        if (entry.Locked)
            entry.LockedContent = Lang::GetString(115507, allowed.UnlockLevel);  // "Opens at Command..."
        else
            entry.UnLockedContent = Lang::GetString(102167, built, allowed.Count);  // "Built: {0}/{1}"
    }
    // Moves the locked kinds to the end. The partition is stable, so both groups keep the order in
    // which the data provider gave their ids.
    std::ranges::stable_partition(list, [](const BuildBuildingItemData& entry) { return !entry.Locked; });
    return list;
}

std::vector<BuildBuildingItemData> BuildOperationBuildingHandler::GetStorageBuildingListByPos(int32_t seatId) const {
    std::vector<BuildBuildingItemData> list;
    for (const Ref<BuildingModel>& model : BuildingSys().DataProvider().GetPackedBuildingModelsByPos(seatId)) {
        // The name, text and icon of an entry come from the configuration row, so a model without
        // one can't be shown.
        if (!model->Config) continue;
        // Buildings of the same kind and level share one entry. Three packed ones of a kind at
        // levels 5, 5 and 7 give two entries, with a BuildCount of 2 and 1.
        auto same = std::ranges::find_if(list, [&](const BuildBuildingItemData& entry) {
            return entry.BuildID == model->Type && entry.BuildLevel == model->Level;
        });
        BuildBuildingItemData& entry = same != list.end() ? *same : list.emplace_back(EntryOf(*model->Config));
        entry.BuildLevel = model->Level;
        entry.ModelList.push_back(model);
    }
    return list;
}

// The seat is remembered until this callback: he may decline to pay gold, and press again.
Callback<> BuildOperationBuildingHandler::ForgetSeatAnd(Callback<> callback) {
    return {&OptSystem, [this, callback] {
                // Cleared before the callback runs, so that a seat chosen inside the callback
                // isn't wiped afterwards.
                mChosenSeat = 0;
                callback();
            }};
}

void BuildOperationBuildingHandler::ConfirmBuilding(EnumBuildingType type, Callback<> onBegun) {
    // A normal build passes 0 where the instant one passes the price that was shown.
    BuildingSys().BuildController().TryBuild(type, mChosenSeat, CreateBuildType::Normal, 0,
                                             ForgetSeatAnd(std::move(onBegun)));
}

void BuildOperationBuildingHandler::ConfirmInstantBuilding(EnumBuildingType type, int32_t shownPrice) {
    BuildingSys().BuildController().TryBuild(type, mChosenSeat, CreateBuildType::Instant, shownPrice,
                                             ForgetSeatAnd(nullptr));
}

// The seat stays remembered, as the list stays open while another building is being packed.
void BuildOperationBuildingHandler::ConfirmUnpackBuilding(Ptr<BuildingModel> model) {
    if (model) BuildingSys().BuildController().UnPack(model, mChosenSeat);
}

// ---- seats ----

void BuildOperationBuildSeatUnlockHandler::ShowSeatUnlockView(Ptr<BuildingLogic> seat) {
    if (!seat || !seat->PModel) return;
    auto row = Position_UnlockConfig::GetDataByPositionItemId(seat->PModel->ItemId);
    if (!row) return;
    // The required level itself is enough: with Lv 8, a main building at level 7 gets the message
    // and one at level 8 gets the panel.
    if (OptSystem.GetMainBaseLevel() < row->Lv)
        return UIManager::CreateCommonIconToast(Lang::GetString(102118, row->Lv));  // "This ground can be..."
    OptSystem.OpenPanel<BuildSeatUnlockView>()->ShowSeatUnlock(seat);
}

std::vector<BuildSeatUnlockConditionItemData> BuildOperationBuildSeatUnlockHandler::GetSeatUnlockConditionList(
    int32_t seatItemId) const {
    auto row = Position_UnlockConfig::GetDataByPositionItemId(seatItemId);
    if (!row) return {};
    // Holding exactly the needed amount counts as enough. IsEnough is worked out at the time of
    // the call, so the list has to be fetched again after the stock changes.
    return {{.Type = EnumWorldResourceType::Wood,
             .ResIconRes = "ui_wood",
             .ResNum = row->Wood,
             .IsEnough = OptSystem.GetWoodNum() >= row->Wood,
             .IsActiveBg = false},
            {.Type = EnumWorldResourceType::Food,
             .ResIconRes = "ui_food",
             .ResNum = row->Food,
             .IsEnough = OptSystem.GetFoodNum() >= row->Food,
             .IsActiveBg = true}};
}

// No table has an effect that lowers it yet, and our game server always takes the full number.
int32_t BuildOperationBuildSeatUnlockHandler::NeededItems() {
    // Both the dialog and the check before sending use this number, so what he is shown and what
    // he is held to agree.
    return Systems().BuffComputation()->GetAttributeValue(AttributeType::SHOVEL_EXPEND_REDUCE,
                                                          BuildingSys().DataProvider().UnlockSeatNeedItemCount);
}

void BuildOperationBuildSeatUnlockHandler::ShowSeatUnlockWithItemDlg(Ptr<BuildingLogic> seat) {
    if (!seat || !seat->PModel) return;
    // The dialog opens even if he holds too few; ProcessUnlockSeatWithItem is what stops him then.
    const int32_t held = Bag().GetItemCount(BuildController::SeatItemId);
    OpenAlert<BuildSeatUnlockDlg>()->ShowUnlockSeatDlg(seat->PModel->Pos, held, NeededItems());
}

void BuildOperationBuildSeatUnlockHandler::ProcessUnlockSeatWithItem(int32_t seatId) {
    // The bag is read again, as the count may have changed since the dialog was opened. Having no
    // such item is treated like having too few.
    Ptr<ItemInfo> item = Bag().EnsureGetItemById(BuildController::SeatItemId);
    // "You don't have enough to open this ground."
    if (!item || item->Count.Value() < NeededItems())
        return UIManager::CreateCommonIconToast(Lang::GetString("unlock_tiles_tips1"));
    BuildingSys().BuildController().UnLockWithItem(item->UUID, seatId);
}

void BuildOperationBuildSeatUnlockHandler::ShowPackageListView() {
    // Asks for offers with the same item id that the dialog counts and the unlock uses.
    PackOffers::Show(EnumIAPItemType::TriggerIapType10, std::vector{BuildController::SeatItemId});
}
