#include "city/buildings/effects/BuffLineModel.h"

#include "app/localization/Lang.h"
#include "app/specs/ResourceSpec.h"
#include "city/buildings/BuildingPara.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/troops/TroopClass.h"
#include "city/troops/TroopsSystem.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/WorldInfoDataProvider.h"

namespace {

using Kind = BuffLineKind;
using Attribute = AttributeType;
using Shown = BuffLineDisplayType;
using Lines = std::vector<BuffLineModel>;

int64_t AddedBy(Attribute attribute, int64_t basic, const AbsBuffParam* param = nullptr) {
    return attribute == Attribute{} ? 0
                                    : Systems().BuffComputation()->GetAttributeValue(attribute, basic, param) - basic;
}

// The line of most kinds: a para, and what an attribute adds to it. The others start with it and change it.
BuffLineModel PlainLine(Kind kind, const BuildingModel& model) {
    using namespace BuildingPara;
    static constexpr struct {
        Kind kind;
        const char* name;
        int32_t para;  // 0: none
        Attribute attribute;
        const char* icon;
        Shown display;
        const char* tips;
    } rows[] = {
        {Kind::AggregationTroopsNumber, "102311", StableRallySize, Attribute::AllianceTeamMax},  // "Rally size"
        {Kind::AssemblageSpeed, "161830", 0, {}, "icon_queue_making_equip"},  // "More goods at the black market"
        {Kind::BattleFlagTimeUp, "102463", 0, {}, "icon_time"},               // "Flag duration, in seconds"
        {Kind::CaravanWeight, "102219", StableTradeCapacity, Attribute::AllianceTradeMax},  // "Trade capacity"
        {Kind::DefenseValue, "ship_prop_sheild", WallDefence},
        {Kind::HelpReduceTime, "102221", StableHelpSeconds, Attribute::AllianceHelpTime},  // "Seconds saved by..."
        {Kind::HelpTimes, "ranking_3", StableHelps, Attribute::AllianceHelpNum},           // "Help per task"
        {Kind::MarchArmyNumber, "city_office_effect_name_31", TrainFieldMarchSize},        // "March size"
        {Kind::PrisonDefault, "160691", 1, {}, "icon_time", Shown::Time},                  // "Execution after"
        {Kind::RefugeCapacity, "info_panel_capacity", 1, Attribute::SHELTER_CAPACITY, "icon_deposit"},
        {Kind::ReinforcementsCapacity, "102258", StableGuests, Attribute::AllianceMemberMax},  // "Allied troops"
        // "Production stops when..."
        {Kind::ResCapacity, "info_panel_capacity", OutputStorage, {}, "icon_deposit", {}, "102111"},
        {Kind::ResOutput, "102122", Output},                                              // "Output per hour"
        {Kind::SandArenaInfo, "102462", 1, {}, "icon_daibi", Shown::Percent},             // "Arena bonus"
        {Kind::SingleHospitalCapacity, "102215", HospitalCapacity, {}, "science_icon2"},  // "Beds of this hospital"
        {Kind::SingleTrainNumber, "102213", BarrackTrainCount},                           // "Batch size"
        // "Training speed"
        {Kind::SingleTrainSpeed, "build_soldier_speed1", BarrackTrainSpeed, {}, nullptr, Shown::Percent},
        {Kind::TacticalPoints, "102458", 1, Attribute::ADD_AIR_FORCE_POINT, "icon_airforce_train_point"},
        // "Trade tax", "This share of what you send is lost on the way."
        {Kind::TaxRate, "102220", StableTradeTax, Attribute::AllianceTradeRate, nullptr, Shown::Percent, "102166"},
        {Kind::TDDamage, nullptr, 1, {}, nullptr, Shown::Percent},  // DamageOfTower names it
        {Kind::TDFieldNumber, "td_10000002", 1},                    // "More seats for waiting towers"
        {Kind::TDSynthesisTime, "td_10000010", 1},                  // "Seconds of merging"
        // "Beds of all hospitals", "Wounded soldiers who find no bed are lost."
        {Kind::TotalHospitalCapacity, "102217", 0, {}, "science_icon2", {}, "102165"},
        {Kind::TotalTrainNumber, "102214"},  // "Soldiers trained at once, all tents"
        {Kind::TotalTrainSpeed, "build_soldier_speed2", 0, {}, nullptr, Shown::Percent},  // "Training speed, all tents"
        // "Traps per order"
        {Kind::TrapNumSingleFight, "160737", WallTrapsPerOrder, Attribute::DefenseFacilityBattleCapcity},
        {Kind::TrapTotalCapacity, "skill_short_label_TrapCapacity"},
        {Kind::TrapTrainNumber, "102213"},                               // "Batch size"
        {Kind::WarehouseTitle, "101414", 0, {}, nullptr, Shown::Title},  // "Safe from raids"
    };
    BuffLineModel line;
    for (const auto& row : rows) {
        if (row.kind != kind) continue;
        if (row.name) line.Name = Lang::GetString(row.name);
        line.BasicValue = model.Para(row.para);
        line.BuffValue = AddedBy(row.attribute, line.BasicValue);
        line.DisplayType = row.display;
        if (row.icon) line.Icon = row.icon;
        if (row.tips) line.Tips = Lang::GetString(row.tips);
    }
    return line;
}

void SetBasic(BuffLineModel& line, int64_t basic, Attribute attribute) {
    line.BasicValue = basic;
    line.BuffValue = AddedBy(attribute, basic);
}

const char* DamageOfTower(EnumBuildingType type) {
    switch (type) {
        case EnumBuildingType::TD_TOWER2: return "td_10000017";  // "Rocket damage"
        case EnumBuildingType::TD_TOWER3: return "td_10000019";  // "Flame damage"
        case EnumBuildingType::TD_TOWER4: return "td_10000021";  // "Frost damage"
        default: return "td_10000012";                           // "Gun damage"
    }
}

// The traps that the wall allows, whichever building shows them.
void SetTrapLimit(BuffLineModel& line, int32_t paraOfWall, Attribute attribute) {
    SetBasic(line, City().ParaOfHighest(EnumBuildingType::WALL, paraOfWall), attribute);
}

// A tent shows its own number. A barracks adds the base number, and has its own name, icon and limit.
void FillTrainNumber(BuffLineModel& line, EnumBuildingType type, Attribute limitOfTents, const char* nameOfBarracks) {
    line.Icon = "icon_soldier_1";
    const TroopClass* troops = TroopClass::Of(type);
    if (!troops) return SetBasic(line, line.BasicValue, limitOfTents);
    line.Name = Lang::GetString(Format(nameOfBarracks, static_cast<int32_t>(type)));
    line.Icon = Format("icon_soldier_{0}", troops->Index() + 1);
    SetBasic(line, line.BasicValue + BuildingUtils::BaseValues().K2, troops->TrainLimit);
}

void FillTotalTrainNumber(BuffLineModel& line, EnumBuildingType type) {
    line.BasicValue = City().SumAllParaValueByBuildingType(EnumBuildingType::BARRACK, BuildingPara::BarrackTrainCount);
    line.Tips = Lang::GetString(102181);  // "Military Tents let you train more soldiers at once."
    if (!Tuning().Switch.ItemSwitch.TowerDefence_HideHeroSwitch)
        line.Tips += Lang::GetString("tile_need_hero_station_text");  // "\nHeroes in office raise it..."
    FillTrainNumber(line, type, Attribute::ArmyTrainMaxCount, "training_total_num_{0}");
    if (const TroopClass* troops = TroopClass::Of(type))
        line.BuffValue = OwnTroops().GetMaxSoldierTrain(troops->Type) - line.BasicValue;
}

void FillOutput(BuffLineModel& line, const BuildingModel& model) {
    const ResOutput_BuffParam param(model.BuildingKey, /*doubleOutput=*/true);
    line.BuffValue = AddedBy(BuildingUtils::OutputAttrTypeByBuildingType(model.Type), line.BasicValue, &param);
}

void FillMarchSize(BuffLineModel& line) {
    MarchSoldierCount_BuffParam param;
    param.Factor = 1;
    param.BuildingBaseK5 = BuildingUtils::BaseValues().K5;
    line.BuffValue = AddedBy(Attribute::WorldMarchMaxSoldier, line.BasicValue, &param);
}

Lines ArmyUnlockLines(const BuildingModel& model) {
    const auto next = BuildingDataProvider::GetBarracksNextUnlock(model);
    if (next.Name.empty()) return {};
    const int32_t round = BuildingUtils::GetExpandReBuildLv(next.Level);
    return {{.Name = round > 0 ? Lang::GetString("102262_1", round, next.Name)      // "Rebuilding {0} unlocks {1}"
                               : Lang::GetString("102262", next.Level, next.Name),  // "Level {0} unlocks {1}"
             .DisplayType = Shown::UnLockText,
             .OwnBasicText = ""}};
}

// What this building unlocks next, if that is a flag.
Lines FlagUnlockLines(const BuildingModel& model) {
    // Our table has only the first three flags.
    constexpr int32_t effectsOfFlags[] = {1929, 1930, 1931, 2291, 2292, 2293};
    if (!model.Config) return {};
    for (std::string_view entry : model.Config->Unlock_Item) {
        const std::vector<int32_t> parts = ParseNumbers(entry, ';');
        if (parts.size() < 2) continue;
        const int32_t level = parts[0], effect = parts[1];
        // From that level on, no level of the building unlocks it.
        if (level <= model.Level || level >= BuildingConfigLine::ArmyUnlockByScienceLv) continue;
        const int32_t* flag = std::find(std::begin(effectsOfFlags), std::end(effectsOfFlags), effect);
        if (flag == std::end(effectsOfFlags)) break;
        // "Level {0} unlocks"
        return {{.Name = Lang::GetString("102262_flag_fixed", level),
                 .DisplayType = Shown::UnLockText,
                 .OwnBasicText = Lang::GetString(Format("flag_name_{0}", flag - effectsOfFlags + 1))}};
    }
    return {};
}

// The bonus for executions. Our game server has none, and leaves the switch off.
Lines PrisonEffectLines(const BuildingModel& model) {
    if (!Tuning().Switch.UnGroupedSwitch.BeheadEffectSwitch) return {};
    BuffComputationSystem& effects = *Systems().BuffComputation();
    const double share = effects.SumAllEffect(Attribute::HERO_PRISON_VALUE_EFFECT).DoubleValue;
    Lines lines;
    for (auto [id, value] : ParsePairs(model.Para2))
        lines.push_back({.Name = effects.GetGameEffectGeneralProvider().GetGameEffectName(static_cast<GameEffect>(id)),
                         .BasicValue = value,
                         .BuffValue = Truncate64(share * value),
                         .Icon = effects.GetGameEffectGeneralProvider().GetGameEffectIcon(static_cast<GameEffect>(id)),
                         .DisplayType = Shown::Percent,
                         .BuffFormat = "+{0}%"});
    return lines;
}

Lines ProtectionLines(const BuildingModel& model) {
    constexpr struct {
        EnumWorldResourceType resource;
        int32_t name, para;
    } rows[] = {
        {EnumWorldResourceType::Wood, 107511, 1},   // "Wood"
        {EnumWorldResourceType::Food, 107514, 4},   // "Food"
        {EnumWorldResourceType::Stone, 107512, 2},  // "Stone"
        {EnumWorldResourceType::Iron, 102210, 3},   // "Iron"
    };
    Lines lines;
    for (const auto& row : rows)
        if (BaseLevel() >= BuildingUtils::UnlockLevelOf(row.resource))
            lines.push_back({.Name = Lang::GetString(row.name),
                             .BasicValue = model.Para(row.para),
                             .BuffValue = AddedBy(Attribute::ProtectedResource, model.Para(row.para)),
                             .Icon = ResourceSpec::GetResourceIconByType(row.resource),
                             .CategoryName = Lang::GetString("game_effect_name_72")});  // "Protected resources"
    return lines;
}

}  // namespace

std::vector<BuffLineModel> BuffLineModel::Of(BuffLineKind kind, const BuildingModel& model) {
    const BuildingDataProvider& city = City();
    BuffLineModel line = PlainLine(kind, model);
    switch (kind) {
        case Kind::ArmyUnlock: return ArmyUnlockLines(model);
        case Kind::BattleFlagUnlock: return FlagUnlockLines(model);
        case Kind::PrisonEffect: return PrisonEffectLines(model);
        case Kind::ResProtection: return ProtectionLines(model);
        // Its words are all that it shows: there is no number.
        case Kind::AssemblageSpeed: line.OwnBasicText = ""; break;
        case Kind::BattleFlagTimeUp:
            if (const auto times = ParseNumbers(model.Para3, ';'); !times.empty())
                SetBasic(line, times[0], Attribute::BATTLEFLAG_TIME_UP);
            break;
        // The city's defence at present: what a fire has burnt is missing from the bonus until it is repaired.
        case Kind::DefenseValue:
            line.BuffValue = Systems().Player()->WorldInfoDataProvider.WorldInfo.CityDefValue.Value() - line.BasicValue;
            break;
        case Kind::MarchArmyNumber: FillMarchSize(line); break;
        case Kind::RefugeCapacity: line.BuffValue -= line.BuffValue % 10; break;
        // With what raises the output, as a live server may store that much.
        case Kind::ResCapacity: FillOutput(line, model); break;
        case Kind::ResOutput:
            line.Name = Format(line.Name, model.DisplayName());
            line.Icon = ResourceSpec::GetResourceIconByType(model.Type == EnumBuildingType::SPRAY_PAINT_CAN
                                                                ? EnumWorldResourceType::Silver
                                                                : ResourceSpec::GetResTypeByBuildingType(model.Type));
            FillOutput(line, model);
            break;
        case Kind::SandArenaInfo: line.OwnBasicText = NumberText(static_cast<float>(line.BasicValue) / 100); break;
        case Kind::SingleHospitalCapacity:
            line.BuffValue = OwnTroops().GetSingleHospitalMaxCureCapacity(model.BuildingKey) - line.BasicValue;
            break;
        case Kind::TotalHospitalCapacity:
            line.BasicValue =
                city.SumAllParaValueByBuildingType(EnumBuildingType::HOSPITAL, BuildingPara::HospitalCapacity);
            line.BuffValue = OwnTroops().GetAllHospitalMaxCureCapacity() - line.BasicValue;
            break;
        case Kind::SingleTrainNumber:
            FillTrainNumber(line, model.Type, Attribute::BarrackTrainMaxCount, "training_num_{0}");
            break;
        case Kind::TotalTrainNumber: FillTotalTrainNumber(line, model.Type); break;
        case Kind::TotalTrainSpeed:
            line.BasicValue =
                city.SumAllParaValueByBuildingType(EnumBuildingType::BARRACK, BuildingPara::BarrackTrainSpeed);
            break;
        // What lowers it is a negative bonus, which isn't shown: only the trade's own page has the tax that he pays.
        case Kind::TaxRate: line.BuffConnectedString = "-"; break;
        case Kind::TDDamage: line.Name = Lang::GetString(DamageOfTower(model.Type)); break;
        case Kind::TrapTotalCapacity:
            SetTrapLimit(line, BuildingPara::WallTrapCapacity, Attribute::WallTrapMaxCapacity);
            break;
        case Kind::TrapTrainNumber:
            SetTrapLimit(line, BuildingPara::WallTrapsPerOrder, Attribute::DefenseFacilityBattleCapcity);
            break;
        default: break;
    }
    return {line};
}

std::string BuffLineModel::GetBasicValueString() const {
    return OwnBasicText.value_or(BasicValue > 0 ? NumberText(BasicValue, "###,###") : "0.00");
}

std::string BuffLineModel::GetBuffValueString() const { return BuffValue > 0 ? Format(BuffFormat, BuffValue) : ""; }
