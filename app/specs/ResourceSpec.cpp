/*
 * Finds names and sprites of resources in one table and shortens large amounts by a mode shared by
 * the whole program. QueryMode sets that mode, and GameSpecMgr calls it a frame after SessionInit
 * was fired; amounts written earlier follow whatever the slot held before. A text already made is
 * not changed by a later change of mode.
 */
#include "app/specs/ResourceSpec.h"

#include <cmath>
#include <span>

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "config/types/BuildingType.h"
#include "engine/core/Slot.h"

namespace {

using Type = EnumWorldResourceType;
using Mode = ResourcePresentSpec::ResourcePresentMode;

struct Face {
    Type type;
    const char *nameKey, *icon;
};
// Searched from the top, so a second row for the same type would never be reached. An empty name
// key means that the type has a picture but no name.
constexpr Face faces[] = {
    {Type::Wood, "107511", "ui_wood"},                 // "Wood"
    {Type::Stone, "107512", "ui_stone"},               // "Stone"
    {Type::Iron, "102210", "ui_iron"},                 // "Iron"
    {Type::Food, "107514", "ui_food"},                 // "Food"
    {Type::Silver, "102212", "ui_steel"},              // "Steel"
    {Type::Gold, "107518", "ui_gold"},                 // "Gold"
    {Type::Chip, "111101", "icon_exp"},                // "Experience"
    {Type::CoCoin, "119070", "icon_worldbossDebris"},  // "Boss Debris"
    {Type::SandCoin, "sand_arena_coin", "icon_daibi"},
    {Type::ServiceCenterCoin, "162488", "ServiceCenterCoin"},  // "Service Coins"
    {Type::ArmyCrystal, "soldier_armycrystal_text", "icon_StrengtheningCrystal"},
    {Type::PromotionReel, "104983", "icon_promotionbook"},  // "Promotion Books"
    {Type::ThanksgivingReel, "", "icon_ThanksgivingReel"},
    {Type::SkyPoint, "item_airpoint", "icon_airforce_train_point"},
    {Type::SciencePoint1, "119450", "icon_research_point1"},                     // "Research Points"
    {Type::SciencePoint2, "119451", "icon_research_point2"},                     // "Advanced Research Points"
    {Type::LordTalentBuildPoint, "164209", "icon_lord_talent_build_point"},      // "Command Talent Points"
    {Type::LordTalentCrusadePoint, "164210", "icon_lord_talent_crusade_point"},  // "Expedition Talent Points"
    {Type::AirforceEquipExchangeItem, "", "icon_EquipExchangeStone"},
    {Type::BigBook_Hero, "bigbook_1", "bigbook_res_hero"},       // "Hero Points"
    {Type::BigBook_Robot, "bigbook_3", "bigbook_res_robot"},     // "Robot Points"
    {Type::BigBook_Air, "bigbook_2", "bigbook_res_air"},         // "Plane Points"
    {Type::BigBook_Skin, "bigbook_4", "bigbook_res_skin"},       // "Skin Points"
    {Type::GentleSecretScore, "164814", "GentleSecretScore"},    // "Secret Points"
    {Type::GentleSecretScoreV2, "165740", "GentleSecretScore"},  // "Secret Points"
    {Type::MasterExp, "master_61", "MasterExp"},                 // "Master Experience"
};
const Face* FaceOf(Type type) {
    for (const Face& face : faces)
        if (face.type == type) return &face;
    return nullptr;
}

// The suffix at index n belongs to amounts divided n times by step, so the first one is empty.
struct Units {
    double step;
    std::span<const char* const> suffixes;
};
Units UnitsOf(Mode mode) {
    // The spans returned below point into these arrays, so they must be static to outlive the
    // call.
    static constexpr const char *normal[] = {"", "K", "M", "G", "T", "P", "E"},
                                *simplified[] = {"", "万", "亿", "万亿"}, *traditional[] = {"", "萬", "億", "萬億"};
    if (mode == Mode::Normal) return {1000, normal};
    // Chinese counts in steps of ten thousand; Zh and TW differ in the characters alone.
    return {10000, mode == Mode::Zh ? simplified : traditional};
}

Slot<Mode> currentMode;

}  // namespace

std::string ResourceSpec::GetResourceNameByType(Type type) {
    const Face* face = FaceOf(type);
    return face && *face->nameKey ? Lang::GetString(face->nameKey) : "";
}

std::string ResourceSpec::GetResourceIconByType(Type type) {
    const Face* face = FaceOf(type);
    return face ? face->icon : "";
}

// A building that isn't listed counts as wood too, so the result doesn't tell whether it produces
// any.
Type ResourceSpec::GetResTypeByBuildingType(EnumBuildingType type) {
    switch (type) {
        case EnumBuildingType::STONE: return Type::Stone;
        case EnumBuildingType::IRON: return Type::Iron;
        case EnumBuildingType::FOOD: return Type::Food;
        case EnumBuildingType::SPRAY_PAINT_CAN: return Type::ArmyCrystal;
        default: return Type::Wood;
    }
}

Mode ResourcePresentSpec::CurrentMode() { return currentMode.Get(); }
void ResourcePresentSpec::SetCurrentMode(Mode mode) { currentMode.Get() = mode; }

void ResourcePresentSpec::QueryMode() {
    // The language is asked first: Traditional Chinese gives TW even in a China channel, where an
    // English client gets Zh.
    if (LocalizationService::Instance().IsTraditionalChinese())
        SetCurrentMode(Mode::TW);
    else
        SetCurrentMode(PublishHelper::IsChinaChannel() ? Mode::Zh : Mode::Normal);
}

std::string ResourcePresentSpec::GetFormattedResourceString(double resource) {
    const Units units = UnitsOf(CurrentMode());
    size_t level = 0;
    // Stops at the last suffix, so a huge amount grows in front of it: 5e21 is divided six times
    // and stays 5000 with "E". Negative amounts are below the step and remain whole.
    while (resource >= units.step && level + 1 < units.suffixes.size()) {
        resource /= units.step;
        ++level;
    }
    // Undivided amounts are rounded to whole numbers, so 12.5 becomes 13.
    if (level == 0) return Format("{0:f0}", resource);
    // Cut, not rounded, so that no amount looks larger than it is: 999999 is 999.999 after one
    // division, times ten 9999.99, cut to 9999 and shown as 999.9K. Rounding would make it
    // 1000.0K.
    return Format("{0:f1}{1}", std::trunc(resource * 10) / 10, units.suffixes[level]);
}

std::string ResourcePresentSpec::GetFormattedMoney(double money) {
    // This format writes no needless zeros, not even a leading one: 0.5 is ".5", and 0 leaves
    // nothing at all, which the next line replaces.
    std::string text = Format("{0:#.##}", money);
    return text.empty() ? "0" : text;
}

// Nobody calls it yet.
std::string MaterialSpec::GetMaterialSprName(const std::string& material) {
    // Sprites are found with and without ".png".
    constexpr const char* icons[][2] = {
        {"soul", "icon_GeneralMaterials.png"},       {"courage", "icon_ForeignMaterial.png"},
        {"tough", "icon_DefenseMaterials.png"},      {"wisdom", "icon_InteriorMaterial.png"},
        {"erudite", "icon_TechnologynMaterial.png"}, {"charmed", "icon_AttackMaterials.png"},
    };
    // The first word found anywhere in the name decides, and case matters.
    for (const auto& [word, icon] : icons)
        if (material.find(word) != std::string::npos) return icon;
    return "";
}
