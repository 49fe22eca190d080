/*
 * Holds the alliance's sciences and answers from them what a next level asks, how a tab's tree is
 * laid out, what a science's page shows and how much research adds to an effect. The models are
 * added from outside and dropped when the alliance changes. Tabs are positions in
 * AllianceScienceTypeList, so InitAllianceDataProvider must have run before a tab is asked for;
 * until then tabs are empty. The order of AllianceSciences matters as well, because the sum of
 * effects depends on it.
 */
#include "alliance/cooperation/AllianceScienceDataProvider.h"

#include "alliance/core/AllianceCommon.h"
#include "effects/BuffParams.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

namespace {

constexpr int32_t moreMembersScience = 810600;

using Condition = ScienceConditionData;
using ConditionType = ScienceConditionData::ScienceConditionType;

// Written as one number: 810603 is level 3 of 810600.
struct Prerequisite {
    int32_t Id, Level;
};
// The conditions are separated by semicolons. The last two digits are the level, so it can't
// exceed 99, and the rest is the id. Parts that aren't numbers are skipped, so a blank text means
// no prerequisites.
std::vector<Prerequisite> PrerequisitesOf(const AllianceScienceModel& model) {
    std::vector<Prerequisite> all;
    for (std::string_view part : Split(model.ScienceCondition, ';'))
        if (const auto code = ParseNumber<int32_t>(part)) all.push_back({*code / 100 * 100, *code % 100});
    return all;
}

std::string SquareText(const std::string& text) { return text + "X" + text; }
std::string SquareText(int32_t number) { return SquareText(std::to_string(number)); }

// The first of two values: 5 of "5|6". Live servers may send two, ours sends one; the second is shown nowhere.
std::string EffectText(const AllianceScienceModel& model, const std::string& value) {
    // Without a bar, find returns npos and substr keeps the whole value.
    std::string text = value.substr(0, value.find('|'));
    if (model.Config->Show == AllianceScienceModel::ShownAsPercent) text += "%";
    if (model.Config->Show == AllianceScienceModel::ShownAsArea) text = SquareText(text);
    // From "5|6" comes "5%" for a percentage, "5X5" for an area, and "+5" for the science that
    // makes room for members if it has neither form.
    return model.ItemId == moreMembersScience ? "+" + text : text;
}

}  // namespace

void AllianceScienceDataProvider::OnLoaded() {
    // AddAllianceScienceModel just appends, so without this the former alliance's sciences would
    // stay, and a search by id would find them first.
    Me().AllianceId.Subscribe({this, &AllianceScienceDataProvider::ClearAllianceScience}).AddTo(Disposables());
}

void AllianceScienceDataProvider::InitAllianceDataProvider() {
    // The tabs come from the config and don't depend on the alliance, so they are filled once. A
    // second run would double them.
    if (!AllianceScienceTypeList.empty()) return;
    for (const Alliance_Science_TypeConfigLine& row : Alliance_Science_TypeConfig::DataList())
        AllianceScienceTypeList.push_back(row.Id);
    // A tab's index is its rank among the ids, whatever the table's order. WeaponTab relies on
    // this.
    std::ranges::sort(AllianceScienceTypeList);
}

// Gives null for an id that isn't in the list, so callers must check before use.
Ref<AllianceScienceModel> AllianceScienceDataProvider::GetAllianceScienceModelByID(int32_t id) const {
    const auto found = std::ranges::find(AllianceSciences, id, [](const auto& science) { return science->ItemId; });
    return found == AllianceSciences.end() ? nullptr : *found;
}

// ---- what the next level asks ----

bool AllianceScienceDataProvider::CheckScienceCondition(const AllianceScienceModel& model) const {
    // A science that isn't in the list counts as unmet. Without prerequisites the answer is true.
    return std::ranges::all_of(PrerequisitesOf(model), [this](const Prerequisite& need) {
        const auto science = GetAllianceScienceModelByID(need.Id);
        return science && science->Level >= need.Level;
    });
}

bool AllianceScienceDataProvider::CheckBuildingCondition(const AllianceScienceModel& model) const {
    return Alliances::Mine().CropCommandLv >= model.LvCondition;
}

bool AllianceScienceDataProvider::CanResearch(const AllianceScienceModel& model) const {
    return CheckScienceCondition(model) && CheckBuildingCondition(model);
}

// An unknown science gives an empty list. A prerequisite that isn't in AllianceSciences gets no
// row, as there is no level to show, but CheckScienceCondition still treats it as unmet.
std::vector<ScienceConditionData> AllianceScienceDataProvider::GetScienceConditionDataList(int32_t scienceId) const {
    std::vector<Condition> all;
    const auto model = GetAllianceScienceModelByID(scienceId);
    if (!model || !model->Config) return all;
    const AllianceModel& alliance = Alliances::Mine();
    const auto add = [&all](ConditionType type, int64_t need, int64_t has, int32_t id = 0) {
        // Conditions that aren't about a science carry the id "0".
        all.push_back({.Type = type, .ItemID = std::to_string(id), .ItemNeed = need, .ItemHas = has});
    };
    // A need of 0 is no condition and gets no row. The same holds for parts and supplies below.
    if (model->LvCondition > 0) add(ConditionType::BuildCondition, model->LvCondition, alliance.CropCommandLv);
    // Once it has a level, these only matter if they block the next one.
    if (model->Level < 1 || !CheckScienceCondition(*model))
        for (const Prerequisite& need : PrerequisitesOf(*model))
            if (const auto science = GetAllianceScienceModelByID(need.Id))
                add(ConditionType::ScienceCondition, need.Level, science->Level, need.Id);
    if (model->UpParts > 0) add(ConditionType::SciencePartCondition, model->UpParts, alliance.ScienceParts);
    if (model->UpSupplies > 0) add(ConditionType::SupplyCondition, model->UpSupplies, alliance.Suppily);
    // Stable, so both halves keep the order in which they were added. If the building and the
    // supplies suffice but the parts don't, the list reads parts, building, supplies.
    std::ranges::stable_partition(all, [](const Condition& condition) { return !condition.IsReady(); });
    return all;
}

// ---- the tabs ----

RefList<AllianceScienceModel> AllianceScienceDataProvider::SciencesOfTab(int32_t tab) const {
    RefList<AllianceScienceModel> sciences;
    // Guards the index below, also while the list of tabs is still empty.
    const bool isKnown = tab >= 0 && tab < std::ssize(AllianceScienceTypeList);
    const auto row = isKnown ? Alliance_Science_TypeConfig::GetDataById(AllianceScienceTypeList[tab]) : nullptr;
    if (!row) return sciences;
    // Hides sciences meant for a later stage: with version 2, one whose Ass is 3 is left out.
    const int32_t version = Tuning().Switch.ItemSwitch.AllianceScienceSwitchVersion;
    for (std::string_view part : Split(row->Science, ';')) {
        // The tab's row sets the order, and ids for which no model has been added are passed over.
        const auto science = GetAllianceScienceModelByID(NumberOrZero(part));
        if (science && science->Config && science->Config->Ass <= version) sciences.push_back(science);
    }
    return sciences;
}

std::vector<AllianceScienceItemData> AllianceScienceDataProvider::GetAllianceScienceItemDataList(int32_t tab) const {
    // The map groups sciences by height and keeps the rows sorted from the lowest PosY up. The key
    // is a float, so two sciences share a row just when their PosY is exactly equal.
    std::map<float, AllianceScienceItemData> rows;
    for (const auto& science : SciencesOfTab(tab)) {
        AllianceScienceItemData& row = rows[science->PosY];
        row.PosY = science->PosY;
        row.ScienceList.push_back(science);
    }
    std::vector<AllianceScienceItemData> list;
    for (auto& [y, row] : rows) {
        // Sorts a row from left to right. Sciences at (2, 1), (1, 1) and (1, 2), written as x and
        // y, give a first row with x 1 and 2, and a second row with one science.
        std::ranges::stable_sort(row.ScienceList, {}, [](const auto& science) { return science->PosX; });
        list.push_back(std::move(row));
    }
    return list;
}

RefList<AllianceScienceModel> AllianceScienceDataProvider::GetAllianceWeapons() const {
    // Goes through the tab, so the version check applies to weapons too.
    return SciencesOfTab(WeaponTab);
}

// ---- its page ----

std::optional<AllianceScienceUpViewData> AllianceScienceDataProvider::GetAllianceScienceUpViewData(
    int32_t scienceId) const {
    const auto model = GetAllianceScienceModelByID(scienceId);
    // Config is required because the name and EffectText read it without a check.
    if (!model || !model->Config) return {};
    AllianceScienceUpViewData data{.Model = model};
    data.ScienceName = Lang::GetString(model->Config->Name);
    data.ScienceDesc = model->GetDescription();
    if (model->HasShownEffect()) {
        // Para1 holds the effect's id. If it isn't a number, the label stays empty but the values
        // are still shown.
        if (const auto effect = ParseNumber<int32_t>(model->Para1))
            data.EffectName = Lang::Labelled(GetScienceEffectName(*effect));
        data.Effect = {EffectText(*model, model->Para2), EffectText(*model, model->NextPara2)};
    }
    // For plain research the fields below stay empty.
    if (!model->IsWeapon()) return data;
    // The type's number completes the text key: 2 gives "super_weapon_deployed_type_2".
    data.DeployType = Lang::GetString(Format("super_weapon_deployed_type_{0}", int32_t(model->EffectType)));
    data.MaxNum = {Lang::Labelled("Max", model->Max), Lang::Labelled("Max", model->NextMax)};
    data.Range = {SquareText(model->Range), SquareText(model->NextRange)};
    data.Time = {TimeHelper::GetHourTimeStringBySeconds(model->Time),
                 TimeHelper::GetHourTimeStringBySeconds(model->NextTime)};
    return data;
}

std::string AllianceScienceDataProvider::GetScienceEffectName(int32_t effectId) {
    using enum GameEffect;
    struct EffectName {
        GameEffect Effect;
        const char* Key;
    };
    // Keys are strings here because some texts have names instead of numbers. Several effects may
    // share one key.
    static constexpr EffectName names[] = {
        {ATK_PERCENT, "2000383"},         // "Troop attack"
        {COLLECT_SPEED, "101406"},        // "Gathering Boost"
        {WOOD_COLLECT_SPEED, "121006"},   // "Wood gathering"
        {FOOD_COLLECT_SPEED, "121007"},   // "Food gathering"
        {IRON_COLLECT_SPEED, "121008"},   // "Iron gathering"
        {STONE_COLLECT_SPEED, "121009"},  // "Stone gathering"
        {ALLIANCE_MEMBER_MAX_FACTOR, "alliance_num_des"},
        {FOOT_ARMY_ATK_ADD1, "121018"},               // "Vehicle attack"
        {RIDE_ARMY_ATK_ADD1, "121019"},               // "Commando attack"
        {BOW_ARMY_ATK_ADD1, "121017"},                // "Helicopter attack"
        {CAR_ARMY_ATK_ADD1, "121020"},                // "Artillery attack"
        {ADD_MARCH_SPEED, "agent_skill_desc_num16"},  // "March speed"
        {ALLIANCE_SCIENCE_RES_OUTPUT, "161067"},      // "Resource output"
        {SUPER_WEAPON_PEACE, "161068"},               // "Protection"
        {SUPER_WEAPON_ATK_BUFF, "101401"},            // "Attack Boost"
        {SUPER_WEAPON_UNION_DEFENCE, "161085"},       // "Defence of allies"
        {MARCH_BLOCK, "161086"},                      // "Blocks marches"
        {SUPER_WEAPON_CAMOUFLAGE, "161068"},          // "Protection"
        {ALLIANCE_SCIENCE_STRUGGLINGLY, "skill_short_label_AllImproveMaxNmOnAttack"},
        {ALLIANCE_SCIENCE_SURMOUNT, "skill_short_label_AllImproveMaxNmOnAttack"},
        {ALLIANCE_SCIENCE_Tactical, "162251"},  // "Tactics"
    };
    // A number without an entry, even one that GameEffect doesn't name, finds nothing and gives an
    // empty name.
    const auto found = std::ranges::find(names, GameEffect(effectId), &EffectName::Effect);
    return found == std::end(names) ? "" : Lang::GetString(found->Key);
}

// ---- what it does for a member: most only while he stands on the alliance's ground ----

EffectValue AllianceScienceDataProvider::GetEffectValue(GameEffect effect, const AbsBuffParam* param) {
    using enum GameEffect;
    const AllianceTerritoryDataProvider& territory = mParentSystem.TerritoryDataProvider;
    // Null if there is no param or if it is of another kind. ADD_MARCH_SPEED then adds nothing.
    const auto* march = dynamic_cast<const WorldMarchViewTime_BuffParam*>(param);
    switch (effect) {
        case COLLECT_SPEED:
        case SUPER_WEAPON_ATK_BUFF:  // of plain research, not of weapons; our server has none
        case ALLIANCE_SCIENCE_STRUGGLINGLY:
        case ALLIANCE_SCIENCE_SURMOUNT:
            if (!territory.IsActivedNormalEffect()) return {};
            return EffectValue(GetScienceEffectValue(effect, /*withWeapons=*/false));
        case ALLIANCE_SCIENCE_RES_OUTPUT:
            // Resource output has two ways to apply: either the normal effect or the gather effect
            // of the territory is enough.
            if (!territory.IsActivedNormalEffect() && !territory.IsActiviedGatherEffect()) return {};
            return EffectValue(GetScienceEffectValue(effect, /*withWeapons=*/false));
        case ADD_MARCH_SPEED:
            if (!march || !march->IsInMyArea) return {};
            // The one case here that may include weapons; the march itself tells whether they
            // reach it.
            return EffectValue(GetScienceEffectValue(effect, march->IsAllianceWeaponEffect(effect)));
        default: return {};  // only the server counts the others, such as troop attack and room for members
    }
}

// The server lists the weapons last. They and everything after them count only within the reach of weapons.
double AllianceScienceDataProvider::GetScienceEffectValue(GameEffect effect, bool withWeapons) const {
    float sum = 0;
    for (const auto& science : AllianceSciences) {
        if (science->EffectId != effect) continue;
        // A science without Config counts as plain research.
        const bool isWeapon = science->Config && science->Config->Tab == int32_t(AllianceScienceType::SuperWeapon);
        // Ends the loop instead of skipping, so sorting AllianceSciences would change results. For
        // one effect listed as research 5, weapon 10, research 2, the sum is 5 without weapons and
        // 17 with them. A weapon with another effect doesn't stop the loop, as it is skipped
        // before this check.
        if (isWeapon && !withWeapons) break;
        sum += float(science->EffectValue);
    }
    return sum;
}
