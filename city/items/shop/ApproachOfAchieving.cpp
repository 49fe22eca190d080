/*
 * Leads a player who lacks something to a source of it: a list of packs in the shop, or a place in
 * the game. GetInfoByType picks the config row and unpacks its text columns into an
 * ApproachOfAchievingInfo, which OpenPackageListView reads to choose the list of packs. GotoJump
 * takes a row of the places' table instead and switches on its Type. Moves between scenes run
 * through quest jumpers, after which TellGuide reports the button that the jump stands for. A
 * search on the world map goes out as a command, and its reply ends in EnterFoundPlace.
 */
#include "city/items/shop/ApproachOfAchieving.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingDataProvider.h"
#include "engine/data/Settings.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneContext.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/tools/search/WorldFindMonsterCommand.h"

namespace {

// "a|b" gives {"a", "b"}. The pieces are copied into strings, so the result doesn't depend on how
// long `text` lives.
std::vector<std::string> PackNames(std::string_view text) {
    const std::vector<std::string_view> names = Split(text, '|');
    return {names.begin(), names.end()};
}

bool IsInScene(SceneType type) { return Scenes().CurrentSceneType() == type; }

// As if he had pressed that button himself: hands that point at it close.
void TellGuide(QuestJumperPlayerEvent event) { Systems().Guide()->QuestJumperController.SendJumperEvent(event); }

// As a jump of its own: without one, the hand wouldn't hear that he has pressed the button.
void ShowHandOnWorldFind() {
    // Being constexpr, it can be used in the lambda without a capture. The hand points at the same
    // button that the jump listens for.
    constexpr auto button = QuestJumperPlayerEvent::UIMain_WorldFind;
    const auto pointAtButton = [] { Systems().Quest()->GuideHandController.ShowHand(button); };
    QuestJumper{.OnGoto = pointAtButton, .ListeningEvent = button}.Goto();
}

// On the big map this only runs the jump home, and `type` isn't looked at. In the home scene it
// goes to the building, provided that getMaxLvBuildByType gives a level other than 0. In every
// other case nothing happens.
void GoToBuilding(EnumBuildingType type) {
    if (IsInScene(SceneType::BigMap)) {
        HomeJumper().Goto();
        TellGuide(QuestJumperPlayerEvent::UIMain_World);
    } else if (IsInScene(SceneType::Home) && City().getMaxLvBuildByType(type)) {
        // The science building is reached as a STUDY quest, any other as a BUILD quest.
        BuildJumper(type, type == EnumBuildingType::SCIENCE ? EnumQuestType2::STUDY : EnumQuestType2::BUILD).Goto();
    }
}

// `battles` is a number of the places' table.
void GoToBattles(int32_t battles) {
    // 1 and 3 lead to the same battles; a number outside 1 to 4 does nothing.
    switch (battles) {
        case 1:
        case 3: return RTSJumper(EnumRTSJumperType::Normal).Goto();
        case 2: return RTSJumper(EnumRTSJumperType::ResAttacked).Goto();
        case 4: return RTSJumper(EnumRTSJumperType::GVE).Goto();
        default: return;
    }
}

void EnterFoundPlace(const SFSObject& reply) {
    const int64_t locationId = FindResultModel::FoundOrTold(reply);
    // An id of 0 stands for no place: the map isn't entered, and the open windows stay.
    if (!locationId) return;
    const auto place = WorldMapSpec::LocationIdToLogicPosition(locationId);
    Systems().WorldMap()->EnterWorldWithCheck(place.x, place.y);
    UIManager::BackToUIMain();
}

}  // namespace

// Config points at the row itself, so the row must outlive this info. The three lists are parsed
// out of it once, here.
ApproachOfAchievingInfo::ApproachOfAchievingInfo(const Approach_Of_AchievingConfigLine& row)
    : Config(&row),
      Type1{row.Type1},
      ListGoodsId(ParseNumbers(row.Goods_Id)),
      ListGiftName(PackNames(row.Gift_Name)),
      ListGoTo(ParseNumbers(row.Goto)) {}

std::optional<ApproachOfAchievingInfo> ApproachOfAchievingDataProvider::GetInfoByType(ApproachOfAchievingType type1,
                                                                                      int32_t type2) {
    // For type2 = 3 only a row with Type2 3 fits, and for -1 the first row of type1 does. Any
    // other negative number, such as -2, finds nothing, unless type1 is RobotParts, where type2
    // doesn't count.
    const bool isAny = type2 == -1 || type1 == ApproachOfAchievingType::RobotParts;  // one row for all robots
    for (const Approach_Of_AchievingConfigLine& row : Approach_Of_AchievingConfig::DataList())
        if (ApproachOfAchievingType{row.Type1} == type1 && (isAny || (type2 >= 0 && type2 == row.Type2)))
            return ApproachOfAchievingInfo(row);
    // Empty if no row fits, so the caller has to test the result before using it.
    return {};
}

void ApproachOfAchievingController::OpenPackageListView(const ApproachOfAchievingInfo& info,
                                                        const std::string& itemId) {
    using enum ApproachOfAchievingType;
    Ptr<IAPSystem> shop = Systems().IAP();
    // What `itemId` means depends on the type: a number for hero pieces and ranks, names of packs
    // for hero materials and robot parts. The other cases ignore it and go by the row alone.
    switch (info.Type1) {
        case Res: return shop->ShowPackageListView(EnumIAPResType{info.Config->Type2});
        case SpdCard:
        case HeroHonorRecruit:
        case RTSSweepCard:
        case VIPPoint:
        case AirForceCoin:
        case AirforceSciencePoint:
        case LordTalentPoint:
            // The first filled column wins: Res_Type, then Gift_Name, then Goods_Id through the
            // fallthrough. A row with Res_Type 0 and Gift_Name "a|b" shows the packs a and b; if
            // Gift_Name is empty too, the goods ids decide.
            if (info.Config->Res_Type >= 1) return shop->ShowPackageListView(EnumIAPResType{info.Config->Res_Type});
            if (!info.ListGiftName.empty()) return shop->ShowPackageListView(info.ListGiftName);
            [[fallthrough]];
        case HeroUpgrade: return shop->ShowPackageListView(info.ListGoodsId, Lang::GetString(Lang::Packs));
        case HeroPiece:
        case HeroRank: return shop->ShowPackageListView(NumberOrZero(itemId));
        case HeroMaterial:
        case RobotParts: return shop->ShowPackageListView(PackNames(itemId));  // here a list of packs: "a|b"
        default: return shop->ShowIAPShopViewOfRecommendGift();
    }
}

void ApproachOfAchievingController::GotoJump(int32_t placeId, int32_t type2) {
    // A null row needs no test here, as the other overload returns on it.
    GotoJump(Approach_Of_Achieving_GotoConfig::GetDataById(placeId), type2);
}

void ApproachOfAchievingController::GotoJump(Ptr<const Approach_Of_Achieving_GotoConfigLine> place, int32_t type2) {
    using enum ApproachOfAchievingGotoType;
    if (!place) return;
    // Set before the switch, so it also records a place whose Type or Goto then opens nothing. A
    // null place leaves the former id.
    CurrentGoToId = place->Id;
    Ptr<ActivitySystem> events = Systems().Activity();
    switch (ApproachOfAchievingGotoType{place->Type}) {
        case WorldMap:
            // type2 matters only for the world map: -1 just goes there, anything else starts a
            // search for the target.
            if (type2 == -1) return GoToWorldMap(place->Goto);
            return FindWorldMapTarget(place->Goto, type2);
        case MainCity: return GoToBuilding(EnumBuildingType{place->Goto});
        case RTS: return GoToBattles(place->Goto);
        case DailyQuest:
            Systems().Quest()->ShowTaskEntranceView();
            return TellGuide(QuestJumperPlayerEvent::UIMain_DailyTask);
        case MonthCard: return events->ShowActivityView(EnumActivityEventType::kEventTypeMonthCard);
        case HeroRecruit: Systems().Hero()->ShowHeroRecruitView(); return;
        case ActivityList:
            // Only 1 and 2 are turned into a display group; another number opens nothing.
            if (place->Goto == 1 || place->Goto == 2)
                events->UIControl().ShowDefaultView(EnumActivityDisplayGroup{place->Goto});
            return;
        default: return;
    }
}

void ApproachOfAchievingController::GoToWorldMap(int32_t target) {
    const EnumTileType kind{target};
    const bool isSearched = kind == EnumTileType::FieldMonster || kind == EnumTileType::LargeMonster;
    // Outside the home scene there is no jump. For the two kinds of monster the hand is shown at
    // once, for other targets nothing happens.
    if (!IsInScene(SceneType::Home)) {
        if (isSearched) ShowHandOnWorldFind();
        return;
    }
    // Tested before anything is changed: a player who may not go yet keeps his windows, and no
    // mark is written.
    if (!Systems().WorldMap()->DataRef().IsSelfPassGoToWorldMapLimit()) return;
    // The keys begin with the Uid, so each account on a device has its own marks. They are written
    // only while the first one reads as 0.
    if (const std::string& uid = Me().Uid; !Settings::GetInt(uid + "firstandguide")) {
        Settings::SetInt(uid + "firstandguide", 1);  // nobody reads these marks
        Settings::SetInt(uid + "firstandguide_map", 1);
        Settings::Save();
    }
    UIManager::BackToUIMain();
    WorldMapJumper().Goto();
    TellGuide(QuestJumperPlayerEvent::UIMain_World);
    // The timer is handed to this controller's Disposables, so its life is tied to them.
    if (isSearched) Timer::After(2, &ShowHandOnWorldFind).AddTo(Disposables());  // when the map is shown
}

void ApproachOfAchievingController::FindWorldMapTarget(int32_t targetType, int32_t type) {
    const bool isResource = EnumTileType{targetType} == EnumTileType::Resource;
    // Level 0 finds a target of any level.
    const auto find = Make<WorldFindMonsterCommand>(EnumTileType{targetType}, /*level=*/isResource ? 1 : 0);
    // `type` counts only for a resource. With `type` 5, a resource is searched with ResType 5 at
    // level 1, a monster with ResType 0 at level 0.
    find->ResType = isResource ? type : 0;
    find->Al = true;
    find->ShowWaitingInterface = true;
    find->Send({this, &EnterFoundPlace});
}
