/*
 * Turns rows and ids of several tables (main, daily and alliance quests, tasks of events, the
 * manual, ways to more power) into jumpers, with one switch per table. Choosing is apart from
 * going: most branches only build a QuestJumper, whose Goto() the caller runs later. Some branches
 * act at once with a toast or a window and then give back an empty Jump or a NoneJumper. The
 * choice often rests on the player's present state, such as his highest building of a type or
 * whether an event is open, so a result holds only for the moment it was asked for.
 */
#include "progression/quests/jumps/QuestGoSpec.h"

#include "activities/battles/thronetreasure/ThroneTreasures.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/timerwd/TimeRwds.h"
#include "alliance/cooperation/tasks/AllianceTaskModel.h"
#include "alliance/core/AllianceSystem.h"
#include "alliance/war/territory/AllianceTerritoryDataProvider.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/items/ItemTypes.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceSystem.h"
#include "config/combat/ArmsTables.h"
#include "engine/core/Random.h"
#include "engine/text/Parse.h"
#include "player/config/UnlockDataProvider.h"
#include "player/power/FightingPowerCellConfig.h"
#include "progression/purchases/IapTypes.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneContext.h"
#include "settings/SettingSystem.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/TileType.h"

namespace {

// Our manual has only buildings, live tables may have the others.
enum class EnumManualCellType { Building = 1, Science, Massif, UIButton, RtsBoss, FuncBuilding, MilitaryCamp };

// clang-format off
enum QuestGoType {
    // A name's place in this list is the number in a row's Gotype, counted from 0: GoTypeBuilding
    // is 2, GoTypeActivity is 8, GoTypeOpenView is 15. A name put in or taken out in the middle
    // would shift all that follow, so new ones belong at the end.
    GoTypeNone, GoTypePos, GoTypeBuilding, GoTypeBattle, GoTypeHero, GoTypeWorld, GoTypeGarrison, GoTypeRush,
    GoTypeActivity, GoTypeRebellion, GoTypeRebellionGuide, GoTypeRTSLevel, GOTypeDailyTask, GoTypeScience, GoTypeBuyHero,
    GoTypeOpenView, GoTypeChangeNameView, GoTypeToysRequest, GoTypeFactoryRes, GoTypeJoinAlliance, GoTypeUnlockPos,
    GoTypeBagView, GoTypeAllianceTask, GoTypeRTSStrikeBack, GoTypeLargeMonster, GoTypeNormalLevels, GoTypeRTSBrickTower,
    GoTypeRTSPersonalBoss, GoTypeRTSBossComming, GoTypeBusinessMan, GoTypeHeroLevelUp, GoTypeHeroStarUp,
    GoTypeHeroRanklUp, GoTypeHeroCompose, GoTypePlaneActive, GoTypePlaneLevelUp, GoTypePlaneEquip, GoTypeRobatActive,
    GoTypeRobatLevelUp, GoTypeAllianceShop, GoTypeAllianceHelp, GoTypeAllianceChat, GoTypeOnlineRwd,
    GoTypeLargeMonsterMass, GoTypeAddFriends, GoTypeGiveFriendPoints, GoTypeFriendShop, GoTypeWorldChat,
    GoTypeAssignHero, GoTypePromotePower, GoTypeFriendRequest, GoTypeAllianceInteract, GoTypeBirthDay, GoTypeTD
};
// The number in Go of a daily quest that opens a window. The gaps count: UseResource is 7, Recruit
// 8, MonsterCamp 12 and Questionnaire 16, while 3, 5, 9 and 10 have no name and end in the
// exception of ToPopupOfDailyQuest.
enum class EnumDailyQuestPopup {
    World = 2, Hero = 4, Vip = 6, UseResource, Recruit, Store = 11, MonsterCamp, TimeReward, MonthCard, BusinessMan,
    Questionnaire
};
// The GoType of an alliance task, in a numbering of its own: World is 3 here, whereas GoTypeWorld
// of the main quests is 5.
enum class EnumAllianceTaskGoType {
    Building = 1, AllianceHelp, World, AttackBoss, RTSGVE, AllianceSignIn, SmallThrone, RTS, AllianceStore, Hero,
    RTSFightBack, AllianceAssist,
    AllianceGift = 101  // of our own table
};
// clang-format on

bool IsSpecial(int32_t building) { return BuildingTypeGroups::IsInGroup(EnumBuildingType(building), SpeBuilding); }

// Callers read null as "he has none of this type" and then offer a seat, show a toast or go
// nowhere.
Ptr<BuildingModel> HighestBuilding(EnumBuildingType type) { return City().getMaxLvBuildByType(type); }

// Reads the table's row: to make the jumper and look at that would open a view for some quests.
bool BuildsOrUpgrades(const QuestConfigLine& row) {
    using enum EnumQuestType2;
    // Such a row leads to CreateBuildJumper by way of ToFreeSeat, so it is about building whatever
    // its Type2 says.
    if (row.Gotype == GoTypePos) return true;
    // GoTypeRebellion counts as well because GetQuestJumper sends it to the RTS_CLIMB building.
    // Special buildings are left out even if the quest wants an upgrade.
    const bool isOnASeat = row.Gotype == GoTypeRebellion || (row.Gotype == GoTypeBuilding && !IsSpecial(row.Go));
    return isOnASeat && (row.Type2 == BUILD || row.Type2 == BUILD2 || row.Type2 == UPGRADE);
}

// The chapter's quests come before the others.
std::optional<QuestJumper> BuildJumperOfQuests() {
    // Takes the first quest in the list that fits. The recommended quest is appended last, so it
    // gets its turn only when no quest of the chapter qualifies or the chapter's tasks aren't
    // active.
    Ptr<QuestSystem> quests = Systems().Quest();
    RefList<QuestModel> candidates;
    if (quests->ChapterQuestController.IsChapterTaskActive()) candidates = quests->ChapterQuestController.QuestModels();
    candidates.push_back(quests->QuestDataController.GetRecommendQuestModel());
    for (const Ref<QuestModel>& quest : candidates) {
        // The recommended quest may be null, as there needn't be one. Quests in any state other
        // than ACCEPT are passed over, since they have no work left or can't be worked on yet.
        if (!quest || !quest->Config || quest->State != QuestState::ACCEPT) continue;
        if (BuildsOrUpgrades(*quest->Config)) return QuestGoSpec::GetQuestJumper(*quest->Config);
    }
    return {};
}

// The first kind that he lacks, or else the lowest one.
QuestJumper BarracksJumper() {
    using enum EnumBuildingType;
    // Stays null as long as no barracks can rise. A missing kind ends the loop at once, even when
    // a lower candidate has been found before it.
    Ptr<BuildingModel> lowest;
    for (EnumBuildingType type : {BARRACK1, BARRACK2, BARRACK3, BARRACK4}) {
        Ptr<BuildingModel> barracks = HighestBuilding(type);
        if (!barracks) return CreateBuildJumper(type);
        const bool canRise = barracks->Level >= 1 && barracks->Level < barracks->MaxLevel;
        // The strict comparison keeps the earlier kind when levels are equal. With levels 5, 3, 3
        // and 7, all below their maximum, BARRACK2 is chosen.
        if (canRise && (!lowest || barracks->Level < lowest->Level)) lowest = barracks;
    }
    return lowest ? BuildJumper(lowest->Type, EnumQuestType2::UPGRADE)
                  : UIToastJumper(Lang::GetString(Lang::HighestLevelReached));
}

// Lets a caller show the toast and leave in one return. It fits only functions that return a Jump;
// those that return a plain QuestJumper must show the toast themselves and return NoneJumper().
std::nullopt_t TellWhyNot(std::string_view whyNot) {
    ToastOf(whyNot);
    return std::nullopt;
}

// The event's jump would check that, too, but only after the task's page has closed for it.
QuestGoSpec::Jump IfEventIsOpen(EnumActivityEventType type) {
    // The test is made while choosing, so a closed event gives an empty Jump and not a jumper that
    // would fail later. OpenEventOfJump tests once more, as the event may end in between.
    if (IsActivityOpen(type)) return ActivityJumper(type);
    return TellWhyNot("blog_activity_not_open");
}

// The two kinds differ when the building is missing: BuildJumper then shows the seat where it can
// be built, while SpeBuildJumper has no seat to offer. The purpose isn't passed on for special
// buildings.
QuestJumper ToBuilding(int32_t type, EnumQuestType2 purpose) {
    return IsSpecial(type) ? SpeBuildJumper(EnumBuildingType(type)) : BuildJumper(EnumBuildingType(type), purpose);
}

// Level() has no case of its own for FindLevelType::Zero, so the search is made with level 0.
QuestJumper ToResource(EnumResItemType type) {
    return WorldMapFindTargetJumper(EnumTileType::Resource, FindLevelType::Zero, type);
}

// ---- main quests ----

QuestJumper ToFreeSeat(const QuestConfigLine& row) {
    // Bid lists the types that would do for the quest, and one is drawn at random, so two calls
    // for the same row may lead to different buildings. An empty list has to be caught first,
    // because there would be nothing to index. With three types the draw is Range(0, 3), which
    // must yield 0, 1 or 2.
    const std::vector<int32_t> types = ParseNumbers(row.Bid);
    if (types.empty()) return NoneJumper();
    return CreateBuildJumper(EnumBuildingType(types[Random::Range(0, static_cast<int32_t>(types.size()))]));
}

// Training and building traps are the two purposes that need the quest's parameters on arrival.
// BuildJumper fills in only the type and the purpose, so Para1 and Para2 are added afterwards,
// before anyone can call Goto(). This way also skips the test for special buildings.
QuestJumper ToBuildingOfQuest(const QuestConfigLine& row, const QuestModel& quest) {
    if (row.Type2 != EnumQuestType2::TRAIN && row.Type2 != EnumQuestType2::BUILD_TRAP)
        return ToBuilding(row.Go, row.Type2);
    QuestJumper jumper = BuildJumper(EnumBuildingType(row.Go), row.Type2);
    jumper.JumpData.Para1 = quest.Para1;
    jumper.JumpData.Para2 = quest.Para2;
    return jumper;
}

// ---- the alliance's tasks ----

// None of our tasks leads to a building, but those of live tables may. They number their tasks otherwise than ours.
QuestJumper ToBuildingOfAllianceTask(const AllianceTaskModel& task) {
    // Whole ids are compared, and an id that isn't listed gets the plain visit of the default
    // case. The building comes from Go in all cases but speedUp, which follows the running
    // building queue instead.
    constexpr int32_t help = 6100000, trade = 6100002, speedUp = 6100009, train = 6100010, collect = 6100012;
    const auto type = EnumBuildingType(task.Go);
    switch (task.ID) {
        case help: return BuildJumper(type, EnumQuestType2::Alliance_Help);
        case trade: return BuildJumper(type, EnumQuestType2::ALLIANCE_TRADE);
        case speedUp: return UseSpeedUpBuildingJumper();
        case train: return BuildJumper(type, EnumQuestType2::TRAIN);
        case collect:
            // Without this test BuildJumper would lead to an empty seat, though the task is to
            // collect from a building that he already has. The toast appears while choosing, hence
            // the NoneJumper after it.
            if (HighestBuilding(type)) return BuildJumper(type, EnumQuestType2::COLLECT);
            ToastOf("no_res_collect");
            return NoneJumper();
        default: return BuildJumper(type, EnumQuestType2::None);
    }
}

// Leads to the alliance's first mine on the map, or to the window where mines are placed when it has none.
QuestGoSpec::Jump ToKnownAllianceMine(AllianceSystem& alliance) {
    // Points of 0 or less are no places and are skipped: {0, 0, 512} leads to 512, and {0, 0}
    // counts as having no mine.
    for (int64_t point : alliance.TerritoryDataProvider.TerritoryResPoints())
        if (point > 0) return HomeKingdomJumper(point);
    // The order matters: first back to the main screen, then the tab, then the window.
    // ShowAllianceTerritoryView takes no argument, so the tab must be in its field before the
    // call.
    UIManager::BackToUIMain();
    alliance.AllianceTerritoryView_SelectIndex = 1;  // the mines
    alliance.ShowAllianceTerritoryView();
    return {};
}

// Works in two rounds. If points are known, the jumper goes back to the caller. If the list is
// empty, the data may just not have been loaded, so the server is asked and the caller gets an
// empty Jump.
QuestGoSpec::Jump ToAllianceMine() {
    Ptr<AllianceSystem> alliance = Systems().Alliance();
    if (!alliance->TerritoryDataProvider.TerritoryResPoints().empty()) return ToKnownAllianceMine(*alliance);
    // Runs when the answer is there, long after the caller has finished, so it must call Goto()
    // itself. It uses ToKnownAllianceMine, which never asks the server; an alliance that really
    // has no mine thus ends at the window and doesn't cause one request after another.
    const auto jump = [&system = *alliance] {
        if (const QuestGoSpec::Jump jumper = ToKnownAllianceMine(system)) jumper->Goto();
    };
    // The callback is tied to the alliance system because the lambda holds that only by reference.
    alliance->TerritoryDataProvider.RequestTerritoryData({alliance.Raw(), jump}, /*leadsOn=*/true);
    return {};
}

// ---- the manual ----

QuestJumper ToResearch(int32_t scienceId) {
    // An id without a cell leads nowhere. An unlocked cell opens the list at that science. For a
    // locked one he gets the general view if he has an institute, or else the seat to build it.
    Ptr<ScienceSystem> science = Systems().Science();
    const auto cell = science->CommonDataProvider().GetScienceClassCellDataByScienceID(scienceId);
    if (!cell) return NoneJumper();
    if (cell->IsCellUnlocked) return ScienceListJumper(scienceId);
    return HighestBuilding(EnumBuildingType::SCIENCE) ? ScienceViewJumper()
                                                      : CreateBuildJumper(EnumBuildingType::SCIENCE);
}

QuestJumper ToFunctionOfManual(const New_Solider_ManualConfigLine& entry) {
    using enum EnumBuildingType;
    // Param1 says which function is meant. Planes without a terminal need no case of their own:
    // with Param1 = 1 the first test fails, and the second returns NoneJumper because 1 isn't
    // `heroes`.
    constexpr int32_t planes = 1, heroes = 2, commandOfHeroes = 62013;
    if (entry.Param1 == planes && HighestBuilding(AIRPORT_TERMINAL))
        return BuildJumper(AIRPORT_TERMINAL, EnumQuestType2::UPGRADE);
    if (entry.Param1 != heroes || !HighestBuilding(HeroPlace)) return NoneJumper();
    // Both entries have the same Param1, so only the entry's Id tells the hero command from the
    // garrison.
    return entry.Id == commandOfHeroes ? SpeBuildJumper(HeroPlace, EnumQuestType2::HERO_COMMAND) : GarrisonJumper();
}

// ---- ways to more power ----

QuestJumper ToNextTrap() {
    // At exactly ExpandBaseLv the workshop is still sent to be upgraded; the toast comes from one
    // level above. If there is no workshop, BuildJumper shows the seat for it.
    const Ptr<BuildingModel> workshop = HighestBuilding(EnumBuildingType::FORT);
    if (workshop && workshop->Level > BuildingConstDefines::ExpandBaseLv)
        return UIToastJumper(Lang::GetString(163212));  // "Your Trap Workshop has unlocked every trap."
    return BuildJumper(EnumBuildingType::FORT, EnumQuestType2::UPGRADE);
}

// ---- the day's quests ----

QuestJumper ToPopupOfDailyQuest(EnumDailyQuestPopup popup) {
    using enum EnumDailyQuestPopup;
    // Go is cast to the enum unchecked, so a number without a name, such as 5, passes all cases
    // and reaches the throw. An unknown Gotype, in contrast, leads quietly nowhere in
    // GetDailyQuestJumper.
    switch (popup) {
        case World: return IndicateClickWorld(/*showHandOnFindBtn=*/true);
        case Hero: return HeroViewJumper();
        case Vip: return VipJumper();
        case UseResource: return UseResToolJumper();
        case Recruit: return HeroRecruitViewJumper();
        case Store: return ItemStoreBuyJumper();
        case MonsterCamp: return ActivityJumper(EnumActivityEventType::kEventTypeMonsterCamp);
        case TimeReward: return TimeRewardJumper();
        case MonthCard: return ActivityJumper(EnumActivityEventType::kEventTypeMonthCard);
        case BusinessMan: return BusinessmenJumper();
        case Questionnaire: return QuestionnaireJumper();
    }
    throw std::out_of_range("A daily quest leads to an unknown window.");
}

}  // namespace

// BuildJumper alone would show the seat of missing barracks. A training task tells him what is
// missing instead, and the empty Jump lets the caller's page stay.
QuestGoSpec::Jump QuestGoSpec::TrainIn(EnumBuildingType barracks) {
    if (!HighestBuilding(barracks)) return TellWhyNot("newsolidermanual_no_building");
    return BuildJumper(barracks, EnumQuestType2::TRAIN);
}

// Compares the level of his Command Centre with the one that unlocks these monsters; an equal
// level is enough.
QuestGoSpec::Jump QuestGoSpec::FindLargeMonster(int32_t level) {
    const int32_t needed = Unlocks().GetNewUnlockLevel(EnumUnlockType::DDT);
    if (BaseLevel() < needed) return TellWhyNot("3260100");  // "Upgrade your Command Centre..."
    // The getter takes precedence over mLevelType in Level(). It runs when the search does, so it
    // holds the level by value. Tables may give 0, which becomes 1, while 7 stays 7.
    return WorldMapFindTargetJumper(
        {.TileType = EnumTileType::LargeMonster, .mLevelGetter = [level] { return std::max(level, 1); }});
}

// HomeJumper only changes the scene and has no action, so in the city it would leave the open
// windows as they are. There they are closed at once, and nothing remains for the jumper to do.
QuestJumper QuestGoSpec::BackToTheCity() {
    if (Scenes().CurrentSceneType() != SceneType::Home) return HomeJumper();
    UIManager::BackToUIMain();
    return NoneJumper();
}

QuestJumper QuestGoSpec::GetQuestJumper(const QuestConfigLine& config) {
    using Purpose = EnumQuestType2;
    using PlayerEvent = QuestJumperPlayerEvent;

    // The row's Id must belong to a known quest, because Para1 is read before the switch for every
    // kind of jump.
    const Ref<QuestModel> quest = Systems().Quest()->QuestDataController.GetQuestModelFromClientXml(config.Id);
    // Para1 is read in two ways: `subject` is the whole text as a number, `hero` only its first
    // HeroIdDigits characters. If that were 4, "100203" would give hero 1002 and subject 100203,
    // and "12", being too short, hero 0 and subject 12. `group` is the Gotype itself, which also
    // serves as the group id of the lessons.
    const int32_t group = config.Gotype, subject = NumberOrZero(quest->Para1);
    constexpr size_t digits = QuestModel::HeroIdDigits;
    const int32_t hero = quest->Para1.size() < digits ? 0 : NumberOrZero(quest->Para1.substr(0, digits));
    switch (config.Gotype) {
        // These lead nowhere. Live tables may have such quests, ours don't.
        case GoTypeNone:
        case GoTypeRush:
        case GoTypeRebellionGuide:
        case GoTypeRTSLevel:
        case GoTypeBuyHero:
        case GoTypeOpenView:
        case GoTypeToysRequest:
        case GoTypeFactoryRes: return NoneJumper();
        case GoTypePos: return ToFreeSeat(config);
        case GoTypeBuilding: return ToBuildingOfQuest(config, *quest);
        // Live tables use these three for other places than their names say.
        case GoTypeBattle: return IndicateClickWorld(/*showHandOnFindBtn=*/true);
        case GoTypeHero: return SpeBuildJumper(EnumBuildingType(config.Go));
        case GoTypeWorld: return HeroViewJumper();
        case GoTypeGarrison:
        case GoTypeAssignHero: return GarrisonJumper();
        case GoTypeActivity: return ActivityJumper(EnumActivityEventType(config.Go));
        // Shares its building with GoTypeNormalLevels. Here the purpose comes from the row, there
        // it is fixed to RTS_LEVEL.
        case GoTypeRebellion: return BuildJumper(EnumBuildingType::RTS_CLIMB, config.Type2);
        case GOTypeDailyTask: return DailyTaskJumper();
        case GoTypeScience: return ScienceListJumper(config.Go);
        case GoTypeChangeNameView: return ChangeNameJumper();
        case GoTypeJoinAlliance: return JoinAllianceJumper();
        case GoTypeUnlockPos: return OpenTileJumper();
        // To use an item, Para1 names which one. With any other purpose the quest leads to the
        // shop.
        case GoTypeBagView: return config.Type2 == Purpose::USE_ITEM ? UseBagItemJumper(subject) : ItemStoreBuyJumper();
        case GoTypeAllianceTask: return AllianceTaskJumper();
        // Go is the tab to open, handed through RTSJumper as its subType.
        case GoTypeRTSStrikeBack: return RTSJumper(EnumRTSJumperType::RTSStrikeBack, config.Go);
        case GoTypeLargeMonster: return WorldMapFindTargetJumper(EnumTileType::LargeMonster, FindLevelType::Level1);
        case GoTypeNormalLevels: return BuildJumper(EnumBuildingType::RTS_CLIMB, Purpose::RTS_LEVEL);
        case GoTypeRTSBrickTower: return RTSJumper(EnumRTSJumperType::RTSBrickTower);
        case GoTypeRTSPersonalBoss: return RTSJumper(EnumRTSJumperType::RTSPersonalBoss);
        case GoTypeRTSBossComming: return RTSJumper(EnumRTSJumperType::RTSWorldBoss);
        case GoTypeBusinessMan: return BusinessmenJumper();
        // For these three, Para1 has more after the hero's id, so the cut-off `hero` is passed.
        // GoTypeHeroCompose takes the whole number.
        case GoTypeHeroLevelUp:
        case GoTypeHeroStarUp:
        case GoTypeHeroRanklUp: return HeroLessonJumper(group, hero);
        case GoTypeHeroCompose: return HeroLessonJumper(group, subject);
        case GoTypePlaneActive: return AirplaneLessonJumper(Purpose::ACTIVE_SOME_PLANE, group, subject);
        case GoTypePlaneLevelUp: return AirplaneLessonJumper(Purpose::PLANE_LEVEL_UP, group, subject);
        case GoTypePlaneEquip: return AirplaneLessonJumper(Purpose::PLANE_EQUIP_ON, group, subject);
        case GoTypeRobatActive: return RobotLessonJumper(Purpose::ACTIVE_SOME_ROBOT, group, subject);
        case GoTypeRobatLevelUp: return RobotLessonJumper(Purpose::ROBOT_UP, group, subject);
        case GoTypeAllianceShop: return AllianceStoreJumper();
        case GoTypeAllianceHelp: return AllianceHelpeJumper();
        case GoTypeAllianceChat: return ChatJumper(Chat::EnumChatTab::Alliance);
        // If neither reward shows its entrance, the hand would have no button to point at, and the
        // quest leads nowhere.
        case GoTypeOnlineRwd:
            // One button opens both rewards.
            return TimeRwd::ShouldShowEnter() || ThroneTreasure::ShouldShowEnter() ? TimeRewardJumper() : NoneJumper();
        // An empty Jump means that the toast about the Command Centre has already been shown. This
        // function must return a jumper, so it becomes one that does nothing.
        case GoTypeLargeMonsterMass: return FindLargeMonster().value_or(NoneJumper());
        case GoTypeAddFriends:
        case GoTypeFriendRequest: return FriendJumper(PlayerEvent::AddFriend);
        case GoTypeGiveFriendPoints: return FriendJumper(PlayerEvent::GiveFriendPoint);
        case GoTypeFriendShop: return FriendStoreJumper();
        case GoTypeWorldChat: return ChatJumper(Chat::EnumChatTab::World);
        case GoTypePromotePower: return BackToTheCity();
        case GoTypeAllianceInteract: return ActivityJumper(EnumActivityEventType::kEventAllianceInteract);
        // The window opens while the jumper is being chosen, so calling this function is not free
        // of effects. BuildsOrUpgrades reads the bare row for that reason.
        case GoTypeBirthDay: Systems().Setting()->ShowAccountBindViewWithBirthdayGuideHand(); return NoneJumper();
        case GoTypeTD: return TDSceneJumper();
    }
    throw std::out_of_range("A quest has an unknown kind of jump.");
}

// Only id 12 reads `param`, as the level of the monster; id 10 searches with the default level 1.
QuestGoSpec::Jump QuestGoSpec::GetQuestJumper(int32_t jumpId, int32_t param) {
    using enum EnumBuildingType;
    using enum EnumRTSJumperType;
    using Event = EnumActivityEventType;
    // The tables of events number the places of their tasks like this.
    // clang-format off
    switch (jumpId) {
        case 2: return IAPJumper(IAPShopTabEnum::RecommendGift);
        case 3: case 4: return HeroRecruitViewJumper();
        case 5: return RTSJumper(Normal);
        case 6: return RTSJumper(RTSStrikeBack);
        case 7: return RTSJumper(RTSWorldBoss);
        // Training in the four barracks goes through TrainIn, which refuses with a toast if they
        // are missing. Ids 25 and 26 use BuildJumper directly and so lead to the seat in that
        // case.
        case 8: case 15: case 19: case 24: return TrainIn(BARRACK1);
        case 17: case 21: case 23: return TrainIn(BARRACK2);
        case 16: case 20: return TrainIn(BARRACK3);
        case 18: case 22: return TrainIn(BARRACK4);
        case 9: case 13: case 50: case 51: return WorldMapJumper();
        case 10: return FindLargeMonster();
        case 12: return FindLargeMonster(param);
        case 11: case 31: case 41: return IndicateClickWorld(/*showHandOnFindBtn=*/true);
        case 14: return BusinessmenJumper();
        case 25: return BuildJumper(MAIN, EnumQuestType2::TRAIN);
        case 26: return BuildJumper(SCIENCE, EnumQuestType2::TRAIN);
        case 27: case 32: return ToResource(EnumResItemType::ResItem_Wood);
        case 28: return ToResource(EnumResItemType::ResItem_Food);
        case 29: return ToResource(EnumResItemType::ResItem_Iron);
        case 30: return ToResource(EnumResItemType::ResItem_Stone);
        case 33: return ItemStoreBuyJumper();
        case 34: case 35: case 36: case 37: case 38: case 39: case 40: return BuildQueueJumper();
        case 42: return ActivityJumper(Event::KEventTypeCHristmasRandomGift);
        case 43: case 44: case 45: return IfEventIsOpen(Event::kEventTypeBigSmash);
        case 46: case 47: case 48: case 49: return IfEventIsOpen(Event::kEventTypeAllianceBattle);
        case 54: return FriendJumper(QuestJumperPlayerEvent::AddFriend);
        case 55: return RTSJumper(RTSStrikeBack, static_cast<int32_t>(StrikeBackTab::Store));
        case 56: return ActivityJumper(Event::kEventTypeChristmasPVE);
        case 57: return ActivityJumper(Event::KEventTypeRTS_Brick_Tower);
        case 58:
            // OpenZoneEvent shows nothing for a closed event, so without this test he would be
            // taken to the zone and get no explanation. Unlike IfEventIsOpen, this returns a
            // NoneJumper, so the caller does receive a jumper.
            if (IsActivityOpen(Event::KEventTypeRTS_Personal_boss)) return RTSJumper(RTSPersonalBoss);
            ToastOf("blog_activity_not_open");
            return NoneJumper();
        case 59: return ActivityJumper(Event::kEventTypeAnniversaryReport);
        // Ids without a case, such as 1, 52 and 53, give an empty Jump without a toast.
        default: return {};
    }
    // clang-format on
}

QuestJumper QuestGoSpec::GetDailyQuestJumper(const New_Daily_QuestConfigLine& config) {
    // These three numbers clash with QuestGoType, where 1 is GoTypePos, 2 is GoTypeBuilding and 15
    // is GoTypeOpenView. Those names must therefore not be used as cases here.
    constexpr int32_t building = 1, popup = 2, counterstrike = 15;  // all others are as in main quests
    switch (config.Gotype) {
        case building: return config.Go == 0 ? NoneJumper() : ToBuilding(config.Go, EnumQuestType2(config.Type2));
        case popup: return ToPopupOfDailyQuest(EnumDailyQuestPopup(config.Go));
        // Go picks the stage's tab, 1 for Target and 2 for Request. CounterstrikeStagesJumper
        // replaces the tab by Target while the counterattack is locked; GoTypeRTSStrikeBack below
        // passes its tab on unchecked.
        case counterstrike:
            if (config.Go == 1) return CounterstrikeStagesJumper(StrikeBackTab::Target);
            return config.Go == 2 ? CounterstrikeStagesJumper(StrikeBackTab::Request) : NoneJumper();
        case GoTypeRTSStrikeBack: return RTSJumper(EnumRTSJumperType::RTSStrikeBack, config.Go);
        case GoTypeRTSBrickTower: return RTSJumper(EnumRTSJumperType::RTSBrickTower);
        case GoTypeRTSPersonalBoss: return RTSJumper(EnumRTSJumperType::RTSPersonalBoss);
        case GoTypeRTSBossComming: return RTSJumper(EnumRTSJumperType::RTSWorldBoss);
        case GoTypeTD: return TDSceneJumper();
        default: return NoneJumper();
    }
}

QuestGoSpec::Jump QuestGoSpec::GetAllianceTaskQuestJumper(const AllianceTaskModel& task) {
    using enum EnumAllianceTaskGoType;
    constexpr int32_t gatherAtItsMine = 6100001;
    constexpr int32_t needsNoSearch = 6100005;  // only live tables may have it
    // A GoType without a name falls through to the NoneJumper at the end and doesn't throw, unlike
    // in the main quests.
    switch (EnumAllianceTaskGoType(task.GoType)) {
        case Building: return ToBuildingOfAllianceTask(task);
        case AllianceHelp: return AllianceHelpeJumper();
        // Id 6100001 goes to the mine. The others lead towards the world map, with a hand on the
        // search button for all but 6100005.
        case World: return task.ID == gatherAtItsMine ? ToAllianceMine() : IndicateClickWorld(task.ID != needsNoSearch);
        case AttackBoss:
            // Only positions from 1 up are places on the map. Without one, AttackBossJumper has to
            // find the way.
            return task.WorldMapPosition >= 1 ? HomeKingdomJumper(task.WorldMapPosition) : AttackBossJumper();
        case RTSGVE: return RTSJumper(EnumRTSJumperType::GVE);
        case AllianceSignIn: return AllianceSignInJumper();
        case SmallThrone: return SmallThroneJumper();
        case RTS: return RTSJumper(EnumRTSJumperType::Normal);
        case AllianceStore: return AllianceStoreJumper();
        case Hero: return HeroViewJumper();
        case RTSFightBack: return CounterstrikeStagesJumper(StrikeBackTab::Target);
        case AllianceAssist: return AllianceMemberJumper();
        case AllianceGift: return AllianceGiftJumper();
    }
    return NoneJumper();
}

// A quest's own jump wins and keeps the quest's purpose; `purpose` counts only for the building
// found by the loop.
QuestJumper QuestGoSpec::GetRecommendBuildJumper(EnumQuestType2 purpose) {
    if (std::optional<QuestJumper> jumper = BuildJumperOfQuests()) return *jumper;
    constexpr auto first = static_cast<int32_t>(EnumBuildingType::MAIN);
    constexpr auto last = static_cast<int32_t>(EnumBuildingType::BARRACK4);
    constexpr int32_t toNextType = 1000;
    // Visits MAIN, MAIN + 1000 and so on up to BARRACK4, so it depends on types being numbered in
    // steps of 1000. A number without a building yields null and is skipped. The first suitable
    // type in this order is taken, not the one with the lowest level.
    for (int32_t type = first; type <= last; type += toNextType) {
        Ptr<BuildingModel> building = HighestBuilding(EnumBuildingType{type});
        if (building && building->Level < building->MaxLevel && !building->IsQueueRunning())
            return BuildJumper(building->Type, purpose);
    }
    UIManager::CreateCommonIconToast(Lang::GetString(Lang::HighestLevelReached));
    return NoneJumper();
}

std::optional<QuestJumper> QuestGoSpec::GetQuestJumperFromPlayerPower(FightEnhanceType type) {
    using enum FightEnhanceType;
    using Building = EnumBuildingType;
    const UnlockDataProvider& unlocks = Unlocks();
    // Read once for the three hero entries. Recruiting explains the missing level in a toast,
    // while upgrading and promoting silently lead nowhere.
    const bool hasHeroes = unlocks.IsNewUnlockLevelUnlocked(EnumUnlockType::YX);
    switch (type) {
        case TagArmyUnlock: return BarracksJumper();
        case TagArmyTrain:
            // This toast is wrapped in a jumper and appears on Goto(), whereas TrainIn shows its
            // toast while choosing.
            if (!HighestBuilding(Building::BARRACK1))
                return UIToastJumper(Lang::GetString("newsolidermanual_no_barrack"));
            return BuildJumper(Building::BARRACK1, EnumQuestType2::TRAIN);
        case TagBuildingUpgrade: return GetRecommendBuildJumper(EnumQuestType2::UPGRADE);
        case TagScienceResearch: return BuildJumper(Building::SCIENCE, EnumQuestType2::STUDY);
        case TagDefenceUnlock: return ToNextTrap();
        case TagDefenceBuild: return BuildJumper(Building::FORT, EnumQuestType2::BUILD_TRAP);
        case TagHeroRecruit:
            if (hasHeroes) return HeroRecruitViewJumper();
            // "Opens when your Command Centre reaches level {0}."
            return UIToastJumper(Lang::GetString("w10023", unlocks.GetNewUnlockLevel(EnumUnlockType::YX)));
        case TagHeroUpgrade:
        case TagHeroPromote: return hasHeroes ? HeroViewJumper() : NoneJumper();
    }
    // Types without a case have no way to offer, which the empty result tells the caller.
    return {};
}

std::optional<QuestJumper> QuestGoSpec::GetJumperFromMannual(const New_Solider_ManualConfigLine& entry) {
    using enum EnumManualCellType;
    // The meaning of Param1 depends on the type: a building type for Building, a science id for
    // Science, a choice between planes and heroes for FuncBuilding. Every branch returns a jumper,
    // so the result is never empty, and an unknown type throws.
    switch (static_cast<EnumManualCellType>(entry.Type)) {
        case Building: return BuildJumper(static_cast<EnumBuildingType>(entry.Param1), EnumQuestType2::UPGRADE);
        case Massif: return OpenUnBuyTileJumper();
        case UIButton: return NoneJumper();
        case RtsBoss: return RTSJumper(EnumRTSJumperType::RTSWorldBoss);
        case MilitaryCamp:
            if (HighestBuilding(EnumBuildingType::BARRACK1))
                return BuildJumper(EnumBuildingType::BARRACK1, EnumQuestType2::UPGRADE);
            return UIToastJumper(Lang::GetString("newsolidermanual_no_barrack"));
        case Science: return ToResearch(entry.Param1);
        case FuncBuilding: return ToFunctionOfManual(entry);
    }
    throw std::out_of_range("An entry of the manual has an unknown type.");
}
