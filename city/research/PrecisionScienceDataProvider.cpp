/*
 * Prepares the precision tree: its list of groups, the grid of researches in a group, and what the
 * next level of a research needs. InitPrecisionDataProvider must run first, because the list of
 * groups and the search for a research's group walk the ids it collects. The rest is built anew
 * from config rows and models at each call, so nothing here has to be refreshed when a model
 * changes.
 */
#include "city/research/PrecisionScienceDataProvider.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceController.h"
#include "city/research/ScienceRootCfg.h"
#include "engine/core/Log.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

// Call it once, as ids are appended without clearing. The order of the table stays in this list;
// GetPrecisionScienceDataList sorts its own result.
void PrecisionScienceDataProvider::InitPrecisionDataProvider() {
    for (const Science_RootConfigLine* row : ScienceRootCfg_V2::DataList())
        if (row->Tab == ScienceRootCfg_V2::PrecisionTab && !mParentSystem.IsRetiredClass(row->Id))
            PrecisionScienceIDList.push_back(row->Id);
}

// Only Base_Id is searched, and the first group that has the research wins. The id lists are
// parsed again at each call, so the cost grows with the size of the tree.
int32_t PrecisionScienceDataProvider::GetGroupIdByScienceId(int32_t scienceID) const {
    for (int32_t id : PrecisionScienceIDList)
        if (const auto row = ScienceRootCfg_V2::GetDataById(id);
            row && std::ranges::count(ParseNumbers(row->Base_Id), scienceID))
            return id;
    return -1;
}

namespace {

// Two groups were added later, each with its own switch. Our tables don't have them yet.
bool IsSwitchedOffGroup(int32_t type) {
    constexpr int32_t ofFirstExpansion = 17, ofSecond = 25;
    const SwitchModel& switches = Tuning().Switch;
    // Type 17 depends on this switch alone and type 25 on the other; further types are never
    // switched off here.
    if (type == ofFirstExpansion) return !switches.ItemSwitch.ScienceExpandLvSwitch;
    return type == ofSecond && !switches.ClientSwitches.ScienceExpandLvSwitch_V2;
}

struct GridPlace {
    float Row = 0, Column = 0;
};

// The row comes first: "2;1" is row 2, column 1. Text without exactly two numbers gives no place,
// and the callers then skip the entry.
std::optional<GridPlace> ParsePlace(std::string_view text) {
    const std::vector<float> numbers = ParseNumbers<float>(text, ';');
    if (numbers.size() != 2) return {};
    return GridPlace{numbers[0], numbers[1]};
}

// The model must have its Config, which ShownModel makes sure of.
PrecisionScienceData GridCellOf(const ScienceModel& model, float column) {
    PrecisionScienceData cell{model.ItemId, model.GetName(), std::string(model.Config->Icon),
                              model.Level,  model.MaxLv,     column};
    for (std::string_view relation : Split(model.Config->Relation, '|'))
        if (const auto related = ParsePlace(relation)) cell.Relation.push_back(related->Column);
    return cell;
}

}  // namespace

std::optional<PrecisionScienceClassData> PrecisionScienceDataProvider::GetPrecisionScienceDataByGroupId(
    int32_t groupId) const {
    const auto row = ScienceRootCfg_V2::GetDataById(groupId);
    // The id isn't compared with PrecisionScienceIDList, so a class of the common tree would get
    // data too. Callers that need the difference can ask IsPrecisionScienceGroup.
    if (!row || IsSwitchedOffGroup(row->Type)) return {};
    return PrecisionScienceClassData{
        .Type = row->Type,
        .ClassID = groupId,
        .Name = Lang::GetString(Format("science_type_{0}", row->Type)),
        .IconRes = CommonScienceDataProvider::ClassIcon(*row),
        .UnlockLevel = row->Building_Lv,
        .IsUnlock = ScienceController::InstituteLevel() >= row->Building_Lv,
        .CellProgress = mParentSystem.CommonDataProvider().CalculateScienceClassProgressPercent(groupId)};
}

std::vector<PrecisionScienceClassData> PrecisionScienceDataProvider::GetPrecisionScienceDataList() const {
    std::vector<PrecisionScienceClassData> groups;
    for (int32_t id : PrecisionScienceIDList)
        if (const auto group = GetPrecisionScienceDataByGroupId(id)) groups.push_back(*group);
    SortByKey(groups, [](const PrecisionScienceClassData& group) { return group.Type; });
    return groups;
}

Ptr<ScienceModel> PrecisionScienceDataProvider::ShownModel(int32_t scienceID) const {
    constexpr int32_t firstNewOne = 876400, lastNewOne = 878000;  // added later, too; our tables have only the last
    const Ptr<ScienceModel> model = mParentSystem.ScienceCollectionData.Find(scienceID);
    const bool isNew = scienceID >= firstNewOne && scienceID <= lastNewOne;
    // Both ends of the range belong to the new ones. A research without a model or one switched
    // off is left out silently; only a model without its config row is logged. A result that isn't
    // null therefore has a Config.
    if (!model || (isNew && !Tuning().Switch.ItemSwitch.NewScience_Switch)) return nullptr;
    if (!model->Config) Log::Error("Cannot found {0} in science group", scienceID);
    return model->Config ? model : nullptr;
}

std::vector<PrecisionScienceListItemData> PrecisionScienceDataProvider::GetPrecisionScienceListItemDataList(
    int32_t groupId) const {
    std::vector<PrecisionScienceListItemData> rows;
    const auto group = ScienceRootCfg_V2::GetDataById(groupId);
    if (!group) return rows;
    for (int32_t id : ParseNumbers(group->Base_Id)) {
        const Ptr<ScienceModel> model = ShownModel(id);
        const auto place = model ? ParsePlace(model->Config->Position) : std::nullopt;
        if (!place) continue;
        // Researches are collected into rows by equal row numbers. Positions "2;1", "1;2" and
        // "1;0" give row 2 with column 1 and row 1 with columns 2 and 0; the sorting below turns
        // this into row 1 with 0 and 2, then row 2.
        auto row = std::ranges::find(rows, place->Row, &PrecisionScienceListItemData::PosY);
        // Inserting may move the vector's elements, so the iterator has to be replaced by the one
        // that insert returns.
        if (row == rows.end()) row = rows.insert(row, {place->Row});
        row->ScienceList.push_back(GridCellOf(*model, place->Column));
    }
    SortByKey(rows, [](const PrecisionScienceListItemData& row) { return row.PosY; });
    for (PrecisionScienceListItemData& row : rows)
        SortByKey(row.ScienceList, [](const PrecisionScienceData& cell) { return cell.PosX; });
    return rows;
}

ScienceConditionList PrecisionScienceDataProvider::GetPrecisionScienceUpCondition(int32_t scienceID) const {
    using enum EnumWorldResourceType;
    Ptr<ScienceModel> model = mParentSystem.ScienceCollectionData.Find(scienceID);
    if (!model) return {};
    ScienceConditionList conditions;
    // Each kind of points with a price gets its own condition, with the need after effects next to
    // what the player has. Prices of 0 are skipped, as they would show up as conditions already
    // met.
    for (auto [type, points] :
         {std::pair(SciencePoint1, model->Points1Research), {SciencePoint2, model->Points2Research}})
        if (points > 0)
            conditions.push_back({.ItemID = std::to_string(static_cast<int32_t>(type)),
                                  .ItemNeed = CommonScienceDataProvider::PointCost(type, points),
                                  .ItemHas = Resources().GetCurResourceByType(type)});
    for (ScienceConditionData& level : ScienceConditions::LevelsNeeded(*model)) conditions.push_back(std::move(level));
    // The key is a bool, and false sorts before true.
    SortByKey(conditions, [](const ScienceConditionData& each) { return each.IsReady(); });
    return conditions;
}
