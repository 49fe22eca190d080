/*
 * Turns the requirements of a research into conditions, and conditions into the rows of a panel.
 * LevelsNeeded unpacks the codes in the model and adds the levels he has;
 * GetAdapterListByCondition then picks an adapter for each condition and hands it the action of
 * its button. The adapters read the current state again when they are made, so a list of rows is a
 * snapshot to be rebuilt after a change. Earlier classes take a separate path: their adapter works
 * from percentages instead of conditions.
 */
#include "city/research/ScienceConditions.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/conditions/UpgradeConditionBuilding.h"
#include "city/queues/QueueConditions.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceController.h"
#include "city/research/ScienceRootCfg.h"
#include "city/resources/ResourceConditions.h"
#include "engine/text/Parse.h"
#include "ui/core/UIManager.h"

namespace ScienceConditions {

using enum ScienceConditionData::ScienceConditionType;

ScienceConditionList LevelsNeeded(const ScienceModel& model) {
    ScienceConditionList conditions;
    // A code is the ID plus the level in its last two digits: 732103 means level 3 of 732100. This
    // holds only while IDs are multiples of 100 and levels stay below 100.
    for (int32_t code : ParseNumbers(model.ScienceCondition, ';')) {
        const int32_t level = code % 100, id = code - level;
        if (Ptr<ScienceModel> needed = Systems().Science()->ScienceCollectionData.Find(id))
            conditions.push_back({ScienceCondition, std::to_string(id), level, needed->Level});
    }
    // Buildings leave three digits for the level: 403008 is level 8 of type 403000.
    for (int32_t code : ParseNumbers(model.BuildCondition, ';')) {
        const int32_t level = code % 1000, type = code - level;
        conditions.push_back(
            {BuildCondition, std::to_string(type), level, City().GetMaxLvOfBuildByType(EnumBuildingType{type})});
    }
    return conditions;
}

// A zero doesn't mean "no ID": it is also the ID of wood.
int32_t IdOf(const ScienceConditionData& condition) { return NumberOrZero(condition.ItemID); }

namespace {

// Null means that the condition gets no row. ItemHas isn't used here, as the level or queue is
// looked up again.
Ref<IUpgradeConditionItemAdapter> RowOf(const ScienceConditionData& condition, const RowActions& actions) {
    ScienceSystem& science = *Systems().Science();
    // Narrowed to 32 bits, so an amount has to fit. For a queue this is an end time, which that
    // case leaves unused.
    const int32_t id = IdOf(condition), need = static_cast<int32_t>(condition.ItemNeed);
    switch (condition.Type) {
        case BuildCondition:
            return Make<UpgradeConditionBuildingItemAdapter>(Make<UpgradeConditionBuilding>(EnumBuildingType{id}, need),
                                                             EnumBuildingUpgradeConditionSource::Science);
        case ResCondition: {
            auto row = Make<UpgradeConditionResItemAdapter>(Make<UpgradeConditionRes>(EnumWorldResourceType{id}, need),
                                                            actions.IsPrecision);
            // Set before the row is handed out, because a row copies its callback when asked for
            // the button's action.
            row->ClickCallback = actions.OnResource;
            return row;
        }
        case ScienceCondition: {
            Ptr<ScienceModel> model = science.ScienceCollectionData.Find(id);
            if (!model) return nullptr;
            auto row = Make<UpgradeConditionScienceAdapter>(
                Make<ScienceUpgradeCondition>(id, need, model->Level, model->GetName()));
            row->ClickCallback = actions.OnScience;
            return row;
        }
        case QueueCondition: {
            const Ref<QueueInfo> queue = science.CommonDataProvider().GetQueueInfoByScienceID(id);
            // The research may have ended since the condition was made; then nothing is left to
            // wait for.
            if (!queue) return nullptr;
            return Make<ScienceUpgradeConditionQueueAdapter>(Make<ScienceUpgradeConditionQueue>(queue));
        }
        default: return nullptr;
    }
}

}  // namespace

// Keeps the order of the conditions, but can return fewer rows than there are conditions.
RefList<IUpgradeConditionItemAdapter> GetAdapterListByCondition(const ScienceConditionList& conditions,
                                                                const RowActions& actions) {
    RefList<IUpgradeConditionItemAdapter> rows;
    for (const ScienceConditionData& condition : conditions)
        if (Ref<IUpgradeConditionItemAdapter> row = RowOf(condition, actions)) rows.push_back(row);
    return rows;
}

}  // namespace ScienceConditions

// ---- another research ----

ScienceUpgradeCondition::ScienceUpgradeCondition(int32_t scienceID, int32_t needLevel, int32_t hasLevel,
                                                 std::string name)
    : IUpgradeCondition(EnumConditionType::Science),
      ScienceID(scienceID),
      NeedLevel(needLevel),
      HasLevel(hasLevel),
      Name(std::move(name)) {
    // Judged once, at construction. A level gained later doesn't change this object.
    IsConditionOk = IsCanUp = hasLevel >= needLevel;
}

std::string ScienceGoToAdapter::GetOperationText() { return Lang::GetString(Lang::Go); }

std::string UpgradeConditionScienceAdapter::GetNameLabelText() {
    return Lang::GetString(121989, mCondition->Name, mCondition->NeedLevel);  // "{0} Lv.{1}"
}

Callback<> UpgradeConditionScienceAdapter::GetOperationCallback() {
    // Copies the action and the ID, so the callback doesn't depend on the row living on.
    return [goTo = ClickCallback, id = mCondition->ScienceID] { goTo(id); };
}

// ---- earlier classes ----

std::optional<int32_t> PreClassConditionAdapter::FirstClassBelow(std::string_view preClassId, int32_t preClassP) {
    // With "821002|821003" at 100 and 40 percent and 80 required, this gives 821003. An empty list
    // gives none, which counts as met.
    for (int32_t id : ParseNumbers(preClassId))
        if (Systems().Science()->CommonDataProvider().GetScienceClassProgressPercent(id) < preClassP) return id;
    return {};
}

// No condition goes to the base class; whether the row is met rests on mClassId alone, fixed here
// before the name is built.
PreClassConditionAdapter::PreClassConditionAdapter(std::string_view preClassId, int32_t preClassP)
    : ScienceGoToAdapter(nullptr), mClassId(FirstClassBelow(preClassId, preClassP)) {
    CommonScienceDataProvider& tree = Systems().Science()->CommonDataProvider();
    for (int32_t id : ParseNumbers(preClassId)) {
        const auto row = ScienceRootCfg_V2::GetDataById(id);
        // An ID without a row in the table is passed over, and the first one with a row gives the
        // name.
        if (!row) continue;
        mName = CommonScienceDataProvider::StageName(row->Lv);
        // Of a class that he can't see yet, only the stage is named.
        if (row->Lv <= tree.CalculateScienceStageOpenCount() && tree.GetScienceClassCellData(id))
            mName = Lang::GetString("new_science_tips", mName, preClassP);
        break;
    }
}

Callback<> PreClassConditionAdapter::GetOperationCallback() {
    // The class ID is copied, with -1 for none. The other windows are closed first, so the
    // institute's page opens on the main screen and not over the panel.
    return [classId = mClassId.value_or(-1)] {
        UIManager::BackToUIMain();
        Systems().Science()->Controller().ShowScienceMainView(ScienceController::InstituteLogic(), classId);
    };
}
