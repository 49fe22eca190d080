/*
 * Keeps one ArmyModel per troop id in mTroops, for soldiers and for the defences of the fort, and
 * answers questions about levels, promotions and totals from it. The models are made from the
 * building tables at the first ParsePushInit, which then fills in the server's counts;
 * EnsureGetArmyModel adds a model for an id that the buildings don't list. AddArmyCount and
 * CommitMarchTroops change counts through SetCounts, which keeps the order that watchers need. The
 * flag isArmy separates soldiers from defences in the totals.
 */
#include "city/troops/ArmyController.h"

#include <set>

#include "city/buildings/BuildingModel.h"
#include "city/operations/PanelSources.h"
#include "config/general/BuildingTables.h"
#include "config/types/ItemIds.h"
#include "engine/text/Parse.h"

namespace {

// A line of soldiers has the ids 107000 to 107010 for its levels 1 to 11.
constexpr int32_t idsInLine = 100, topStep = 10;

// The division drops the step within the line: 107000 and 107010 both give 1070.
int32_t LineOf(const ArmyModel& model) { return model.ArmsConfig->Id / idsInLine; }

// Event troops are listed only while their switch is on.
bool IsOnOffer(const ArmsConfigLine& row) {
    // Linkage troops need their switch and also a pass in the bag. Troops that belong to no event
    // pass the last test at once.
    const ItemSwitchModel& on = Tuning().Switch.ItemSwitch;
    if (row.IsChristmas2018Army()) return on.Css > 0;
    if (row.IsChristmas2019Army()) return on.Christmas2019Soilder;
    if (row.IsChristmas2020Army()) return on.Christmas2020Soilder;
    return !row.IsLinkageArmy() || (on.LinkageArmySwitch && Bag().GetItemCount(ItemIds::LinkagePass) > 0);
}

}  // namespace

// ---- kinds ----

void ArmyController::InitArmy() {
    using Type = EnumBuildingType;
    for (Type type : {Type::BARRACK1, Type::BARRACK2, Type::BARRACK3, Type::BARRACK4, Type::FORT})
        if (auto row = BuildingConfig::GetDataById(static_cast<int32_t>(type))) CreateArmyModelFromBuilding(*row);
}

void ArmyController::CreateArmyModelFromBuilding(const BuildingConfigLine& row) {
    // An id without a row in the table of arms is skipped, so one missing row doesn't stop the
    // rest of the building.
    auto create = [&](int32_t unlockLevel, int32_t id) {
        auto arms = ArmsConfig::GetDataById(id);
        if (!arms) return;
        Ref<ArmyModel> model = Make<ArmyModel>(arms);
        model->UnlockLevel = unlockLevel;
        model->BelongsToBuild = static_cast<EnumBuildingType>(row.Id);
        mTroops.Set(model->Id, model);
    };
    for (const IntArray& entry : row.Open_Arms) {
        // An entry is a pair of the level that unlocks the troop and the troop's id; other lengths
        // are passed over.
        if (entry.Count() != 2) continue;
        const int32_t level = entry.GetValue(0), id = entry.GetValue(1);
        create(level, id);
        // Specially trained variants aren't listed by the building itself. They get the level and
        // the building of the troop they are trained from.
        if (auto special = Special_Train_ArmsConfig::GetDataById(id))
            for (int32_t trained : special->Special_Arm_Id) create(level, trained);
    }
}

// Called again after a short loss of the line: the models stay, as open windows watch them.
bool ArmyController::ParsePushInit(const SFSObject& data) {
    if (mTroops.IsEmpty()) InitArmy();
    // Collects the troops that the server named. The others are set to 0 below, as they would
    // otherwise keep their counts from before the line was lost.
    std::set<std::string> listedIds;
    for (const char* list : {"army", "fort"})
        for (const SFSObject& troop : data.GetSFSArray(list).Objects())
            if (Ptr<ArmyModel> model = GetArmyModelById(troop.EnsureGetUtfString("id"))) {
                model->ParseFrom(troop);
                listedIds.insert(model->Id);
            }
    for (const auto& [id, model] : mTroops)
        if (!listedIds.contains(id)) SetCounts(model, 0, 0);
    if (const SFSObject weights = data.GetSFSObject("arms_weight"))
        for (const auto& level : weights.GetKeys()) mArmyWeight.Set(level, weights.EnsureGetInt(level));
    // Only the "army" list decides the result; a reply with nothing but "fort" is still applied,
    // but returns false.
    return bool(data.GetSFSArray("army"));
}

// Makes a missing model from the table of arms, without setting an unlock level or a building as
// the building tables do. Text that is no number is logged and looked up as id 0; without a row
// the result is null, so callers have to test it.
Ptr<ArmyModel> ArmyController::EnsureGetArmyModel(const std::string& armyId) {
    if (Ptr<ArmyModel> known = GetArmyModelById(armyId)) return known;
    const std::optional<int32_t> id = ParseNumber<int32_t>(armyId);
    if (!id) Log::Error("int parse error: {0}", armyId);
    auto row = ArmsConfig::GetDataById(id.value_or(0));
    if (!row) return nullptr;
    Ref<ArmyModel> model = Make<ArmyModel>(row);
    mTroops.Set(model->Id, model);
    return model;
}

// The next level must match in line, type and special training, so a specially trained troop leads
// to its own variant and not to the plain one of that level.
Ptr<ArmyModel> ArmyController::GetPromotionArmyModel(const ArmyModel& model) const {
    for (const auto& [id, each] : mTroops)
        if (LineOf(*each) == LineOf(model) && each->ArmyType == model.ArmyType && each->Level == model.Level + 1 &&
            each->ArmsConfig->Special_Train_Skill == model.ArmsConfig->Special_Train_Skill)
            return each;
    return nullptr;
}

Ptr<ArmyModel> ArmyController::GetArmyModelNextLevel(const ArmyModel& current) const {
    // The last step of a line is known by its id, 107010 for example, and needs no search. A line
    // that ends earlier gives null too, as the search finds no higher level.
    return current.ArmsConfig->Id % idsInLine == topStep ? nullptr : GetPromotionArmyModel(current);
}

// The ids of all defences are in one line, so the neighbours of a trap may be of another kind than the trap.
Ptr<ArmyModel> ArmyController::GetArmyModelPreviousLevel(const ArmyModel& current) const {
    if (current.ArmsConfig->Id % idsInLine == 0) return nullptr;
    for (const auto& [id, each] : mTroops)
        if (LineOf(*each) == LineOf(current) && each->Level + 1 == current.Level) return each;
    return nullptr;
}

ClassifiedArmyDatas ArmyController::GetArmyDataClassified() const {
    ClassifiedArmyDatas classified;
    for (const auto& [id, model] : mTroops) classified.AddArmyModel(model);
    classified.ReOrderDatas();
    return classified;
}

ClassifiedArmyDatas ArmyController::GetSpecialTrainClassified() const {
    ClassifiedArmyDatas classified;
    // Goes by the table, but takes only troops that have a model, since the counts and levels come
    // from there.
    for (const Special_Train_ArmsConfigLine& row : Special_Train_ArmsConfig::DataList())
        if (Ptr<ArmyModel> model = GetArmyModelById(std::to_string(row.Id))) classified.AddArmyModel(model);
    classified.ReOrderDatas();
    return classified;
}

// Lists only what the building's own entries name, in their order. Variants from special training
// are left out, although they have the same building in their model.
RefList<ArmyModel> ArmyController::GetArmyDatasByBuild(const BuildingModel& building) const {
    RefList<ArmyModel> offered;
    for (const IntArray& entry : building.Config->Open_Arms) {
        if (entry.Count() != 2) continue;
        const Ptr<ArmyModel> model = GetArmyModelById(std::to_string(entry.GetValue(1)));
        if (model && IsOnOffer(*model->ArmsConfig)) offered.push_back(model);
    }
    return offered;
}

std::string ArmyController::GetArmyLevelRomanString(int32_t level) {
    constexpr const char* ones[] = {"", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX"};
    // The tens become as many X and the rest comes from the table: 24 is "XX" and "IV", 30 is
    // "XXX" and nothing more. Levels outside 1 to 30 give "I".
    return level < 1 || level > 30 ? "I" : std::string(level / 10, 'X') + ones[level % 10];
}

// Recipes are separated by '|', item and count by ';', and the recipe at one position belongs to
// the trained troop at the same position. With Goods "11;5|12;8", item 12 gives the count 8 and
// the second id. If the two lists differ in length, that pairing is lost and the result is empty.
ArmyController::Recipe ArmyController::GetTrainSkillGoodCount(const std::string& armyId, int32_t itemId) {
    const auto row = Special_Train_ArmsConfig::GetDataById(NumberOrZero(armyId));
    if (!row) return {};
    const std::vector<std::string_view> recipes = Split(row->Goods, '|');
    if (recipes.size() != row->Special_Arm_Id.size()) return {};
    for (size_t i = 0; i < recipes.size(); ++i)
        if (const auto parts = Split(recipes[i], ';'); parts.size() == 2 && ParseNumber<int32_t>(parts[0]) == itemId)
            return {NumberOrZero(parts[1]), std::to_string(row->Special_Arm_Id[i])};
    return {};
}

// ---- counts ----

bool ArmyController::SetCounts(Ptr<ArmyModel> model, std::optional<int32_t> free, std::optional<int32_t> marching) {
    // A count that isn't given stays as it is, so callers can change the free troops without
    // knowing the marching ones.
    if (!model) return false;
    if (marching) model->March = *marching;  // first, as whoever watches the free ones may show the sum
    if (free) model->UpdateCount(*free);
    return true;
}

void ArmyController::UpdateArmyCount(const SFSArray& troops) {
    for (const SFSObject& troop : troops.Objects())
        UpdateArmyCount(troop.EnsureGetUtfString("id"), troop.EnsureGetInt("free"));
}

void ArmyController::AddArmyCount(const std::string& armyId, int32_t addCount) {
    // Makes the model if needed, so that the first soldiers of a kind that no building lists are
    // counted too.
    if (Ptr<ArmyModel> model = EnsureGetArmyModel(armyId)) SetCounts(model, model->Free.Value() + addCount);
}

bool ArmyController::CommitMarchTroops(const std::string& id, int32_t count) {
    const Ptr<ArmyModel> model = GetArmyModelById(id);
    // Moves troops from free to marching, so the sum stays the same: 100 free and 20 marching
    // become 70 and 50 for a count of 30. Both new values are worked out before either is stored.
    // An unknown id returns false and changes nothing.
    return model && SetCounts(model, model->Free.Value() - count, model->March + count);
}

int64_t ArmyController::GetTotalArmy(int32_t fromLevel) const {
    int64_t total = 0;
    // Adds up in 64 bits from the first term on, as the free and marching troops of one model
    // together may exceed 32 bits.
    for (const auto& [id, model] : mTroops)
        if (model->isArmy && model->Level >= fromLevel) total += int64_t{model->Free.Value()} + model->March;
    return total;
}

int64_t ArmyController::GetTotalFree() const {
    int64_t total = 0;
    for (const auto& [id, model] : mTroops)
        if (model->isArmy) total += model->Free.Value();
    return total;
}

int32_t ArmyController::GetTotalFortNum() const {
    int32_t total = 0;
    // Counts the defences, which are the models without isArmy, and only their free number.
    for (const auto& [id, model] : mTroops)
        if (!model->isArmy) total += model->Free.Value();
    return total;
}

// Despite its name, this includes locked kinds.
int32_t ArmyController::GetUnlockArmyMaxLevel() const {
    int32_t highest = 0;
    for (const auto& [id, model] : mTroops)
        if (model->isArmy) highest = std::max(highest, model->Level);
    return highest;
}

// Only shown, and only to those who have researched the bonus for such soldiers. Our tables lack that research.
float ArmyController::GetUserHighArmyPercent() const {
    const int64_t total = GetTotalArmy();
    // Takes the three highest levels: if the highest is 10, those from 8 up. With 300 such
    // soldiers among 1200 the result is 25. The test for 0 avoids a division by zero when he has
    // no soldiers.
    return total == 0 ? 0 : float(GetTotalArmy(GetUnlockArmyMaxLevel() - 2)) / float(total) * 100;
}

ArmyController& OwnTroops() { return Systems().Troops()->Army(); }
