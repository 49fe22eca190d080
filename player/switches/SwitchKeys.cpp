// Which key of the server sets which switch.

#include <variant>

#include "player/switches/SwitchModel.h"

namespace {

// When a switch is on. Plain reads it like any bool: a number is on above 0. Positive takes nothing but numbers.
// Don't unify them: live servers may send a 2, which is off for IsOne and on for the others.
enum class SwitchRule { Plain, IsOne, NotZero, Positive };

// One row of a table: the key in the server's object, the field it sets and how its value is read.
// The rows and the loop of ReadSwitches both go by the order of these three members, so a new one
// belongs at the end and has to be added to the loop's binding.
template <class Model>
struct SwitchKey {
    const char* key;
    // Pointers to members, not to an object's fields, so the tables can be constants and serve
    // whichever model is passed in. A field of a type other than these three can't be put in a
    // row; a new type needs its alternative here, and Fill must be able to write it.
    std::variant<bool Model::*, int32_t Model::*, std::string Model::*> field;
    // A rule other than Plain is only for bool fields. The compiler doesn't check that: a row with
    // IsOne on a number would throw std::bad_variant_access when it is read.
    SwitchRule rule = SwitchRule::Plain;
};

// Decides for the three strict rules only; ReadSwitches handles Plain rows itself and never passes
// them in. For a 2, IsOne says off while NotZero and Positive say on; for a -1, only NotZero says
// on.
bool IsOnBy(SwitchRule rule, const SFSValue& value) {
    switch (rule) {
        case SwitchRule::IsOne: return value.ToInt() == 1;
        // The types are checked before the number, so a true or a text such as "3" is off, even
        // though it could be read as a number above 0. Reading it as a double lets a fraction such
        // as 0.5 count as on.
        case SwitchRule::Positive: return !value.Is<bool>() && !value.Is<std::string>() && value.ToDouble() > 0;
        // Stands for NotZero. A new rule without a case of its own would silently end up here as
        // well.
        default: return value.ToInt() != 0;
    }
}

// What a key's absence means: with Keep the field is left as it is, with Reset it is written all
// the same, from the empty value.
enum class WhenMissing { Keep, Reset };

// Goes through one table and writes each row's field of the model. The length is taken from the
// array itself, so rows can be added without counting them. Table and model must share the same
// Model, so a table for the items' switches can't be applied to the client's by mistake.
template <class Model, size_t count>
void ReadSwitches(const SFSObject& data, Model& model, const SwitchKey<Model> (&keys)[count], WhenMissing missing) {
    for (const auto& [key, field, rule] : keys) {
        const SFSValue value = data.GetData(key);
        // The only place where the two modes differ. With Reset an empty value goes on to the
        // lines below, and that is how a switch the server no longer tells gets turned off.
        if (!value && missing == WhenMissing::Keep) continue;
        // The variant knows only at run time which type the field has, so visit picks the matching
        // pointer and Fill writes in that type. The strict rules take the other branch, because
        // they need the raw value to judge it before a bool is made of it.
        if (rule == SwitchRule::Plain)
            std::visit([&](auto member) { value.Fill(model.*member); }, field);
        else
            model.*std::get<bool Model::*>(field) = IsOnBy(rule, value);
    }
}

using Item = ItemSwitchModel;
using Client = ClientSwitchesModel;

// "item_switch" in what the login tells about the player.
constexpr SwitchKey<Item> playerInfoSwitches[] = {
    {"ass", &Item::AllianceScienceSwitchVersion},
    {"css", &Item::Css},
    {"nsep", &Item::Nsep},
    {"move_code_switch", &Item::MoveCodeSwitch},
    {"rts_third", &Item::RtsThird},
    {"prepaid_shop", &Item::PrepaidShop, SwitchRule::IsOne},
    {"rts_second", &Item::RtsSecond},
    {"hero_5", &Item::Hero5},
    {"rts_war_game", &Item::RtsWarGame},
    {"christmas_activity_flag", &Item::ChristmasActivityFlag},
    {"daily_exchange_show", &Item::DailyExchangeShow},
    {"herou_optional_store", &Item::HerouOptionalStore},
    {"quest_enter_unlock_lv", &Item::QuestEnterUnlockLv},
    {"game_notice_show", &Item::GameNoticeShow},
    {"herou_is_iap_test", &Item::HerouIsIapTest},
    {"gift_monster_change", &Item::GiftMonsterChange},
    {"is_self_test", &Item::IsSelfTest},
    {"hero_shop", &Item::HeroShop},
    {"building_expand", &Item::BuildingExpand, SwitchRule::IsOne},
    {"illustrated_switch", &Item::IllustratedSwitch},
    {"profession", &Item::AgentSwitch},
    {"new_building", &Item::NewBuilding},
    {"ts_switch", &Item::TsSwitch},
    {"hot_sale_shop", &Item::HotSaleShop},
    {"res_path", &Item::ResPath},
    {"monster_box_open_new", &Item::MonsterBoxOpenNew},
    {"herou_vip", &Item::HerouVip},
    {"iap_new_isopen", &Item::IapNewIsopen},
    {"shop_day_switch", &Item::ShopDaySwitch},
    {"mrp", &Item::Mrp},
    {"stl", &Item::SwitchStoreDailyLimit},
    {"daily_rank_switch", &Item::DailyRankSwitch},
    {"month_rank_switch", &Item::MonthRankSwitch},
    {"ext_split", &Item::ExtSplit},
    {"bigb", &Item::GiftPackJumpSwitch},
    {"nap", &Item::ExchangePageTypeSwitch},
    {"pib", &Item::NoShowClimbRoomRes1, SwitchRule::Positive},
    {"chat_frequent_limit", &Item::ChatColdTime},
    {"law_show_switch", &Item::JapaneseLawSwitch},
    {"sand_area_switch", &Item::SandArenaFunctionOn},
    {"plane_ul", &Item::AirplaneLevel},
    {"alliance_defend", &Item::AllianceDefend},
    {"hero_weapon", &Item::ShowHeroTalentSwitch},
    {"linkage_army_switch", &Item::LinkageArmySwitch, SwitchRule::IsOne},
    {"new_alliance_science_switch", &Item::NewAllianceScienceSwitch, SwitchRule::IsOne},
    {"new_science_expand", &Item::ScienceExpandLvSwitch, SwitchRule::IsOne},
    {"new_hero_armband_switch", &Item::HeroArmbandSwitch, SwitchRule::IsOne},
    {"hero_level_expand_switch", &Item::HeroLevelExpandSwitch, SwitchRule::IsOne},
    {"room_limit", &Item::MaxRoomMemberCount},
    {"robot_weapon_switch", &Item::RobotWeaponSwitch},
    {"c_2019_soldier", &Item::Christmas2019Soilder, SwitchRule::IsOne},
    {"c_2020_soldier", &Item::Christmas2020Soilder, SwitchRule::IsOne},
    {"super_vip", &Item::SuperVip},
    {"king_flag", &Item::Totem},
    {"global_ranking_group", &Item::GlobalRankingGroup, SwitchRule::IsOne},
    {"confidentialLottery_switch", &Item::ConfidentialLottery, SwitchRule::IsOne},
    {"birthday_switch", &Item::Birthday_Switch},
    {"new_science_switch", &Item::NewScience_Switch},
    {"vip_new_switch", &Item::VipNewSwitch},
    {"agent_v2_switch", &Item::AgentV2Swtich},
    {"rts_check_cheat", &Item::RTSAntiCheatSwitch},
    {"cross_loading", &Item::CrossLoadingSwitch},
    {"client_pay_forbidden", &Item::ClientPayForbidden},
    {"migrate_code_use_switch", &Item::MigrateCodeUseSwitch},
    {"global_jp_switch", &Item::GlobalJpSwitch},
    {"online2_reward", &Item::OnlineRewardSwitch},
    {"big_throne_opt_switch", &Item::BigThroneOptimization},
    {"visit_home_switch", &Item::VisitHomeSwitch},
    {"cross_alliance", &Item::CrossAllianceSwitch},
    {"plan_core_on", &Item::AirPlaneExplandSwitch},
    {"hero_awake_skill_switch", &Item::HeroAwakeSkill},
    {"content_audit", &Item::ContentAudit},
    {"master_apprentice", &Item::MasterApprenticeSwitch},
    {"tower_defence_hide_chip_switch", &Item::TowerDefence_HideChipSwitch},
};

// "item_switch" in the login's data of items.
constexpr SwitchKey<Item> initItemsSwitches[] = {
    {"hlss", &Item::HeroHonorOneSwitch},
    {"low_item_lottery", &Item::HeroLowItemLotterySwitch, SwitchRule::IsOne},
    {"zmxs", &Item::HeroRecruitDisplaySwitch, SwitchRule::NotZero},
    {"month_card_1_switch", &Item::MonthCard1Switch, SwitchRule::NotZero},
    {"month_card_2_switch", &Item::MonthCard2Switch, SwitchRule::NotZero},
    {"month_card_3_switch", &Item::MonthCard3Switch, SwitchRule::NotZero},
    {"month_card_4_switch", &Item::MonthCard4Switch, SwitchRule::NotZero},
    {"month_card_5_switch", &Item::MonthCard5Switch, SwitchRule::NotZero},
    {"cross_defend", &Item::CrossDefendSwitch},
    {"room_limit", &Item::MaxRoomMemberCount},  // also above: either object may tell it
};

// Without its key, each of these is off again. A new switch belongs here.
constexpr SwitchKey<Client> clientSwitchesToldAlways[] = {
    {"chatOpenLevelFor37Channel", &Client::ChatOpenLevelFor37Channel},
    {"heroCultivationJump", &Client::HeroCultivationJump, SwitchRule::IsOne},
    {"heroCultivationJumpCN", &Client::HeroCultivationJumpCN, SwitchRule::IsOne},
    {"packageDiscount", &Client::PackageDiscount},
    {"allianceTreasureBoxSwitch", &Client::AllianceTreasureBoxSwitch},
    {"privateRuleSwitch", &Client::PrivateRuleSwitch},
    {"globalRankingSwitch", &Client::GlobalRankingSwitch, SwitchRule::IsOne},
    {"RobotJump", &Client::RobotJumpSwitch},
    {"soliderEquip", &Client::TroopsWeaponSwitch},
    {"heroOfficeNew", &Client::HeroOfficeNew, SwitchRule::IsOne},
    {"upgradeinfoTitleNew", &Client::UpgradeinfoTitleNew},
    {"BuildingExpand311", &Client::BuildingExpand_3_11, SwitchRule::IsOne},
    {"ResDownloaderVer", &Client::ResDownloaderVer},
    {"worldGetSwitch", &Client::WorldGetSwitch, SwitchRule::IsOne},
    {"announceToastLv", &Client::AnnounceToastLv},
    {"CNPrivateRule", &Client::CNPrivateRuleSwitch},
    {"SceneCloud", &Client::SceneCloud},
    {"trainSoldier", &Client::TrainSoldierSwitch},
    {"PveRallyInfo", &Client::AllianceMonsterRally},
    {"OldEventsPopUps", &Client::OldEventsPopUps},
    {"quickServer", &Client::QuickCrossingServer},
    {"AnniversaryCn", &Client::AnniversaryCn},
    {"SpecialTrainingSwitch", &Client::SpecialTrainingSwitch},
    {"WeatherTab", &Client::WeatherTabSwitch},
    {"ShowGlacierEnter", &Client::ShowGlacierEnter},
    {"GlobePrivateRule", &Client::GlobePrivateRuleSwitch},
    {"goodspagediyswitch", &Client::BagItemFavouriteSwitch},
    {"buildingexpandto74", &Client::BuildingExpandTo74},
    {"questionnaireswitch", &Client::QuestionnaireSwitch},
    {"alloyLinkagePaidSwitch", &Client::AlloyLinkagePaidSwitch},
    {"taskUnlockLevel", &Client::TDTaskUnlockLevel},
    {"shopUnlockLevel", &Client::TDShopUnlockLevel},
    {"7daysSignInUnlockLevel", &Client::TD7DaysSigninUnlockLevel},
};

// Without its key, each of these stays as it was: live servers may tell it only once.
constexpr SwitchKey<Client> clientSwitchesThatStay[] = {
    {"RatioDisplaySwitch", &Client::RatioDisplaySwitch, SwitchRule::IsOne},
    {"marchviewV2", &Client::MarchViewV2Enable, SwitchRule::IsOne},
    {"marchRecord", &Client::MarchRecord, SwitchRule::IsOne},
    {"chatv3", &Client::ChatV3, SwitchRule::IsOne},
    {"LargeStore", &Client::CentralizedStore},
    {"SwitchMap", &Client::CloudSwitch},
    {"PayPressureSwitch", &Client::PayPressureSwitch},
    {"ChurnPushSwitch", &Client::ChurnPushSwitch},
    {"newscienceexpandv2", &Client::ScienceExpandLvSwitch_V2, SwitchRule::IsOne},
    {"EquipRefine", &Client::EquipRefineSwitch},
};

}  // namespace

// Keep matters here because the login fills this one model from two objects. Resetting what is
// missing would let the object read later wipe out what the earlier one told.
void ItemSwitchModel::ReadPlayerInfoSwitches(const SFSObject& data) {
    ReadSwitches(data, *this, playerInfoSwitches, WhenMissing::Keep);
}

// Can run before or after ReadPlayerInfoSwitches, since the two tables share just one key,
// "room_limit". If both objects carry it, the one read last decides; if only one does, its value
// stays.
void ItemSwitchModel::ReadInitItemsSwitches(const SFSObject& data) {
    ReadSwitches(data, *this, initItemsSwitches, WhenMissing::Keep);
}

// Reads the same object twice, once for each table. No field stands in both, so the order of the
// two calls makes no difference; a switch listed in both could be reset by one and then kept that
// way by the other.
void ClientSwitchesModel::ReadClientLogSwitches(const SFSObject& data) {
    // An object without "CNPrivateRule" turns that switch off, even if an earlier one had turned
    // it on.
    ReadSwitches(data, *this, clientSwitchesToldAlways, WhenMissing::Reset);
    // An object without "chatv3" leaves ChatV3 on if it was on. To turn it off, the server has to
    // send the key with something other than 1.
    ReadSwitches(data, *this, clientSwitchesThatStay, WhenMissing::Keep);
}
