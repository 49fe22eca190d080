// When each section may begin, and when it is too late for it.
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "alliance/core/AllianceSystem.h"
#include "battle/ForTheTutorial.h"
#include "battle/flow/map/RTSZoneProvider.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueSystem.h"
#include "engine/reactive/MessageBroker.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/HeroDefines.h"
#include "heroes/core/HeroListMgr.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneContext.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace SectionConditions {
namespace {

using Section = GuideSection&;

SceneType CurrentScene() { return Scenes().CurrentSceneType(); }
bool AtHome(Section) { return CurrentScene() == SceneType::Home; }
bool AtHomeOrOnTheMap(Section) { return CurrentScene() == SceneType::Home || CurrentScene() == SceneType::BigMap; }
bool InNewer(Section) { return GuideProvider::IsInNewer(); }
void StopSection() { Systems().Guide()->GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true); }

// ---- the city ----

Ptr<BuildingModel> MainCity() { return City().getMaxLvBuildByType(EnumBuildingType::MAIN); }

// The bound itself is excluded: MainCityAbove<7> is true from level 8. Without a main building it
// is false, so a section isn't taken for outgrown before the city is known.
template <int32_t Level>
bool MainCityAbove() {
    return MainCity() && MainCity()->Level > Level;
}

// One child in the tips layer still counts as clear, two don't. The layer is looked up only when
// the home scene is showing.
bool HomeIsClear(Section section) {
    constexpr size_t toasts = 1;  // their container stays there
    return AtHome(section) && UIManager::GetRectTransformOfLayer(ViewLayer::Tips)->ChildCount() <= toasts;
}

// An upgrade under way already counts as one: the level is still 1 then, but OperationType is no
// longer NORMAL.
bool WasNeverUpgraded() {
    return MainCity() && !MainCityAbove<1>() && MainCity()->OperationType == EnumServerOpType::NORMAL;
}
bool MayUpgradeFirst(Section section) { return HomeIsClear(section) && WasNeverUpgraded(); }

// Waits like MayUpgradeFirst until the home is clear, but then decides at once: either the lesson
// begins, or the section and the newcomer's tutorial end.
bool MayUpgradeFirstOrEnds(Section section) {
    if (!HomeIsClear(section)) return false;
    if (WasNeverUpgraded()) return true;
    // This stops the routine that is asking. The answer must then be false, or Begin would go on
    // to StartStep with no current section.
    StopSection();
    GuideProvider::EndGuideInNewer();
    return false;
}

// The rest of the upgrade has become free, so there is nothing to speed up. The first of the two lessons ends only at
// the steps that lead to that.
void OnUpgradeIsFree(Section section, int32_t level) {
    constexpr int32_t levelOfFirstLesson = 2, firstStep = 5000010, lastStep = 5000400;
    const int32_t step = Systems().Guide()->GetCurrentStepId();
    // Both bounds belong to the range. At level 2, step 5000400 still ends the section, while at
    // 5000401 only the watch is dropped and the lesson goes on. For the lesson at level 3 the step
    // doesn't matter.
    if (level == levelOfFirstLesson && (step < firstStep || step > lastStep)) return section.ConditionWatch.Dispose();
    StopSection();
}

// Neither lesson begins with our own goods: the speed-up isn't among them.
template <int32_t Level, int32_t Goods>
bool MaySpeedUp(Section section) {
    constexpr int32_t speedUp = 200215;
    Ptr<BuildingModel> city = MainCity();
    if (!Bag().IsEnoughItemCount(speedUp, Goods)) return false;
    if (!city || city->Level != Level || city->OperationType != EnumServerOpType::UPGRADE) return false;
    Ptr<QueueInfo> queue = Queues().GetQueue(city->QueueUUid);
    // Without a queue or a handler nothing is free, so 0 is the bound.
    const int64_t freeTime = queue && queue->Handler ? queue->Handler->GetSpeedUpFreeTime() : 0;
    // Time left that equals the free time is free already. With 300 free seconds the lesson may
    // begin at 301 left, but not at 300.
    if (!queue || queue->LeftTimeSeconds.Value() <= freeTime) return false;
    // The free time is copied now, so a change to it during the lesson isn't noticed.
    const auto onLeftTime = [&section, freeTime](int64_t left) {
        if (left <= freeTime) OnUpgradeIsFree(section, Level);
    };
    // The watch outlives the wait: it runs on through the section's steps until OnUpgradeIsFree
    // drops it or ClearOnRoutine disposes of it.
    section.ConditionWatch = queue->LeftTimeSeconds.Subscribe({&section, onLeftTime});
    return true;
}

// Used as the section's HasOutgrown, though it also covers players who are too early: up to level
// 5 the section is stopped at its start, and from level 6 it runs unless the saved flag is set.
bool NeedsNoDownload() {
    return UserDefaultSecured::GetBoolForKey("BeginnerDownloadGuideSection") || !MainCityAbove<5>();
}

// ---- heroes ----

bool HasAHero(Section) { return OwnHeroes().GetHeroCount() > 0; }
bool LacksTheRecruit(Section) { return !OwnHeroes().HasHero(HeroIds::CaptainRay); }

// Grade picks the getter, so one test serves both level and star: 1 passes, 2 doesn't. It is also
// false while the hero isn't owned.
template <int32_t (HeroCardInfo::*Grade)() const>
bool FirstHeroWasNeverRaised(Section) {
    Ptr<HeroCardInfo> hero = OwnHeroes().TryGetHeroBySpecId(HeroIds::AdjutantMia);
    return hero && ((*hero).*Grade)() < 2;
}

// True only once: it remembers that it has answered so.
bool NoticesFirstSixStars(Section) {
    constexpr const char* key = "SectionHeroFirst6Star";
    if (UserDefaultSecured::GetBoolForKeyWithUserId(key)) return false;
    // Exactly one: a player who already has two such heroes when this is first asked gets no
    // lesson, and the key stays unset.
    if (std::ranges::count_if(OwnHeroes().GetAllHero(), [](const auto& hero) { return hero->Star() == 6; }) != 1)
        return false;
    // Stored before the section shows its first step, so a section broken off later isn't opened
    // again by this test.
    UserDefaultSecured::SetBoolForKeyWithUserId(key, true);
    return true;
}

// ---- battles ----

bool IsBattle(int32_t id) { return CurrentBattle::Exists() && CurrentBattle::Id() == id; }
bool HasWon(Section) { return CurrentBattle::Exists() && CurrentBattle::IsWin(); }
// The trial must still be the current battle although the scene is already the zone again; after
// another battle this stays false.
bool IsBackFromTheTrial(Section) {
    return IsBattle(CurrentBattle::FIRSTTRY_ID) && CurrentScene() == SceneType::RTSZone;
}

// The battle alone isn't enough: the player must own a hero and the battle scene must be showing.
bool InBeginnersBattle(Section section) {
    return IsBattle(GuideProvider::RTS_NEWER_ID) && HasAHero(section) && CurrentScene() == SceneType::RTSBattle;
}

// The scene type alone doesn't do, so this also waits until no switch is running.
bool InAnyBattle(Section) { return CurrentScene() == SceneType::RTSBattle && !Scenes().LayerManager.InSwitching(); }

bool MayBeOfferedTheTrial(Section) {
    return IsActivityOpen(EnumActivityEventType::kEventTypeFirstRecharge) && RTSZone::Exists() &&
           !RTSZoneProvider::IsPassLvBuGameLevel() && CurrentScene() == SceneType::RTSBattle;
}

bool InTheTrial(Section section) {
    // This is asked every 0.1 s, so it subscribes only when no watch stands. The message has to
    // arrive after the first asking to be noticed.
    if (section.ConditionWatch.IsDisposed())
        section.ConditionWatch =
            MessageBroker::Receive<RTSBattleOnEnter>({&section, [&section] { section.HasEnteredBattle = true; }});
    // The section also waits until no battle story is on the screen, so that the two don't
    // overlap.
    return IsBattle(CurrentBattle::FIRSTTRY_ID) && section.HasEnteredBattle &&
           Systems().Guide()->Controller.CurRTSStoryID.empty();
}

// ---- the world map, and the alliance ----

bool HasAFreeMarch(Section) {
    // With 2 of 2 marches out the answer is false, and the section waits until one is back.
    WorldMapMarchController& marches = Systems().WorldMap()->MarchController();
    return marches.GetMyRunningMarchCount() < marches.GetMarchMaxQueueCount();
}

bool MayHunt(Section section) {
    if (!AtHome(section) || !HasAFreeMarch(section)) return false;
    // Windows are closed only once the other conditions hold, so the player isn't disturbed while
    // the section waits.
    UIManager::BackToUIMain();
    return true;
}

bool MayHuntAgain(Section section) {
    if (!AtHomeOrOnTheMap(section) || !HasAFreeMarch(section)) return false;
    UIManager::BackToUIMain();
    // Whoever starts the section must set CheckViewType before; otherwise the scene is compared
    // with the enum's zero value.
    return CurrentScene() == section.CheckViewType;
}

bool SeesHisAlliance(Section) { return AllianceSystem::IsAllianceInfoViewOpen(); }

using enum Section_Index_Enum;
// The section, when it may begin, when it is too late for it, and whether its start is saved at once.
const GuideSection::Rules rules[] = {
    {Section_Beginner_Firstguide, InNewer},
    {Section_Beginner_Battle, InBeginnersBattle},
    {Section_Beginner_Reward, HasWon, nullptr, true},
    {Section_Beginner_Show, AtHome},
    {Section_Beginner_Upgradebase, MayUpgradeFirst},
    {Section_Strikeback_Guide, nullptr, MainCityAbove<7>},
    {Section_First_Recharge, MayBeOfferedTheTrial},
    {Section_First_Recharge_2, InTheTrial},
    {Section_First_Recharge_3, IsBackFromTheTrial},
    {Section_Build_A_Army_Tent},
    {Section_Worldmap_Resource_Gather, HasAFreeMarch},
    {Section_Worldmap_Monster_1, MayHunt},
    {Section_Worldmap_Monster_2, MayHuntAgain},
    {Section_Daily_Task, AtHomeOrOnTheMap, MainCityAbove<6>},
    {Section_Chapter_Task},
    {Section_Beginner_Alliancefirstjoin, SeesHisAlliance, MainCityAbove<8>},
    {Section_Science_Research},
    {Section_Hero_Upgrade_Level, FirstHeroWasNeverRaised<&HeroCardInfo::Level>},
    {Section_Hero_Upgrade_Star, FirstHeroWasNeverRaised<&HeroCardInfo::Star>},
    {Section_Hero_Compose},
    {Guide_League_Rank, AtHome, MainCityAbove<12>},
    {Section_Bind_Account},
    {Section_Beginner_Alliancetask, nullptr, MainCityAbove<8>},
    {Section_Hero_Upgrade_Rank},
    {Section_Hero_Guard},
    {Section_Hero_Recruit, LacksTheRecruit},
    {Section_Lord_Talent_Big},
    {Section_Lord_Talent_Small},
    {Section_Maincity_2_3, MaySpeedUp<2, 1>},
    {Section_Maincity_3_4, MaySpeedUp<3, 7>},
    {Section_Download, AtHome, NeedsNoDownload},
    {Section_Bigbook_View, AtHome},
    {Section_Newer_Plug},
    {Section_Newer_Plug_2},
    {Section_Newer_Plug_3},
    {Section_Newer_Plug_4, HasWon, nullptr, true},
    {Section_Newer_Plug_End, InAnyBattle},
    {Section_Newer_Plug_Hero_Level},
    {Section_Strikeback_Buy_Guide},
    {Section_Rts_Brick},
    {Section_Personalboss},
    {Section_Rts_Boss},
    {Section_Newyear},
    {Section_Rts_Plug_Reward},
    {Section_Newer_Maincity_1, InNewer},
    {Section_Newer_Maincity_2, AtHome},
    {Section_Newer_Maincity_3},
    {Section_Newer_Maincity_4},
    {Section_Newer_Maincity_5},
    {Section_Newer_Maincity_6, LacksTheRecruit},
    {Section_Newer_Maincity_7, MayUpgradeFirstOrEnds},
    {Section_Newer_Maincity_Rtsbattle, HasAHero},
    {Section_Newer_Maincity_Rtsbattle_Reward, HasWon, nullptr, true},
    {Section_Worldmap_Weather},
    {Section_Hero_First_6Star, NoticesFirstSixStars},
    {Section_Td_Newer_Maincity},
    {Section_Td_Newer_Assembly},
    {Section_Td_Newer_Tower_Jiqiang},
    {Section_Td_Newer_Automation},
    {Section_Td_Newer_Task},
    {Section_Td_Newer_Tower_Jiqiang_2},
    {Section_Td_Newer_Shop},
};

}  // namespace
}  // namespace SectionConditions

// The order is that of the rules, then that of the sorted rows. DecideSection and both GetSection
// lookups take the first match, so moving a rule can change which section they find. A rule
// without a row yields no section, and two rows with the same index yield two. Sections keep
// references to their rule and row, so both must outlive them.
RefList<GuideSection> GuideSection::MakeAll() {
    RefList<GuideSection> sections;
    for (const Rules& rules : SectionConditions::rules)
        for (const Guide_Section_Line* row : Guide_Section::SortedLines())
            if (row->Guide_Section_Section_Index_Mask == rules.Index)
                sections.push_back(Make<GuideSection>(rules, *row));
    return sections;
}

// The same bound as in the rule for Section_Strikeback_Guide: true up to level 7, and also while
// there is no main building.
bool GuideStrikeBack::Condition() { return !SectionConditions::MainCityAbove<7>(); }
