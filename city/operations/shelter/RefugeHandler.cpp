/*
 * Keeps the state of the shelter and carries out transfers between it and the player's own stock
 * and troops. A transfer starts with ProcessRefugeOpt, which fixes the direction and lists the
 * troops; the views then write the chosen amounts through ChooseResource and ChooseTroops.
 * ProcessRefugeAccessConfirm turns the choice into one request. UpdateRefugeInfo takes the reply,
 * replaces the stored contents and books a transfer on the player's side. The capacity figures
 * include the pending choice, so it must be cleared once the contents already contain it.
 */
#include "city/operations/shelter/RefugeHandler.h"

#include "app/specs/ResourceSpec.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/PanelSources.h"
#include "city/operations/shelter/RefugeViews.h"
#include "city/resources/ResourceModel.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"

// Capacity taken by one unit of the resource; the total is this weight times the amount.
int32_t RefugeModel::GetResRefugeUnit(EnumWorldResourceType type) {
    return Tuning().ResourcesWeight.GetResourceWeightByType(type);
}

// The weights are kept by level as text, so an army of level 7 is looked up under "7". Its class
// makes no difference.
int32_t RefugeModel::GetArmyRefugeUnit(const ArmyModel& army) {
    return OwnTroops().GetArmyWeightByLevel(std::to_string(army.Level));
}

// ---- the views ----

void BuildOperationRefugeHandler::ShowRefugeInfoView(Ptr<BuildingLogic> target) {
    // Without a building and its model there is no base capacity, so no view is opened and nothing
    // is requested.
    if (!target || !target->BModel()) return;
    mBaseRefuge = static_cast<int32_t>(target->BModel()->Para(1));
    // A choice left from an earlier visit would otherwise count in the capacity shown here.
    ClearLastRefugeIntentData();
    mRefugeInfoView = UIManager::CreateActionBarView<RefugeInfoView>();
    BuildingSys().BuildController().GetRefugeInfo();
}

// The direction has to be set first: ListTroops picks its source by it, and the view reads it for
// the button text and the slider limits.
void BuildOperationRefugeHandler::ProcessRefugeOpt(int32_t selectTab, bool isSetOpt) {
    IsSetOpt = isSetOpt;
    ListTroops();
    mRefugeAccessView = UIManager::CreateActionBarView<RefugeAccessView>();
    mRefugeAccessView->ShowAccessViewInfo(selectTab);
}

// Builds new rows, so earlier choices of troops are dropped with the old ones. When storing, the
// rows come from his own troops, when taking out, from the four classes in the shelter.
void BuildOperationRefugeHandler::ListTroops() {
    RefList<RefugeAccessArmyItemData>& rows = RefugeModel.AccessArmyItemDataList;
    rows.clear();
    auto add = [&](const RefList<ArmyModel>& troops) {
        for (const Ref<ArmyModel>& army : troops) {
            // Entries that aren't armies, or have nobody free, would give a slider without a
            // range.
            if (!army->isArmy || army->Free.Value() < 1) continue;
            RefugeAccessArmyItemData& row = *rows.emplace_back(Make<RefugeAccessArmyItemData>());
            row.Model = army;
            row.ArmyNum = army->Free.Value();
        }
    };
    if (IsSetOpt)
        add(OwnTroops().ArmyData().Values());
    else
        std::ranges::for_each(RefugeModel.Troops, add);
    // The negated level puts the highest level first.
    SortByKey(rows, [](const auto& row) { return -row->Model->Level; });
}

// ---- capacity ----

// Rounded down to tens. Only live tables may have effects that raise it.
int32_t BuildOperationRefugeHandler::AdditionRefuge() const {
    // With a base of 1000 and a boosted value of 1257, the difference of 257 becomes 250.
    return (Panels::Effects().GetAttributeValue(AttributeType::SHELTER_CAPACITY, mBaseRefuge) - mBaseRefuge) / 10 * 10;
}

// Weighs what lies there and adds or subtracts the choice. With 100 stored at weight 2 and 30
// chosen to take out, the result is 200 - 60 = 140. The cast comes before the multiplication, so
// that large amounts don't overflow 32 bits.
int64_t BuildOperationRefugeHandler::CalResRefuge() const {
    int64_t used = 0;
    for (auto [type, amount] : RefugeModel.Stored)
        used += static_cast<int64_t>(amount) * RefugeModel::GetResRefugeUnit(type);
    for (auto [type, amount] : RefugeModel.Intent)
        used += static_cast<int64_t>(amount) * RefugeModel::GetResRefugeUnit(type) * Direction();
    return used;
}

int64_t BuildOperationRefugeHandler::CalArmyRefuge() const {
    int64_t used = 0;
    for (const RefList<ArmyModel>& troops : RefugeModel.Troops)
        for (const Ref<ArmyModel>& army : troops)
            used += static_cast<int64_t>(army->Free.Value()) * RefugeModel::GetArmyRefugeUnit(*army);
    // The same rows serve both directions; Direction decides whether the chosen troops fill the
    // shelter or empty it.
    for (const auto& row : RefugeModel.AccessArmyItemDataList)
        used += static_cast<int64_t>(row->ArmyIntentNum) * RefugeModel::GetArmyRefugeUnit(*row->Model) * Direction();
    return used;
}

// ---- the choice ----

int32_t BuildOperationRefugeHandler::LimitToFreeRoom(int32_t value, int32_t lastValue, int32_t unit) const {
    // Lowering a choice is accepted even when the shelter is overfull. A weight below 1 sets no
    // limit, which also keeps the division below from dividing by zero.
    if (value <= lastValue || unit < 1) return value;
    // The used capacity already contains lastValue, so the free room only limits what is added to
    // it. With 60 free, weight 3 and a last value of 20, a wish of 50 becomes 20 + 60 / 3 = 40. If
    // nothing is free, the last value stays.
    const int64_t free = static_cast<int64_t>(mBaseRefuge) + AdditionRefuge() - CalResRefuge() - CalArmyRefuge();
    return static_cast<int32_t>(std::min<int64_t>(value, lastValue + std::max<int64_t>(free, 0) / unit));
}

// The old choice must stay in Intent while the limit is computed, since CalResRefuge counts it; it
// is overwritten only afterwards. Storing is limited here by room alone, as the slider's maximum
// is the stock.
int32_t BuildOperationRefugeHandler::ChooseResource(EnumWorldResourceType type, int32_t value) {
    int32_t& chosen = RefugeModel.Intent[type];
    chosen = IsSetOpt ? LimitToFreeRoom(value, chosen, RefugeModel::GetResRefugeUnit(type))
                      : std::min(value, RefugeModel.Stored[type]);
    return chosen;
}

int32_t BuildOperationRefugeHandler::ChooseTroops(RefugeAccessArmyItemData& row, int32_t value) {
    int32_t& chosen = row.ArmyIntentNum;
    chosen = IsSetOpt ? LimitToFreeRoom(value, chosen, RefugeModel::GetArmyRefugeUnit(*row.Model))
                      : std::min(value, row.ArmyNum);
    return chosen;
}

// Resets the amounts but keeps the troop rows, so views that show them stay valid.
void BuildOperationRefugeHandler::ClearLastRefugeIntentData() {
    RefugeModel.Intent.clear();
    for (const auto& row : RefugeModel.AccessArmyItemDataList) row->ArmyIntentNum = 0;
}

// Collects only amounts other than 0 and sends nothing if none remain. The direction is copied
// into the transfer, and the booking later goes by that copy, not by IsSetOpt.
void BuildOperationRefugeHandler::ProcessRefugeAccessConfirm() {
    RefugeTransfer chosen{.IsStored = IsSetOpt};
    for (const auto& row : RefugeModel.AccessArmyItemDataList)
        if (row->ArmyIntentNum != 0) chosen.Troops.Set(row->Model->Id, row->ArmyIntentNum);
    for (EnumWorldResourceType type : Panels::BasicResources)
        if (const int32_t amount = RefugeModel.Intent[type]) chosen.Resources.Set(static_cast<int32_t>(type), amount);
    if (chosen.Troops.IsEmpty() && chosen.Resources.IsEmpty()) return;
    BuildingSys().BuildController().UpdateRefugeInfo(chosen);
}

// ---- replies ----

void BuildOperationRefugeHandler::UpdateRefugeInfo(const OrderedMap<int32_t, int32_t>& resDict,
                                                   const OrderedMap<std::string, int32_t>& armyDict,
                                                   const RefugeTransfer* moved) {
    // A resource that is taken out completely comes with 0; troops are then missing.
    for (EnumWorldResourceType type : Panels::BasicResources)
        if (const int32_t* amount = resDict.Find(static_cast<int32_t>(type))) RefugeModel.Stored[type] = *amount;
    // Troops are built anew from the reply, so a kind missing there disappears, while a missing
    // resource above keeps its old amount.
    ClassifiedArmyDatas stored;
    for (const auto& [id, count] : armyDict) {
        const auto arms = ArmsConfig::GetDataById(NumberOrZero(id));
        // An id that isn't a number or has no configuration is skipped, and the remaining troops
        // are still taken over.
        if (!arms) continue;
        const Ref<ArmyModel> army = Make<ArmyModel>(arms);
        army->UpdateCount(count);
        stored.AddArmyModel(army);
    }
    for (RefList<ArmyModel>& troops : stored) SortByKey(troops, [](const auto& army) { return -army->Level; });
    RefugeModel.Troops = stored;
    // Booking comes after the new troops are in place, because ListTroops reads them when taking
    // out, and before the info view is refreshed, because it clears the choice. Otherwise 30 units
    // just stored would count twice, as contents and as choice.
    if (moved) BookMoved(*moved);
    if (mRefugeInfoView) mRefugeInfoView->UpdateRefugeInfo();
}

// The server has moved what he chose then: update his stock and troops. The reply doesn't tell his free troops, and
// what it tells of his stock ("update_res") is read after this.
void BuildOperationRefugeHandler::BookMoved(const RefugeTransfer& moved) {
    // If both kinds were moved, the toast names the troops only.
    const std::string resources = BookResources(moved);
    const int32_t troops = BookTroops(moved);
    if (troops > 0)  // "{0:N0} {0:troop|troops} went into the shelter.", "{0:N0} {0:troop|troops} left the shelter."
        UIManager::CreateCommonIconToast(Lang::GetString(moved.IsStored ? 162390 : 162391, troops));
    else if (!resources.empty())  // "Stored: {0}", "Taken out: {0}"
        UIManager::CreateCommonIconToast(Lang::GetString(moved.IsStored ? 162392 : 162393, resources));
    // Clearing Intent and listing the troops again resets both halves of the choice before the
    // view reads them.
    RefugeModel.Intent.clear();
    ListTroops();
    if (mRefugeAccessView) mRefugeAccessView->UpdateAccessViewInfo();
}

// Storing 500 from a stock of 2000 leaves 1500; taking out adds instead. The returned text joins
// amounts and names with commas.
std::string BuildOperationRefugeHandler::BookResources(const RefugeTransfer& moved) {
    std::string resources;
    for (const auto& [kind, amount] : moved.Resources) {
        const auto type = static_cast<EnumWorldResourceType>(kind);
        Resources().SetResPropertyByType(type, Panels::Stock(type) + (moved.IsStored ? -amount : amount));
        resources +=
            Format("{0}{1} {2}", resources.empty() ? "" : ", ", amount, ResourceSpec::GetResourceNameByType(type));
    }
    return resources;
}

// Kinds without a model among his own troops are neither booked nor counted, so the toast gives
// the number really booked.
int32_t BuildOperationRefugeHandler::BookTroops(const RefugeTransfer& moved) {
    int32_t troops = 0;
    for (const auto& [id, count] : moved.Troops) {
        if (!OwnTroops().GetArmyModelById(id)) continue;
        OwnTroops().AddArmyCount(id, moved.IsStored ? -count : count);
        troops += count;
    }
    return troops;
}
