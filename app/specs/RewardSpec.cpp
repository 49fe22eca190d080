/*
 * Tells what a reward is called, how it looks and of which kind it is. World resources are
 * translated into their resource type and left to ResourceSpec, kinds with a table of their own
 * read the row of the id, and the others fall through to the fixed looks. The opposite way leads
 * from an item's id, by ranges and tables, or from a word to the kind. What isn't found gives an
 * empty text, NotResource or R_UNKNOWN, so callers must expect these.
 */
#include "app/specs/RewardSpec.h"

#include "activities/alliances/boatrace/BoatRaceModels.h"
#include "airforce/core/AirforceSpec.h"
#include "app/localization/Lang.h"
#include "app/specs/ResourceSpec.h"
#include "config/combat/ArmsTables.h"
#include "config/combat/HeroTables.h"
#include "config/general/EventTables.h"
#include "config/general/GoodsTables.h"
#include "config/general/LordTables.h"
#include "config/general/PresentationTables.h"
#include "engine/text/Format.h"

namespace {

using Reward = EnumRewardType;
using Resource = EnumWorldResourceType;

struct ResourceRow {
    Reward reward;
    Resource resource;
};
// A kind listed here is a world resource for the whole program, since IsWorldResource asks nothing
// else. Its name and picture then come from ResourceSpec, whatever its row in looks says.
constexpr ResourceRow resources[] = {
    {Reward::R_WOOD, Resource::Wood},
    {Reward::R_FOOD, Resource::Food},
    {Reward::R_IRON, Resource::Iron},
    {Reward::R_SILVER, Resource::Silver},
    {Reward::R_STONE, Resource::Stone},
    {Reward::R_GOLD, Resource::Gold},
    {Reward::R_CHIP, Resource::Chip},
    {Reward::R_COCOIN, Resource::CoCoin},
    {Reward::R_SandCoin, Resource::SandCoin},
    {Reward::R_ServiceCenterCoin, Resource::ServiceCenterCoin},
    {Reward::R_ArmyCrystal, Resource::ArmyCrystal},
    {Reward::R_PromotionReel, Resource::PromotionReel},
    {Reward::R_SkyPoint, Resource::SkyPoint},
    {Reward::R_SciencePoint1, Resource::SciencePoint1},
    {Reward::R_SciencePoint2, Resource::SciencePoint2},
    {Reward::R_LordTalentBuildPoint, Resource::LordTalentBuildPoint},
    {Reward::R_LordTalentCrusadePoint, Resource::LordTalentCrusadePoint},
    {Reward::R_GentleSecretScore, Resource::GentleSecretScore},
    {Reward::R_GentleSecretScoreV2, Resource::GentleSecretScoreV2},
    {Reward::R_MasterExp, Resource::MasterExp},
};

// Kinds that always look the same. Names and descriptions are text keys.
struct LookRow {
    Reward type;
    const char *name, *description, *picture;
};
// Asked last, after the resources and the tables. An empty field gives an empty text. R_MasterExp
// has just a description here because its name and picture are found as those of a resource.
constexpr LookRow looks[] = {
    {Reward::R_EXP, "251068", "164345", "icon_exp"},  // "Commander Experience", "Raises your commander's level."
    {Reward::R_POWER, "fightinginfonew_title", "", "icon_fighting_power"},
    {Reward::R_HONOR, "115810", "", "Contribution_icon"},            // "Honour"
    {Reward::R_ALLIANCE_POINT, "115815", "", "Contribution_icon1"},  // "Alliance Points"
    {Reward::R_WIN_POINT, "138155", "", "icon_liansheng"},           // "Victory Points"
    {Reward::R_CRYSTAL, "", "", "shuijing"},
    {Reward::R_WORTH_GOLD, "activity_finish_reward_worth", "", "ui_gold"},
    {Reward::R_AllianceSuppily, "alliance_supplies", "", "alliance_res_icon"},
    {Reward::R_AllianceScienceParts, "alliance_science_parts", "", "alliance_tech_icon"},
    {Reward::R_PrerechargePoints, "prerecharge_coin_name", "", "VoucherCoins"},
    {Reward::R_RTSJointCoin, "R_RTSJointCoin_Name", "R_RTSJointCoin_Desc", "R_RTSJointCoin"},
    {Reward::R_ValentinesChocolate, "valentine_chocolate_name", "", "icon_chocolate"},
    {Reward::R_FourKingdomsBuffTool, "164922", "", ""},        // "Banner of the Camps"; nothing here gives it
    {Reward::R_RobMine, "161928", "", "time_space_door_res"},  // "Time Crystals"
    {Reward::R_ExchangeStorePoint, "165588", "", "exchange_store_coin"},  // "Exchange Points"
    {Reward::R_RushGiftCoin, "162389", "162389", "rush_gift_coin"},       // "Gift Rush Coins"
    {Reward::R_MasterExp, "", "master_62", ""},                           // "Raises your master level."
    {Reward::R_KelPrinterScore, "toy_printer_tool_name", "toy_printer_tool_desc", "kel_printer_resin_icon"},
    {Reward::R_MergerEvent, "merge_event_33", "merge_event_33", "merge_event_point"},  // "Merging Points"
    {Reward::R_UNKNOWN, "", "", "no_iconFlag"},
};

struct NameRow {
    std::string_view name;
    Reward type;
};
// Compared whole and by case: "gold" is known, "Gold" is not. Some words differ from the kind they
// stand for, such as "prepaid" or "hero_part", so they can't be derived from the enum.
constexpr NameRow names[] = {
    {"wood", Reward::R_WOOD},
    {"stone", Reward::R_STONE},
    {"iron", Reward::R_IRON},
    {"food", Reward::R_FOOD},
    {"silver", Reward::R_SILVER},
    {"gold", Reward::R_GOLD},
    {"exp", Reward::R_EXP},
    {"goods", Reward::R_GOODS},
    {"power", Reward::R_POWER},
    {"honor", Reward::R_HONOR},
    {"alliance_point", Reward::R_ALLIANCE_POINT},
    {"chip", Reward::R_CHIP},
    {"crystal", Reward::R_CRYSTAL},
    {"material", Reward::R_HERO_MATERIAL},
    {"hero", Reward::R_HEROBOX},
    {"co_coin", Reward::R_COCOIN},
    {"hero_part", Reward::R_HEROPIECE},
    {"prepaid", Reward::R_PrerechargePoints},
    {"tetris", Reward::R_AirTetrisComponet},
    {"consumption_point", Reward::R_ServiceCenterCoin},
    {"rts_war_game_point", Reward::R_RTSJointCoin},
    {"exchange_point", Reward::R_ExchangeStorePoint},
};

const LookRow* LookOf(Reward type) {
    for (const LookRow& row : looks)
        if (row.type == type) return &row;
    return nullptr;
}

// An empty key is answered here and never looked up, so a kind without a text shows nothing.
std::string TextOf(std::string_view key) { return key.empty() ? "" : Lang::GetString(std::string(key)); }

// Of a row in a table; empty for an unknown id.
template <class TABLE>
std::string NameIn(int32_t id) {
    // Name holds a text key and is translated, while IconIn below takes the sprite's name as it
    // stands.
    auto row = TABLE::GetDataById(id);
    return row ? TextOf(row->Name) : "";
}
template <class TABLE>
std::string IconIn(int32_t id) {
    auto row = TABLE::GetDataById(id);
    return row ? std::string(row->Icon) : "";
}

// The reward's id is itself the number of the boat race's resource. The model is made for one
// question, its name or its picture, and then dropped.
BoatRace::ActivityBoatRaceAllianceResModel BoatResource(int32_t rewardId) {
    return {static_cast<BoatRace::BoatRaceResType>(rewardId)};
}

// A piece's id ends in the hero's own id, which itself stays as it is.
int32_t HeroOfPiece(int32_t rewardId) { return rewardId % 10000; }

std::string HeroPieceName(int32_t rewardId) {
    // 3001012 leaves 1012, so the text key becomes "HeroName_1012".
    const int32_t hero = HeroOfPiece(rewardId);
    // An unknown hero ends here, before a text key is built from his number.
    if (!HeroConfig::GetDataById(hero)) return "";
    return Format("{0} ({1})", Lang::GetString("hero_piece"), Lang::GetString("HeroName_" + std::to_string(hero)));
}

}  // namespace

Resource RewardSpec::GetWorldResTypeByRewardType(Reward rewardType) {
    for (const ResourceRow& row : resources)
        if (row.reward == rewardType) return row.resource;
    // IsWorldResource takes this value as its no.
    return Resource::NotResource;
}

std::string RewardSpec::GetNameByType(Reward type, int32_t rewardId) {
    // Must come before the rest: R_MasterExp, for one, has an empty name in looks and would lose
    // the one it has as a resource. The id plays no part for resources.
    if (IsWorldResource(type)) return ResourceSpec::GetResourceNameByType(GetWorldResTypeByRewardType(type));
    switch (type) {
        case Reward::R_GOODS: return NameIn<GoodsConfig>(rewardId);
        case Reward::R_EFFECT: return NameIn<StatusConfig>(rewardId);
        case Reward::R_HalloweenConsumeKandy: return NameIn<Halloweenconsume_CandyConfig>(rewardId);
        case Reward::R_HEROPIECE: return HeroPieceName(rewardId);
        case Reward::R_PlayGem: return NameIn<Agent_GemConfig>(rewardId);
        case Reward::R_BoatRaceRes: return BoatResource(rewardId).Name();
        default: break;
    }
    // Kinds with neither a case above nor a row in looks, such as R_HEROBOX, have no name here.
    const LookRow* look = LookOf(type);
    return look ? TextOf(look->name) : "";
}

std::string RewardSpec::GetDescByType(Reward type) {
    // Descriptions come from looks alone, for resources too: R_MasterExp has one, R_WOOD has none.
    const LookRow* look = LookOf(type);
    return look ? TextOf(look->description) : "";
}

std::string RewardSpec::WithCount(std::string_view name, int64_t count) { return Format("{0} x{1:N0}", name, count); }

std::string RewardSpec::GetPicByType(Reward type, int32_t rewardId) {
    if (IsWorldResource(type)) return ResourceSpec::GetResourceIconByType(GetWorldResTypeByRewardType(type));
    switch (type) {
        case Reward::R_EXP:
            // Any other id leaves the switch and finds "icon_exp" in looks.
            if (rewardId == -1) return "item505";  // as a currency
            break;
        case Reward::R_GOODS:
            // Goods are asked through GetIcon(), not through the Icon field that IconIn reads, so
            // they need a case of their own. An unknown item returns an empty string at once and
            // doesn't go on to looks.
            if (auto row = GoodsConfig::GetDataById(rewardId)) return std::string(row->GetIcon());
            return "";
        case Reward::R_EFFECT: return IconIn<StatusConfig>(rewardId);
        case Reward::R_HalloweenConsumeKandy: return IconIn<Halloweenconsume_CandyConfig>(rewardId);
        case Reward::R_BoatRaceRes: return BoatResource(rewardId).Picture();
        case Reward::R_HEROBOX:
        case Reward::R_HEROPIECE:  // the hero's portrait; nobody asks for it yet: such cards have pictures of their own
            // Both kinds are cut to the last four digits, so 3000007 and 7 lead to the same row.
            // Icon is a number in this table and has to be turned into text.
            if (auto row = Hero_BaseConfig::GetDataById(HeroOfPiece(rewardId))) return std::to_string(row->Icon);
            return "";
        default: break;
    }
    const LookRow* look = LookOf(type);
    return look ? look->picture : "";
}

// Each kind of thing has a range of ids of its own.
Reward RewardSpec::GetRewardType(int32_t itemID) {
    // The first test that holds decides, so the order below is part of the rule. Both ends belong
    // to a range: 3009999 is still a hero's piece, while 3010000 goes on to the tables and, if
    // none has it, ends as R_UNKNOWN.
    auto isWithin = [itemID](int32_t first, int32_t last) { return itemID >= first && itemID <= last; };
    // 3 is R_FOOD. From 10 on a number is taken for an item's id, so 10 does not become R_HONOR.
    if (itemID < 10) return static_cast<Reward>(itemID);  // plain amounts have no id but their type
    if (isWithin(101, 200)) return Reward::R_HERO_MATERIAL;
    if (isWithin(100'100'000, 999'999'999)) return Reward::R_HEROBOX;
    if (isWithin(3'000'000, 3'009'999)) return Reward::R_HEROPIECE;
    // The tables are asked in turn, so an id that stands in two of them gets the kind of the
    // earlier one.
    if (GoodsConfig::GetDataById(itemID)) return Reward::R_GOODS;
    if (UnitConfig::GetDataById(itemID)) return Reward::R_TroopsWeapon;
    if (AirforceSpec::IsAirplaneEquip(itemID)) return Reward::R_AirforceEquip;
    if (Agent_GemConfig::GetDataById(itemID)) return Reward::R_PlayGem;
    // These wide ranges have to follow the tables: an item whose id lies between 10'000 and 99'999
    // is goods if GoodsConfig has it, and only what no table claims, such as 12345, becomes
    // R_AirTetrisComponet.
    if (isWithin(10'000, 99'999)) return Reward::R_AirTetrisComponet;
    if (isWithin(100'000, 109'999)) return Reward::R_AirplanePilot;
    return Reward::R_UNKNOWN;
}

Reward RewardSpec::GetRewardTypeByName(std::string_view name) {
    // An unknown word falls through to R_UNKNOWN.
    for (const NameRow& row : names)
        if (row.name == name) return row.type;
    return Reward::R_UNKNOWN;
}
