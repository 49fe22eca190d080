// Builds two tables of a building from several config tables: privileges, and rounds of rebuilding. They are texts, as
// "title;item,item|title;item". An item is "key*argument*argument"; an argument "_key" is a text, and "@" stands for a
// comma.

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/effects/BuildEffectProvider.h"
#include "city/operations/details/DetailHandlers.h"
#include "config/general/BuildingTables.h"
#include "config/general/GoodsTables.h"
#include "config/types/BuildingType.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "player/config/DataConfigModel.h"

namespace {

using BuildingConstDefines::ExpandBaseLv, BuildingConstDefines::ExpandReconstructionLv;
// First row of both tables; AnalyseOtherInfoStr reads it like the others, as a title and one item.
constexpr const char* tableHeading = "102203;163041";  // "Level", "What it brings"

struct LevelGrant {
    int32_t Level;
    int32_t Value;  // in tenths, of a number or of a percent
    std::vector<BuildLevelEffect> Effects;

    // Calls itemOf for each effect and joins the results with commas, so a grant with two effects
    // gives two items. Without effects the text is empty, which means that there is nothing to
    // show.
    template <class Item>
    std::string Items(Item itemOf) const {
        std::string items;
        for (BuildLevelEffect effect : Effects) items += (items.empty() ? "" : ",") + itemOf(effect);
        return items;
    }
};

// Reads Level, Effect and Effect_Value side by side and stops at the shortest of them, so a
// surplus in one list is ignored. A kind without a row gives no grants.
std::vector<LevelGrant> LevelGrants(EnumBuildingType type) {
    std::vector<LevelGrant> grants;
    auto row = Building_Level_EffectConfig::GetDataById(static_cast<int32_t>(type));
    for (size_t i = 0; row && i < std::min({row->Level.size(), row->Effect.size(), row->Effect_Value.size()}); ++i) {
        LevelGrant& grant = grants.emplace_back(LevelGrant{row->Level[i], row->Effect_Value[i]});
        // Zero means that the level has no effect. Its grant stays, with Effects empty, and
        // ValueAt can still read its value.
        if (row->Effect[i] != 0)
            grant.Effects =
                BuildEffectProvider::GetBuildLevelEffectTypes(static_cast<BuildLevelEffect>(row->Effect[i]));
    }
    return grants;
}

// The texts about a building's rounds. A text is empty if the config has nothing for it.
class Rounds {
public:
    // Sorts the grants above the base: the first level of a round goes to mStarts, the last to
    // mEnds. An index in either list then stands for the round, which relies on the config listing
    // levels in ascending order. The row is kept by reference and must outlive this object.
    explicit Rounds(const BuildingConfigLine& row) : mRow(row), mGrants(LevelGrants(row.Type())) {
        for (const LevelGrant& grant : mGrants) {
            // With a base of 30 and, say, rounds of 5 levels, 31 and 36 give 1, while 35 and 40
            // give 0. The -1 keeps out levels up to the base: level 30 itself would give 0 and
            // pass for the end of a round.
            const int32_t step =
                grant.Level > ExpandBaseLv ? (grant.Level - ExpandBaseLv) % ExpandReconstructionLv : -1;
            if (step == 1) mStarts.push_back(grant);
            if (step == 0) mEnds.push_back(grant);
        }
    }

    bool IsEmpty() const { return mStarts.empty() && mEnds.empty() && mRow.Produce_Item.empty(); }

    // What each step of a round adds. The text `key` takes the effect's name and the value, or only the value.
    std::string Step(size_t round, const std::string& key, bool named = true) const {
        if (round >= mStarts.size()) return "";
        const std::string value = Format("{0:F1}", mStarts[round].Value / 10.0);
        // The unnamed form gives a single item however many effects there are: key 165352 and a
        // Value of 125 give "165352*12.5".
        if (!named) return mStarts[round].Effects.empty() ? "" : key + "*" + value;
        // The name goes in as a text key behind an underscore, so TextOfItem looks it up before it
        // fills the text of `key`.
        return mStarts[round].Items([&](BuildLevelEffect effect) {
            return Format("{0}*_{1}*{2}", key, BuildEffectProvider::GetLevelPriviligeDesc(effect, /*hasParms=*/false),
                          value);
        });
    }

    std::string End(size_t round) const {
        if (round >= mEnds.size()) return "";
        return mEnds[round].Items([&](BuildLevelEffect effect) {
            return Format("{0}*{1:F1}", BuildEffectProvider::GetLevelPriviligeDesc(effect, /*hasParms=*/true),
                          mEnds[round].Value / 10.0);
        });
    }

    // The names of a round go into one argument, so they are joined with "@": a comma would split
    // the item when AnalyseOtherInfoStr reads it. TextOfItem puts the comma back.
    std::string Products(size_t round) const {
        if (round >= mRow.Produce_Item.size()) return "";
        std::string names;
        for (int32_t id : mRow.Produce_Item[round].mValueList) {
            const std::string name = ProductName(id);
            names += names.empty() || name.empty() ? name : "@" + name;
            if (!Switches().BuildingExpand_3_11) break;  // without that expansion a round has one product
        }
        return names.empty() ? "" : "163042*" + names;  // "Makes {0}"
    }

    // Takes the first grant's value if none has this level. The division is between integers and
    // drops the tenths: 125 gives 12.
    std::string ValueAt(int32_t level, const char* key) const {
        if (mGrants.empty()) return "";
        auto grant = std::ranges::find(mGrants, level, &LevelGrant::Level);
        return Format("{0}*{1}", key, (grant == mGrants.end() ? mGrants[0] : *grant).Value / 10);
    }

    static const ClientSwitchesModel& Switches() { return Tuning().Switch.ClientSwitches; }

private:
    // Empty if either the product or its goods are missing from the config; Products then skips
    // the name.
    static std::string ProductName(int32_t id) {  // with its count: "Screws x5"
        const auto product = Building_ProducerConfig::GetDataById(id);
        const auto goods = product ? GoodsConfig::GetDataById(product->Item_Id) : nullptr;
        if (!goods) return "";
        return Lang::GetString(goods->Name) + (product->Count == 1 ? "" : Format(" x{0}", product->Count));
    }

    const BuildingConfigLine& mRow;
    std::vector<LevelGrant> mGrants, mStarts, mEnds;
};

using Stages = std::vector<std::vector<std::string>>;  // the items of each stage

// For most kinds, a stage lists what the end of the previous round gave, and what each step of its own round adds.
Stages PlainStages(const Rounds& rounds, const std::array<std::string, 3>& keys, bool named) {
    // Three rounds make four stages: the first has no earlier round to report, and the last has no
    // step of its own. A stage's index is thus the number of rounds finished.
    return {{rounds.Step(0, keys[0], named)},
            {rounds.End(0), rounds.Step(1, keys[1], named)},
            {rounds.End(1), rounds.Step(2, keys[2], named)},
            {rounds.End(2)}};
}

Stages PlainStages(const Rounds& rounds, const std::string& key, bool named = true) {
    return PlainStages(rounds, {key, key, key}, named);
}

Stages ProducingStages(const Rounds& rounds, bool isMain) {
    Stages stages = PlainStages(rounds, isMain ? "163113" : "163114");  // "Each step: {0} +{1}%"
    for (size_t round = 0; round < 3; ++round)
        stages[round + 1].insert(stages[round + 1].begin(), rounds.Products(round));
    if (!isMain || !Rounds::Switches().BuildingExpandTo74) return stages;
    // The fourth round's values are fixed: no table has them.
    stages.back().push_back("163113*_160720*10.0");         // "Each step: {0} +{1}%"
    stages.push_back({rounds.Products(3), "160700*30.0"});  // "Troop attack +{0}%"
    return stages;
}

// `type` must be one of the four barracks, because its distance from BARRACK1 picks the row of
// keys: 2000 above gives 2, the helicopters. StagesOf passes no other.
Stages BarracksStages(const Rounds& rounds, EnumBuildingType type) {
    static constexpr struct {
        const char *step, *elite, *eliteStep, *last, *lastTroops;
    } keys[] = {
        {"163115", "163032", "163126", "game_effect_desc_2021", "2020ChristmasTroops_2"},  // vehicles
        {"163116", "163031", "163125", "game_effect_desc_2022", "2020ChristmasTroops_1"},  // commandos
        {"163117", "163033", "163127", "game_effect_desc_2023", "2020ChristmasTroops_3"},  // helicopters
        {"163118", "163034", "163128", "game_effect_desc_2024", "2020ChristmasTroops_4"},  // artillery
    };
    // The ids of buildings are 1000 apart.
    const auto& key = keys[(static_cast<int32_t>(type) - static_cast<int32_t>(EnumBuildingType::BARRACK1)) / 1000];
    Stages stages = PlainStages(rounds, key.step);
    stages[1].insert(stages[1].begin(), Format("163063*_{0}", key.elite));  // "Unlocks {0}"
    if (!Rounds::Switches().BuildingExpandTo74) return stages;
    stages.back().push_back(Format("{0}*_{1}*5.0", key.step, key.eliteStep));
    // Only the first character of an argument is dropped before its lookup, so
    // "_2020ChristmasTroops_2" still finds the key with its inner underscore.
    stages.push_back({Format("{0}*30.0%", key.last), Format("163063*_{0}", key.lastTroops)});
    return stages;
}

Stages FlagStages(const Rounds& rounds) {
    // "Each step: Flag of Commandos +{0}%", "Each step: Flag of Helicopters +{0}%", "Each step: Flag of Steel +{0}%"
    Stages stages = PlainStages(rounds, {"165365", "165366", "165367"}, /*named=*/false);
    // "Flag of Commandos: {0}%", "Flag of Helicopters: {0}%", "Flag of Steel: {0}%"
    constexpr const char* keys[] = {"165362", "165363", "165364"};
    // The value goes second, behind the item for the round's end. PlainStages puts that item there
    // even when it is empty, so begin() + 1 is valid in stages 1 to 3.
    for (int32_t round = 1; round <= 3; ++round)
        stages[round].insert(stages[round].begin() + 1,
                             rounds.ValueAt(ExpandBaseLv + round * ExpandReconstructionLv, keys[round - 1]));
    return stages;
}

// A kind that isn't listed has no stages, and GetBuildingExpandConfig then returns an empty text
// even if its config has rounds.
Stages StagesOf(EnumBuildingType type, const Rounds& rounds) {
    using enum EnumBuildingType;
    switch (type) {
        case MAIN:
        case MODEL_TABLE: return ProducingStages(rounds, type == MAIN);
        case STABLE:
        case SCIENCE:
        case SMITHY:
        case TRAIN_FIELD:
        case AIRPORT_TERMINAL: return PlainStages(rounds, Format("construction_{0}", static_cast<int32_t>(type)));
        case FORT: return PlainStages(rounds, "165352", /*named=*/false);  // "Each step: trap attack +{0}%"
        case WALL: return PlainStages(rounds, "165354", /*named=*/false);  // "Each step: strength of defenders +{0}%"
        case WATCH_TOWER: return {{"108714"}, {rounds.End(0)}, {rounds.End(1)}, {rounds.End(2)}};  // "None"
        case BARRACK1:
        case BARRACK2:
        case BARRACK3:
        case BARRACK4: return BarracksStages(rounds, type);
        // "Each step: commando heroes +{0}%", "Each step: helicopter heroes +{0}%", "Each step: vehicle and..."
        case RTS_CLIMB: return PlainStages(rounds, {"165373", "165374", "165375"}, /*named=*/false);
        case BATTLE_FLAG: return FlagStages(rounds);
        default: return {};
    }
}

// Turns one item into the text shown. "163042*Screws x5@Bolts" becomes "Makes Screws x5@Bolts" and
// then has its "@" replaced. An item with an empty key or more than two arguments gives an empty
// text.
std::string TextOfItem(std::string_view item) {
    const std::vector<std::string_view> fields = Split(item, '*');
    if (fields.empty() || fields[0].empty() || fields.size() > 3) return "";
    auto argument = [&](size_t index) {
        const std::string_view field = index < fields.size() ? fields[index] : "";
        // An underscore anywhere marks the argument as a text key, and the first character is cut
        // off, so an underscore must stand in front.
        return field.find('_') == field.npos ? std::string(field) : Lang::GetString(field.substr(1));
    };
    std::string text = Lang::GetString(fields[0]);
    if (fields.size() > 1) text = Format(text, argument(1), argument(2));

    // Comes after the arguments are filled in, since they are what carries "@".
    std::string withCommas;
    for (char each : text) withCommas += each == '@' ? Lang::GetString("single_comma") : std::string(1, each);
    return withCommas;
}

}  // namespace

std::string BuildOperationDetailHandler::GetLevelPriviligeConfig(EnumBuildingType buildID) {
    std::string entries;
    for (const LevelGrant& grant : LevelGrants(buildID)) {
        if (grant.Level > ExpandBaseLv || grant.Effects.empty()) continue;
        entries += Format("|{0};", grant.Level) + grant.Items([&](BuildLevelEffect effect) {
            // The table gives what this level adds, so the total at the level before is added to
            // it. Totals that aren't absolute are fractions: a Value of 50 on a total of 0.1 shows
            // 5.0 + 10 = 15.0.
            const float before = BuildEffectProvider::GetBuildLevelEffectTotalValue(buildID, grant.Level - 1, effect);
            return Format("{0}*{1:F1}", BuildEffectProvider::GetLevelPriviligeDesc(effect, /*hasParms=*/true),
                          grant.Value / 10.0 + before * (BuildEffectProvider::IsAbsoluteAValue(effect) ? 1 : 100));
        });
    }
    return entries.empty() ? "" : tableHeading + entries;
}

std::string BuildOperationDetailHandler::GetBuildingExpandConfig(EnumBuildingType buildID) {
    auto row = BuildingConfig::GetDataById(static_cast<int32_t>(buildID));
    if (!row) return "";
    const Rounds rounds(*row);
    if (rounds.IsEmpty()) return "";

    std::string entries;
    int32_t number = 0;
    for (const std::vector<std::string>& stage : StagesOf(buildID, rounds)) {
        std::string items;
        // Empty items are passed over, so that no comma stands beside nothing. A stage left
        // without items still gets its row, which keeps the numbering whole.
        for (const std::string& item : stage) items += items.empty() || item.empty() ? item : "," + item;
        entries += Format("|{0};{1}", number, items);
        ++number;
    }
    return entries.empty() ? "" : tableHeading + entries;
}

// Reads back what the two functions above write. The heading comes out as the first row, with
// "Level" as title and "What it brings" as content.
std::vector<BuildOperationDetailHandler::PriviligeStrAnalysisRet> BuildOperationDetailHandler::AnalyseOtherInfoStr(
    const std::string& info) {
    std::vector<PriviligeStrAnalysisRet> entries;
    for (std::string_view entry : Split(info, '|')) {
        const std::vector<std::string_view> parts = Split(entry, ';');
        if (parts.empty()) continue;
        // A title may be a text key, as in the heading, or a plain number, as in the rows below
        // it.
        PriviligeStrAnalysisRet& row = entries.emplace_back(PriviligeStrAnalysisRet{Lang::TextOrKey(parts[0])});
        if (parts.size() < 2) continue;
        for (std::string_view item : Split(parts.back(), ','))
            row.content += (row.content.empty() ? "" : "\n") + TextOfItem(item);
    }
    return entries;
}
