#include "effects/status/ItemStatusDataSpec.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "player/config/DataConfigModel.h"

namespace ItemStatusDataSpec {
namespace {

using Status = EnumItemStatusType;

struct Keys {
    Status type;
    const char *name, *desc;
};
constexpr Keys keys[] = {
    {Status::Aegis, "101400", "101440"},                   // "Shield", "Nobody can attack or scout your city."
    {Status::AttackBonus, "101401", "101421"},             // "Attack Boost", "Your troops attack harder."
    {Status::DefenseBonus, "101402", "101422"},            // "Defence Boost", "Your troops defend better."
    {Status::UnitUpkeepEfficiencyUp, "119558", "101423"},  // "Lower Upkeep", "Your troops eat less."
    {Status::CommanderEXPBonus, "101404", "101424"},     // "Experience Boost", "Your commander gains more experience."
    {Status::AntiScout, "101405", "101425"},             // "Anti-Scout", "Nobody can scout your city."
    {Status::FakeArmy, "101412", "101434"},              // "Decoy Army", "Scouts see more troops than you really have."
    {Status::GatheringSpeedBonus, "101406", "101441"},   // "Gathering Boost", "Your troops gather faster."
    {Status::PaintProductionBonus, "101407", "101427"},  // "Stone Boost", "You produce more stone."
    {Status::MetalProductionBonus, "101408", "101428"},  // "Iron Boost", "You produce more iron."
    {Status::ElectricityProductionBonus, "101409", "101429"},       // "Food Boost", "You produce more food."
    {Status::PlasticProductionBonus, "101410", "101430"},           // "Wood Boost", "You produce more wood."
    {Status::SilverProductionBonus, "101411", "101431"},            // "Silver Boost", "You produce more silver."
    {Status::DeploymentCapacityUp, "101413", "101442"},             // "Larger Marches", "More troops fit into a march."
    {Status::ResourceProtection, "game_effect_name_72", "101436"},  // "Protected resources", "More of your..."
    {Status::CorpsMarch, "129056", "101437"},                       // "Marching", "Your troops march with their corps."
    {Status::ResearchSpeedup, "101416", "101464"},                  // "Research Boost", "Research is done faster."
    {Status::BuildingSpeedup, "101417", "101465"},                  // "Construction Boost", "Buildings rise faster."
    {Status::TrainingSpeedup, "101418", "101466"},                  // "Training Boost", "Troops are trained faster."
    {Status::TrainingCapacity, "101419", "101467"},  // "Larger Barracks", "More troops can be trained at once."
    {Status::EvilToyHunter, "buff_name_210254", "buff_desc_210254"},  // "Toy Hunter", "Your troops hit evil toys..."
    {Status::AttackUp_MadScientist, "251143", "251151"},         // "Lab Raid: Attack", "Your troops attack the Mad..."
    {Status::DefenseUp_MadScientist, "251144", "251152"},        // "Lab Raid: Defence", "Your troops defend better..."
    {Status::MarchingSpeedUp_MadScientist, "251145", "251153"},  // "Lab Raid: Speed", "Your troops reach the Mad..."
    {Status::MilitaryBoost, "162398", "251154"},                 // "Military Boost", "All your troops fight better."
    {Status::SilverLootBonus, "119051", "119052"},               // "Silver Loot", "You loot more silver."
    {Status::ResourcePointAegis, "109585", "109586"},  // "Gatherers' Shield", "Nobody can attack your troops while..."
    {Status::CandyLootBonus, "109587", "109588"},      // "Candy Loot", "You loot more candy."
    {Status::TimeTravelerLootBonus, "161842", "161843"},  // "Traveller's Loot", "Time travellers drop more."
    {Status::TrainingEfficiencyUp, "162343", "162344"},   // "Thrifty Training", "Training costs less."
    {Status::HPBonus, "162394", "162396"},                // "Health Boost", "Your troops have more health."
    {Status::HealingDevice, "162395", "162397"},          // "Healing Device", "Your hospitals hold more wounded."
    // "Thrifty Healing", "Healing costs less."
    {Status::HealingResourceUtilizationRateUp, "Wounded_Name1", "Wounded_Desc1"},
    {Status::HealingSpeedUp, "Wounded_Name2", "Wounded_Desc2"},    // "Healing Boost", "The wounded are healed faster."
    {Status::MusterCall, "new_goods_201807", "new_goods_201809"},  // "Muster Call", "Your rallies hold more troops."
    {Status::StealthScout, "new_goods_201810", "new_goods_201813"},  // "Stealth scout", "You can scout cities under..."
    {Status::TitleID1, "161060", ""},                                // "Protection"
    {Status::TitleID2, "161061", ""},                                // "War"
    {Status::TitleID3, "161062", ""},                                // "Growth"
    {Status::TitleID4, "161930", ""},                                // "Portal"
};

constexpr Status specialTypes[] = {
    Status::ResearchSpeedup,      Status::BuildingSpeedup, Status::TrainingSpeedup,
    Status::TrainingCapacity,     Status::MilitaryBoost,   Status::SilverLootBonus,
    Status::TrainingEfficiencyUp, Status::HealingDevice,   Status::HealingResourceUtilizationRateUp,
    Status::HealingSpeedUp};
// Buff cards. The included tables have none of them.
constexpr int32_t specialItems[] = {210990, 210991, 210993, 210994, 210995};

Keys KeysOf(Status type) {
    const auto found = std::ranges::find(keys, type, &Keys::type);
    return found == std::end(keys) ? Keys{type, "", ""} : *found;
}

bool PacksSellThem() { return Tuning().Switch.ItemSwitch.GiftPackJumpSwitch; }

}  // namespace

std::string GetItemStatusTypeName(Status type) { return KeysOf(type).name; }
std::string GetItemStatusTypeDesc(Status type) { return KeysOf(type).desc; }
bool IsTitle(Status type) { return type >= Status::TitleID1 && type <= Status::TitleID4; }
bool CheckSpecialType(Status type) { return PacksSellThem() && std::ranges::count(specialTypes, type); }
bool CheckSpecialItem(int32_t itemId) { return PacksSellThem() && std::ranges::count(specialItems, itemId); }

}  // namespace ItemStatusDataSpec
