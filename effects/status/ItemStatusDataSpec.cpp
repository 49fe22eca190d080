#include "effects/status/ItemStatusDataSpec.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

namespace ItemStatusDataSpec {
namespace {

using Status = EnumItemStatusType;

struct Keys {
    Status type;
    const char *name, *desc;
};
constexpr Keys keys[] = {
    {Status::Aegis, "101400", "101440"},
    {Status::AttackBonus, "101401", "101421"},
    {Status::DefenseBonus, "101402", "101422"},
    {Status::UnitUpkeepEfficiencyUp, "119558", "101423"},
    {Status::CommanderEXPBonus, "101404", "101424"},
    {Status::AntiScout, "101405", "101425"},
    {Status::FakeArmy, "101412", "101434"},
    {Status::GatheringSpeedBonus, "101406", "101441"},
    {Status::PaintProductionBonus, "101407", "101427"},
    {Status::MetalProductionBonus, "101408", "101428"},
    {Status::ElectricityProductionBonus, "101409", "101429"},
    {Status::PlasticProductionBonus, "101410", "101430"},
    {Status::SilverProductionBonus, "101411", "101431"},
    {Status::DeploymentCapacityUp, "101413", "101442"},
    {Status::ResourceProtection, "game_effect_name_72", "101436"},
    {Status::CorpsMarch, "129056", "101437"},
    {Status::ResearchSpeedup, "101416", "101464"},
    {Status::BuildingSpeedup, "101417", "101465"},
    {Status::TrainingSpeedup, "101418", "101466"},
    {Status::TrainingCapacity, "101419", "101467"},
    {Status::EvilToyHunter, "buff_name_210254", "buff_desc_210254"},
    {Status::AttackUp_MadScientist, "251143", "251151"},
    {Status::DefenseUp_MadScientist, "251144", "251152"},
    {Status::MarchingSpeedUp_MadScientist, "251145", "251153"},
    {Status::MilitaryBoost, "162398", "251154"},
    {Status::SilverLootBonus, "119051", "119052"},
    {Status::ResourcePointAegis, "109585", "109586"},
    {Status::CandyLootBonus, "109587", "109588"},
    {Status::TimeTravelerLootBonus, "161842", "161843"},
    {Status::TrainingEfficiencyUp, "162343", "162344"},
    {Status::HPBonus, "162394", "162396"},
    {Status::HealingDevice, "162395", "162397"},
    {Status::HealingResourceUtilizationRateUp, "Wounded_Name1", "Wounded_Desc1"},
    {Status::HealingSpeedUp, "Wounded_Name2", "Wounded_Desc2"},
    {Status::MusterCall, "new_goods_201807", "new_goods_201809"},
    {Status::StealthScout, "new_goods_201810", "new_goods_201813"},
    {Status::TitleID1, "161060", ""},
    {Status::TitleID2, "161061", ""},
    {Status::TitleID3, "161062", ""},
    {Status::TitleID4, "161930", ""},
};

constexpr Status specialTypes[] = {
    Status::ResearchSpeedup,      Status::BuildingSpeedup, Status::TrainingSpeedup,
    Status::TrainingCapacity,     Status::MilitaryBoost,   Status::SilverLootBonus,
    Status::TrainingEfficiencyUp, Status::HealingDevice,   Status::HealingResourceUtilizationRateUp,
    Status::HealingSpeedUp};
constexpr int32_t specialItems[] = {210990, 210991, 210993, 210994, 210995};

Keys KeysOf(Status type) {
    const auto found = std::ranges::find(keys, type, &Keys::type);
    return found == std::end(keys) ? Keys{type, "", ""} : *found;
}

bool PacksSellThem() { return Systems().Player()->DataConfig.Switch.ItemSwitch.GiftPackJumpSwitch; }

}  // namespace

std::string GetItemStatusTypeName(Status type) { return KeysOf(type).name; }
std::string GetItemStatusTypeDesc(Status type) { return KeysOf(type).desc; }
bool IsTitle(Status type) { return type >= Status::TitleID1 && type <= Status::TitleID4; }
bool CheckSpecialType(Status type) { return PacksSellThem() && std::ranges::count(specialTypes, type); }
bool CheckSpecialItem(int32_t itemId) { return PacksSellThem() && std::ranges::count(specialItems, itemId); }

}  // namespace ItemStatusDataSpec
