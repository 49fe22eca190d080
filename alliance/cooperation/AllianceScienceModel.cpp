/*
 * Fills a research from the server's object, or from the short text of a mail, and joins it to its
 * config row by ItemId. The full form goes on to TakeConfig, which derives the place in the tree,
 * the columns of its lines and, where the server sent none, the prerequisites. ItemId must
 * therefore be read before the row is looked up. The texts for level and description are put
 * together on request from these fields.
 */
#include "alliance/cooperation/AllianceScienceModel.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "config/types/GameEffect.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "player/config/DataConfigModel.h"

namespace {

// The two numbers of "2;3".
std::optional<std::pair<float, float>> PairOf(std::string_view text, char separator) {
    const auto parts = Split(text, separator);
    if (parts.size() != 2) return {};
    return std::pair(NumberOrZero<float>(parts[0]), NumberOrZero<float>(parts[1]));
}

// "810600:3|810700:1" as the server would write it: "810603;810701".
std::string ConditionOf(const Alliance_ScienceConfigLine& row) {
    // Both halves pass through float, which holds whole numbers exactly up to 16,777,216, so ids
    // of six digits keep their last digit. Entries that aren't a pair are left out.
    std::string codes;
    for (std::string_view entry : Split(row.Need, '|'))
        if (const auto need = PairOf(entry, ':'))
            codes += (codes.empty() ? "" : ";") + std::to_string(int32_t(need->first) + int32_t(need->second));
    return codes;
}

}  // namespace

void AllianceScienceModel::ParseFrom(const SFSObject& data) {
    data.Take("itemId", ItemId).Take("level", Level).Take("max_lv", MaxLv);
    data.Take("lv_condition", LvCondition).Take("science_condition", ScienceCondition);
    data.Take("up_supplies", UpSupplies).Take("up_parts", UpParts);
    // Para1 and Para2 are each read twice: as text for descriptions, and as the typed effect and
    // its number.
    data.Take("para1", Para1).Take("para1", EffectId).Take("para2", Para2).Take("para2", EffectValue);
    data.Take("para3", Para3).Take("nextPara2", NextPara2);
    data.Take("effect_type", EffectType).Take("radius", Radius).Take("life_cycle", LifeCycle);
    data.Take("deploy_supply", DeploySupply).Take("deploy_parts", DeployParts);
    data.Take("sw_max_num", SwMaxNum).Take("sw_now_num", SwNowNum);
    data.Take("max", Max).Take("range", Range).Take("time", Time);
    data.Take("nextMax", NextMax).Take("nextRange", NextRange).Take("nextTime", NextTime);
    TakeConfig();
}

void AllianceScienceModel::TakeConfig() {
    Config = Alliance_ScienceConfig::GetDataById(ItemId);
    // Cleared before the check, so that a second parse adds no columns twice and a research
    // without a row keeps none.
    Relation.clear();
    if (!Config) return;
    // The row comes first in the table: "2;3" gives PosY 2 and PosX 3.
    if (const auto place = PairOf(Config->Position, ';')) std::tie(PosY, PosX) = *place;
    for (std::string_view entry : Split(Config->Relation, '|'))
        if (const auto cell = PairOf(entry, ';')) Relation.push_back(cell->second);
    // In the old research only the server sets requirements.
    if (ScienceCondition.empty() && Tuning().Switch.ItemSwitch.NewAllianceScienceSwitch)
        ScienceCondition = ConditionOf(*Config);
}

// Sets just what GetDescription needs. With fewer than three parts the model stays as it was, and
// the place in the tree isn't filled at all.
void AllianceScienceModel::ParseFrom(const std::string& item) {
    const auto parts = Split(item, ';');
    if (parts.size() < 3) return;
    ItemId = TypeExtension::ToInt(parts[0]);
    Level = TypeExtension::ToInt(parts[1]);
    Para2 = parts[2];
    Config = Alliance_ScienceConfig::GetDataById(ItemId);
}

std::string AllianceScienceModel::LevelText() const { return Format("{0}/{1}", Level, MaxLv); }

std::string AllianceScienceModel::GetDescription() const {
    return Config ? Lang::GetString(Config->Description, Para2) : "";
}
