// Where the tasks of events are done, and what they are called.

#include "activities/framework/ActivityTypes.h"
#include "alliance/core/AllianceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingUtils.h"
#include "city/items/bag/BagItemMgr.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IapTypes.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "progression/quests/jumps/QuestSubjects.h"
#include "social/chat/ChatSystem.h"
#include "ui/core/UIManager.h"
#include "ui/style/Amounts.h"

namespace {

using TaskParams = std::vector<std::string>;

// A missing parameter counts as 0 here, so callers may ask for any index without checking the
// length first. The event types in DoJump then cast that 0 to an event type like any other number.
int32_t NumberAt(const TaskParams& params, size_t index) {
    return index < params.size() ? NumberOrZero(params[index]) : 0;
}

// Membership is read when DoJump runs, not when the jump is carried out later. The jumper passed
// in is already built by then and is simply dropped for a player without an alliance. Several of
// the alliance jumpers don't test membership themselves, so DoJump has to wrap them in this.
QuestJumper InAlliance(const QuestJumper& jumper) { return Me().IsInAlliance() ? jumper : JoinAllianceJumper(); }

// Opens the guards' page at once and gives no jump: callers go to the main screen before a jump, which would close it.
QuestGoSpec::Jump ShowHeroGuards() {
    // This is a side effect of asking for the jump, so the page opens even if the caller does
    // nothing with the result.
    Systems().Hero()->ShowHeroGuardView();
    return {};
}

// To the main screen. Callers get a jump that does nothing: without one, some would tell him that there is no way.
QuestJumper CloseAllWindows() {
    // The windows close while DoJump is still choosing, before the caller gets its jumper.
    UIManager::BackToUIMain();
    return NoneJumper();
}

// The building's type comes first, and more may follow it: "423000|5".
QuestGoSpec::Jump ToNamedBuilding(const TaskParams& param, EnumQuestType2 purpose) {
    // Only the first parameter is read, and only the first number in it: {"423000|5"} gives 423000
    // and 5, and 423000 becomes the building type. The check for an empty list has to come before
    // param[0] is touched.
    const std::vector<int32_t> numbers = ParseNumbers(param.empty() ? "" : param[0]);
    // No number means no jump rather than a default building. ToHealing depends on this to notice
    // that it must fall back.
    if (numbers.empty()) return {};
    return BuildJumper(EnumBuildingType(numbers[0]), purpose);
}

// Healing tasks may name a building of their own. If they do, the jump goes there with the purpose
// UPGRADE; if they don't, it goes to the hospital with the purpose CURE.
QuestJumper ToHealing(const TaskParams& param) {
    // The argument of value_or is evaluated in either case, so the hospital's jumper is built even
    // when a building was named. Building it must therefore stay free of side effects.
    return ToNamedBuilding(param, EnumQuestType2::UPGRADE)
        .value_or(BuildJumper(EnumBuildingType::HOSPITAL, EnumQuestType2::CURE));
}

// To one of the items that raise the commander's level. The included tables have none.
QuestJumper ToCommanderItem() {
    // The order of the list is the order of preference, and it isn't numeric: 200393 is tried
    // first. If he holds 200390 and 200392 but not 200393, the jump uses 200390.
    for (int32_t id : {200393, 200390, 200391, 200392})
        if (Bag().GetItemCount(id) > 0) return UseBagItemJumper(id);
    // With none of the items in the bag he still gets a jumper that does nothing, not an empty
    // jump, for the same reason as in CloseAllWindows.
    return NoneJumper();
}

// ---- descriptions. The first parameter is the number to reach, the second what it is about ----

using NameOf = std::string (*)(const std::string& id);

// How the tasks of this type name their second parameter; null for the other types.
NameOf SubjectOf(ActivitySevendayTrainGotoType type) {
    using enum ActivitySevendayTrainGotoType;
    // clang-format off
    switch (type) {
        // A type listed in this switch is described by DescribeSubject and doesn't reach the
        // switch in GetQusetDes. Moving a type in or out therefore changes how its parameters are
        // read: as a number and an id here, as plain numbers or a special form there.
        case LEVEL_UP_HERO: case EVOLVE_HERO: case RANK_HERO: case ATK_FILED_MONSTER: case HAVE_STAR_HEROES:
        case HAVE_LEVEL_HERO: case HAVE_OFFICER: case HERO_LEVEL_UP: case SPEC_HERO_LEVEL_UP: case HERO_STAR_UP:
        case SPEC_HERO_STAR_UP: case HERO_SKILL_UP: case SPEC_HERO_SKILL_UP:
            return QuestSubjects::Hero;
        case COLLECT_RES: return QuestSubjects::Resource;
        case STATION_HERO_REPLACE: return QuestSubjects::GuardPost;
        // LEVEL_UP_BUILDING with exactly two parameters is handled before this table is asked, so
        // the table matters to it only for other counts. UPGRADE_SPECIAL_BUILDING gets its
        // building's name from here.
        case LEVEL_UP_BUILDING: case UPGRADE_SPECIAL_BUILDING: return QuestSubjects::Building;
        case HAVE_PLAN: case PLANE_LEVEL_UP: case SPEC_PLANE_LEVEL_UP: case PLANE_INSTALL_DRIVER:
        case SPEC_PLANE_INSTALL_DRIVER: case PLANE_INSTALL_CHIP: case SPEC_PLANE_INSTALL_CHIP:
        case PLANE_EQUIP_LEVEL_UP: case PLANE_INSTALL_EQUIP: case SPEC_PLANE_INSTALL_EQUIP: case SPEC_PLANE_REACH_LEVEL:
            return QuestSubjects::Plane;
        case HAVE_ROOBOT: case ROBOT_WEAPON_LEVEL_UP: case SPEC_ROBOT_WEAPON_LEVEL_UP: case ROBOT_WEAPON_REMAKE:
        case SPEC_ROBOT_REACH_LEVEL: case HAVE_ANY_ROOBOT:
            return QuestSubjects::Robot;
        case HAVE_SKIN: case CITY_BORDER_LEVEL_UP: case SPEC_CITY_BORDER_LEVEL_UP: case CITY_BORDER_COMPOSE:
        case SPEC_CITY_BORDER_ACTIVE: case SPEC_BORDER_REACH_LEVEL:
            return QuestSubjects::Skin;
        default: return nullptr;
    }
    // clang-format on
}

// The count of parameters decides what is filled in. Two give the number and the name, one gives
// the number alone, and none or more than two leave the text as it is, with its placeholders.
std::string DescribeSubject(const std::string& text, const TaskParams& params, NameOf nameOf) {
    // The id is turned into a name only in this branch, so nameOf isn't called without a second
    // parameter.
    if (params.size() == 2) return Format(text, AsNumber(params[0]), nameOf(params[1]));
    return params.size() == 1 ? Format(text, AsNumber(params[0])) : text;
}

// The caller must have checked that there are two parameters, as params[1] is read unguarded.
std::string DescribeBuildingLevel(const std::string& text, const TaskParams& params) {
    // The level goes through the buildings' own display text instead of AsNumber, which is why
    // this type can't share DescribeSubject.
    return Format(text, BuildingUtils::GetEntireBuildLevelDisplayText(NumberAt(params, 0)),
                  QuestSubjects::Building(params[1]));
}

// Needs two parameters, which the caller checks. The first is put in exactly as it was passed,
// without AsNumber.
std::string DescribeResearch(const std::string& text, const TaskParams& params) {
    const std::string name = QuestSubjects::Research(params[1]);
    // If no name is found, the whole text stays unfilled; the number isn't put in on its own.
    return name.empty() ? text : Format(text, params[0], name);
}

// The fallback for types without a rule of their own: up to six parameters are shown as numbers,
// and any after the sixth are ignored.
std::string DescribeNumbers(const std::string& text, const TaskParams& params) {
    // Without parameters the placeholders are kept, instead of being replaced by six values made
    // from nothing.
    if (params.empty()) return text;
    // Positions past the end are formatted from an empty text, so Format gets six arguments
    // whatever the length of the list. The view points into params, which outlives the call.
    const auto numberAt = [&](size_t index) {
        return AsNumber(index < params.size() ? std::string_view(params[index]) : "");
    };
    return Format(text, numberAt(0), numberAt(1), numberAt(2), numberAt(3), numberAt(4), numberAt(5));
}

}  // namespace

// An empty result means that there is nothing to go to, or that the page is already open. Don't
// call this just to ask whether a jump exists: STATION_HERO_REPLACE opens a page, and the POWER
// types close all windows, before it returns. The parameters here are the jump's own and may
// differ from those of GetQusetDes: for LEVEL_UP_BUILDING the building comes first here, but
// second there.
QuestGoSpec::Jump QuestGoSpec::DoJump(ActivitySevendayTrainGotoType type, const std::vector<std::string>& param) {
    using enum ActivitySevendayTrainGotoType;
    constexpr int32_t skinsOfTheCity = 2;
    // Used when the task names no strength; see USE_SKILL_BOOK below.
    constexpr const char* strengthOfVehicles = "104500";
    // clang-format off
    switch (type) {
        case LEVEL_UP_HERO: case EVOLVE_HERO: case RANK_HERO: case HAVE_STAR_HEROES: case HERO_RANK_UP:
        case TRAINING_DUMMY: case HERO_LEVEL_UP: case SPEC_HERO_LEVEL_UP: case HERO_STAR_UP: case SPEC_HERO_STAR_UP:
        case HERO_SKILL_UP: case SPEC_HERO_SKILL_UP: case SPEC_HERO_REACH_LEVEL: case SPEC_HERO_REACH_TALENT:
            return HeroViewJumper();
        case GOLD_RECRUIT: case HONOR_RECRUIT: case CONFIDENTIAL_RECRUIT: case HAVE_HEROES: case HAVE_S_HEROES:
        case HAVE_OFFICER:
            return HeroRecruitViewJumper();
        case VIP_POINTS: return VipJumper();
        case CONSUME_AIR_TACTICS: return SkyPointJumper();
        case LUCKY_LOTTERY: return AirforceEquipmentSalesJumper();
        case CONSUME_CRYSTAL: return SprayJumper();
        case CONSUME_BUILDING_SCIENCE: case CONSUME_FIGHT_SCIENCE: case SCIENCE_RESEARCH: return ScienceViewJumper();
        // These lead to the map as a whole. The parameters aren't looked at, so no monster or
        // resource is picked out for him.
        case ATK_FILED_MONSTER: case COLLECT_RES: case STAMINA: case COLLECT_RES_TIMES: case USE_MARCH_ADVANCE_SPD:
        case ATTACK_SPECIAL_FIELD_MONSTER: case ATTACK_MONSTER_LV: case ATTACK_LARGE_MONSTER_LV:
        case LOSS_SOLDIER_IN_PVP: case LOSS_POWER_IN_PVP: case HURT_IN_PVP: case DEAD_IN_PVP: case PVP_BATTLE:
            return WorldMapJumper();
        case ATK_CRAZY_ROBOT: return QuestGoSpec::FindLargeMonster();
        // This can't use InAlliance, which needs a jump for members: someone who has already
        // joined has nowhere to go and gets an empty jump.
        case JOIN_ALLIANCE: return Me().IsInAlliance() ? Jump() : JoinAllianceJumper();
        case ALLIANCE_HELP: return InAlliance(AllianceHelpeJumper());
        case ALLIANCE_TRADE: case ALLIANCE_REINFORCE: return InAlliance(AllianceMemberJumper());
        case ALLIANCE_SHOP: return InAlliance(AllianceStoreJumper());
        // AttackBossJumper doesn't ask whether he is a member, so the wrapper is what sends others
        // to the page for joining. The same goes for the gift and task jumps below.
        case ATK_ALLIANCE_BOSS: return InAlliance(AttackBossJumper());
        case ATK_RTS_WAR_GAME: return CounterstrikeStagesJumper(StrikeBackTab::Target);
        case STATION_HERO_REPLACE: return ShowHeroGuards();
        // TRAIN_SOLDIER could lead to any barracks, as the kind of troops doesn't matter.
        case TRAIN_3_SOLDIER: case TRAIN_5_SOLDIER: case TRAIN_FOOD_SOLDIER: case TRAIN_INFANTRY_LV:
            return QuestGoSpec::TrainIn(EnumBuildingType::BARRACK1);
        case TRAIN_RIDE_SOLDIER: case TRAIN_SOLDIER: case TRAIN_CAVALRY_LV:
            return QuestGoSpec::TrainIn(EnumBuildingType::BARRACK2);
        case TRAIN_BOW_SOLDIER: case TRAIN_ARCHER_LV: return QuestGoSpec::TrainIn(EnumBuildingType::BARRACK3);
        case TRAIN_CAT_SOLDIER: case TRAIN_CAT_LV: return QuestGoSpec::TrainIn(EnumBuildingType::BARRACK4);
        case BUY_ROAM_ITEM: case CARRIAGE_TRADE: return BusinessmenJumper();
        case GET_ALLIANCE_GIFT: return InAlliance(AllianceGiftJumper());
        case RTS_HELP: return CounterstrikeStagesJumper(StrikeBackTab::Assist);
        // Differs from UPGRADE_SPECIAL_BUILDING only in the purpose handed to the building's jump.
        // For both, a task that names no building has no jump.
        case LEVEL_UP_BUILDING: return ToNamedBuilding(param, EnumQuestType2::None);
        case RTS_PATA: case RTS_PERSONAL_BOSS: return RTSJumper(EnumRTSJumperType::Normal);
        case MONSTER_CAMP: return ActivityJumper(EnumActivityEventType::kEventTypeMonsterCamp);
        case HARVEST_RES: return QuestGoSpec::BackToTheCity();
        case SPEED_ITEM_MIN: return BuildQueueJumper();
        case ALLIANCE_TREASURE_BOX: case TRANSPORT_ALLIANCE_TREASURE_BOX: return InAlliance(AllianceTreasureJumper());
        case PAY: return IAPJumper();
        case HELP_ALLIANCE_TREASURE_BOS: return InAlliance(AllianceTreasureJumper(E_TreasureBoxType::enHelpBoxList));
        case UPGRADE_SPECIAL_BUILDING: return ToNamedBuilding(param, EnumQuestType2::UPGRADE);
        case CURE_ARMY: return ToHealing(param);
        case VERSATILE_SPEED: case BUILDING_SPEED: case TRAIN_ARMY_SPEED: case CURE_ARMY_SPEED:
        case SCIENCE_RESEARCH_SPEED: case BUILD_DEFEND_BUILDING:
            return HomeJumper();
        case ACTIVITY_SCORE: case ACTIVITY_REWARD: case CARD_MONOPOLY_EXCHANGE: case ATK_RTS_WAR_WIN:
        case PACHINKO_GOOD: case BIG_SMASH_THROUGH: case BIG_SMASH_WITH_20_LEVEL: case ALLIANCE_ARENA_CENTER_OCCUPIED:
        case ALLIANCE_ARENA_BASE_OCCUPIED: case RTS_SHOP_EXCHANGE: case CHRIST_AND_TOY_SHOP_EXCHANGE: case NEW_YEAR_GO:
        case DAILY_TEST: case NEW_YEAR_TOWER: case BIG_SMASH_WIN: case BATTLE_LEAGUE_WIN: case ALLIANCE_ARENA_WIN:
        case BATTLE_ROYAL_RANK:
            // The event to open comes from the first parameter, so one rule serves all these
            // types. The number is cast without a check against the known events.
            return ActivityJumper(EnumActivityEventType(NumberAt(param, 0)));
        case DAILY_LUCK: return SpeBuildJumper(EnumBuildingType::BusinessMen);
        case RECHARGE_ANY_PRICE: case RECHARGE_GOLD: return IAPJumper(IAPShopTabEnum::RecommendGift);
        case DAILY_ACTIVE_SCORE: return DailyTaskViewJumper();
        case ALLIANCE_TASK_FINISH: return InAlliance(AllianceTaskJumper());
        case GIVE_FRIEND_POINTS: return FriendJumper(QuestJumperPlayerEvent::GiveFriendPoint);
        case FRIEND_STORE_EXCHANGE: return FriendStoreJumper();
        case CHAT_IN_ALLIANCE: return ChatJumper(Chat::EnumChatTab::Alliance);
        // World is the kingdom's chat, Server that of all kingdoms.
        case CHAT_IN_COUNTRT: return ChatJumper(Chat::EnumChatTab::World);
        case CHAT_IN_GLOBAL: return ChatJumper(Chat::EnumChatTab::Server);
        case ROBOT_WEAPON_LEVEL_UP: case SPEC_ROBOT_WEAPON_LEVEL_UP: case ROBOT_WEAPON_REMAKE:
        case SPEC_ROBOT_REACH_LEVEL:
            return RobotViewJumper();
        case CITY_BORDER_LEVEL_UP: case SPEC_CITY_BORDER_LEVEL_UP: case CITY_BORDER_COMPOSE:
        case SPEC_CITY_BORDER_ACTIVE: case SPEC_BORDER_REACH_LEVEL:
            return IndividuationJumper(skinsOfTheCity);
        case PLANE_LEVEL_UP: case SPEC_PLANE_LEVEL_UP: case PLANE_INSTALL_DRIVER: case SPEC_PLANE_INSTALL_DRIVER:
        case PLANE_INSTALL_CHIP: case SPEC_PLANE_INSTALL_CHIP: case PLANE_EQUIP_LEVEL_UP: case PLANE_INSTALL_EQUIP:
        case SPEC_PLANE_INSTALL_EQUIP: case SPEC_PLANE_REACH_LEVEL: case SPEC_PLANE_DRIVER:
            return AirplaneViewJumper();
        case RTS_ROBOT_ATTACK: return RTSJumper(EnumRTSJumperType::RTSWorldBoss);
        case POWER: case SOLDIER_POWER: case BUILDING_POWER: case SCIENCE_POWER: return CloseAllWindows();
        case ADD_FRIENDS: return FriendJumper(QuestJumperPlayerEvent::AddFriend);
        case USE_DRAWING_BOOK_LEVEL_UP: case GET_SPEC_COLOR_DRAWING: case EQUIP_SPEC_LEVEL_DRAWING:
        case EQUIP_COLOR_DRAWING:
            return TroopWeaponJumper();
        case USE_VIP_ITEM_POINT_UP: case VIP_LEVEL: return UseVipPointJumper(EnumResItemType::ResItem_VipUpgradePoint);
        case USE_VIP_ITEM_DAY_ADD: return UseVipPointJumper(EnumResItemType::ResItem_VipActive);
        case RESET_QUALIFICATION_PROFESSION: case QUALIFICATION_PROFESSION_SPC_ATTR:
            return ProfessionJumper(ProfessionTab::Special);
        case GET_SPEC_LEVEL_GEM: case EQUIP_SPEC_LEVEL_GEM: return ProfessionJumper(ProfessionTab::Gem);
        case USE_PROFESSION_BOOK_LEVEL_UP: case HAVE_SPEC_PROFESSION_SKILL:
            return ProfessionJumper(ProfessionTab::Skill);
        // The 0 stands where SPEC_COMMAND_LEVEL passes an officer. That type also ends up with 0
        // if its second parameter is missing.
        case USE_GLORY_UP_LEVEL: return OfficeDetailJumper(0);
        case USE_ITEM_UP_COMMANDER_LEVEL: return ToCommanderItem();
        // Some events pass all that describes the task: the number to reach, and then the officer or the strength.
        case SPEC_COMMAND_LEVEL: return OfficeDetailJumper(NumberAt(param, 1));
        // The strength is the second parameter, after the number to reach. {"10", "104300"} leads
        // to 104300, while {"104300"} alone is taken for a number to reach and leads to the
        // default, 104500.
        case USE_SKILL_BOOK: case HAVE_SPEC_ARMY_FULL_SKILL: case SPEC_SOLDER_LEVEL:
            return SoldierStrengthJumper(param.size() >= 2 ? param[1] : strengthOfVehicles);
        case SPEC_SCIENCE_REACH_PERCENT: return ScienceListJumper(NumberAt(param, 0));  // such tasks pass nothing else
        case WORLD_TOURNAMENT_FIGHT: case WORLD_TOURNAMENT_FIGHT_WIN:
            return ActivityJumper(EnumActivityEventType::KEventWorldArena);
        case SECRET_EXPLORATION_PROGRESS: return ActivityJumper(EnumActivityEventType::kEventTypeRTSMaze);
        // Types without a case get an empty jump, so a new type has no way to it until it is added
        // above.
        default: return {};
    }
    // clang-format on
}

// The rule is chosen in three steps: the level of a building, then the types that SubjectOf knows,
// then the switch. JumpParam is used only by the event types and by those that take their second
// name from a language key. Where a rule lacks the parameters it needs, the text is returned
// unfilled.
std::string QuestGoSpec::GetQusetDes(const std::string& Des, int32_t JumpType, const std::vector<std::string>& Params,
                                     const std::string& JumpParam) {
    using enum ActivitySevendayTrainGotoType;
    const std::string text = Lang::GetString(Des);
    // Any number is accepted. One that matches no type passes through SubjectOf as null and ends
    // in DescribeNumbers.
    const ActivitySevendayTrainGotoType type{JumpType};
    const bool hasTwo = Params.size() >= 2;
    // Has to stay ahead of SubjectOf, which knows this type too and would show the level as a
    // plain number.
    if (type == LEVEL_UP_BUILDING && Params.size() == 2) return DescribeBuildingLevel(text, Params);
    if (const NameOf nameOf = SubjectOf(type)) return DescribeSubject(text, Params, nameOf);
    // clang-format off
    switch (type) {
        // The caller fills in the number, so its placeholder stays.
        case ACTIVITY_SCORE: case ACTIVITY_REWARD: return Format(text, "{0}", QuestSubjects::Event(JumpParam));
        // Only the first parameter is shown, and further ones are ignored.
        case USE_DRAWING_BOOK_LEVEL_UP: case USE_VIP_ITEM_POINT_UP: case USE_VIP_ITEM_DAY_ADD: case VIP_LEVEL:
        case RESET_QUALIFICATION_PROFESSION: case USE_PROFESSION_BOOK_LEVEL_UP: case USE_GLORY_UP_LEVEL:
        case USE_ITEM_UP_COMMANDER_LEVEL: case USE_SKILL_BOOK:
            return Params.empty() ? text : Format(text, AsNumber(Params[0]));
        case GET_SPEC_COLOR_DRAWING: case EQUIP_COLOR_DRAWING: case QUALIFICATION_PROFESSION_SPC_ATTR:
        case HAVE_SPEC_ARMY_FULL_SKILL:
            // The second parameter only has to be there: what is shown in its place is the text
            // whose key is JumpParam.
            return hasTwo ? Format(text, AsNumber(Params[0]), Lang::GetString(JumpParam)) : text;
        case EQUIP_SPEC_LEVEL_DRAWING: case GET_SPEC_LEVEL_GEM: case EQUIP_SPEC_LEVEL_GEM:
        case HAVE_SPEC_PROFESSION_SKILL:
            // Here the second parameter is itself a number, such as a level, and is shown as one.
            return hasTwo ? Format(text, AsNumber(Params[0]), AsNumber(Params[1])) : text;
        case SPEC_COMMAND_LEVEL:
            return hasTwo ? Format(text, AsNumber(Params[0]), QuestSubjects::Officer(Params[1])) : text;
        case SPEC_SOLDER_LEVEL:
            return hasTwo ? Format(text, AsNumber(Params[0]), QuestSubjects::Strength(Params[1])) : text;
        // Two parameters are checked here because DescribeResearch reads params[1] without a
        // check.
        case SPEC_SCIENCE_REACH_PERCENT: return hasTwo ? DescribeResearch(text, Params) : text;
        default: return DescribeNumbers(text, Params);
    }
    // clang-format on
}
