/*
 * Picks the jump that fits a way to gain power, an entry of the manual, or the wish to build
 * something. The functions look at the player's buildings and unlocks and return a jump for the
 * caller to start; where there is nowhere to go, that may be a jump that merely shows a toast.
 * GetRecommendBuildJumper asks the quests first and then looks through the buildings, and the
 * power list uses it for upgrades. An empty optional means that there is no jump at all, while
 * NoneJumper is a jump that only logs.
 */
#include "progression/quests/QuestGoSpec.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "config/ArmsTables.h"
#include "heroes/core/HeroSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "player/power/FightingPowerCellConfig.h"
#include "progression/quests/QuestSystem.h"
#include "ui/core/UIManager.h"

namespace {

// The numbers are those in the manual's Type column, from Building as 1 to MilitaryCamp as 7. A
// new value in the middle would shift all that follow and send entries to the wrong place.
enum class EnumManualCellType { Building = 1, Science, Massif, UIButton, RtsBoss, FuncBuilding, MilitaryCamp };

Ptr<BuildingModel> HighestOwn(EnumBuildingType type) {
    return Systems().Building()->DataProvider().getMaxLvBuildByType(type, PosAttribute::All);
}

bool BuildsOrUpgrades(const QuestJumper& jumper) {
    using enum EnumQuestType2;
    const EnumQuestType2 purpose = jumper.JumpData.QuestType2;
    // Jumps from BuildJumper carry a purpose, so one for training or research is turned down here.
    // CreateBuildJumper gives a building type without a purpose, which the last line accepts.
    if (jumper.IsBuildJumper) return purpose == BUILD || purpose == BUILD2 || purpose == UPGRADE;
    return purpose == None && jumper.JumpData.BuildingType != EnumBuildingType{};
}

// The chapter's come first.
std::optional<QuestJumper> BuildJumperOfQuests() {
    Ptr<QuestSystem> quests = Systems().Quest();
    if (!quests) return {};
    RefList<QuestModel> candidates;
    if (quests->ChapterQuestController.IsChapterTaskActive()) candidates = quests->ChapterQuestController.QuestModels();
    // May be null; the loop skips it.
    candidates.push_back(quests->QuestDataController.GetRecommendQuestModel());
    for (const Ref<QuestModel>& quest : candidates) {
        // Only a quest still under way counts, as a completed one needs nothing more built.
        if (!quest || quest->State != QuestState::ACCEPT) continue;
        if (auto jumper = QuestGoSpec::GetQuestJumper(*quest); jumper && BuildsOrUpgrades(*jumper)) return jumper;
    }
    return {};
}

// The first kind that he lacks, or else the lowest one.
QuestJumper BarracksJumper() {
    using enum EnumBuildingType;
    Ptr<BuildingModel> lowest;
    for (EnumBuildingType type : {BARRACK1, BARRACK2, BARRACK3, BARRACK4}) {
        Ptr<BuildingModel> barracks = HighestOwn(type);
        // A missing kind ends the search, even if an earlier one could be upgraded: with the first
        // at level 3 and no second, the jump leads to building the second.
        if (!barracks) return CreateBuildJumper(type);
        const bool canRise = barracks->Level >= 1 && barracks->Level < barracks->MaxLevel;
        // Of equal levels the earlier kind stays: levels 5, 3, 3 and 4 give the second barracks.
        if (canRise && (!lowest || barracks->Level < lowest->Level)) lowest = barracks;
    }
    return lowest ? BuildJumper(lowest->Type, EnumQuestType2::UPGRADE) : UIToastJumper(Lang::GetString(102103));
}

}  // namespace

QuestJumper QuestGoSpec::GetRecommendBuildJumper(EnumQuestType2 btnEntryType) {
    if (std::optional<QuestJumper> jumper = BuildJumperOfQuests()) return *jumper;
    // Walks the type ids in steps of 1000. A step for which he owns no building gives null and is
    // passed over.
    for (auto id = static_cast<int32_t>(EnumBuildingType::MAIN); id <= static_cast<int32_t>(EnumBuildingType::BARRACK4);
         id += 1000) {
        Ptr<BuildingModel> building = HighestOwn(static_cast<EnumBuildingType>(id));
        // Takes the first match in order of ids, not the lowest level.
        if (building && building->Level < building->MaxLevel && !building->IsQueueRunning())
            return BuildJumper(building->Type, btnEntryType);
    }
    // The toast appears while the jump is being chosen, not when it is started, so a call that
    // only wants to know the answer shows it too.
    UIManager::CreateCommonIconToast(Lang::GetString(102103));
    return NoneJumper();
}

std::optional<QuestJumper> QuestGoSpec::GetQuestJumperFromPlayerPower(FightEnhanceType type) {
    using enum FightEnhanceType;
    using Building = EnumBuildingType;
    const UnlockDataProvider& unlocks = Systems().Player()->UnlockDataProvider;
    const bool hasHeroes = unlocks.IsNewUnlockLevelUnlocked(EnumUnlockType::YX);
    switch (type) {
        case TagArmyUnlock: return BarracksJumper();
        case TagArmyTrain:
            if (!HighestOwn(Building::BARRACK1)) return UIToastJumper(Lang::GetString("newsolidermanual_no_barrack"));
            return BuildJumper(Building::BARRACK1, EnumQuestType2::TRAIN);
        case TagBuildingUpgrade: return GetRecommendBuildJumper(EnumQuestType2::UPGRADE);
        case TagScienceResearch: return BuildJumper(Building::SCIENCE, EnumQuestType2::STUDY);
        case TagDefenceUnlock:
            // A fort above ExpandBaseLv gives only a toast. Without a fort, or up to and including
            // that level, the jump goes to the fort or its seat.
            if (Ptr<BuildingModel> fort = HighestOwn(Building::FORT);
                fort && fort->Level > BuildingConstDefines::ExpandBaseLv)
                return UIToastJumper(Lang::GetString(163212));
            return BuildJumper(Building::FORT, EnumQuestType2::UPGRADE);
        case TagDefenceBuild: return BuildJumper(Building::FORT, EnumQuestType2::BUILD_TRAP);
        case TagHeroRecruit:
            if (hasHeroes) return HeroRecruitViewJumper();
            return UIToastJumper(Format(Lang::GetString("w10023"), unlocks.GetNewUnlockLevel(EnumUnlockType::YX)));
        case TagHeroUpgrade:
        case TagHeroPromote:
            if (!hasHeroes || !Systems().Hero()) return NoneJumper();
            // Opens the view right away, before the caller starts the returned jump, which itself
            // only points at the hero button.
            Systems().Hero()->ShowHeroView();
            return HeroViewJumper();
    }
    // Reached by a type that the switch doesn't name; GetJumperFromMannual throws in that case.
    return {};
}

std::optional<QuestJumper> QuestGoSpec::GetJumperFromMannual(const New_Solider_ManualConfigLine& entry) {
    using enum EnumManualCellType;
    // The cast accepts any number from the table. One outside 1 to 7 matches no case and ends at
    // the throw below.
    switch (static_cast<EnumManualCellType>(entry.Type)) {
        case Building: return BuildJumper(static_cast<EnumBuildingType>(entry.Param1), EnumQuestType2::UPGRADE);
        case Massif: return OpenUnBuyTileJumper();
        case UIButton: return NoneJumper();
        case RtsBoss: return RTSJumper(EnumRTSJumperType::RTSWorldBoss);
        case MilitaryCamp:
            if (HighestOwn(EnumBuildingType::BARRACK1))
                return BuildJumper(EnumBuildingType::BARRACK1, EnumQuestType2::UPGRADE);
            return UIToastJumper(Lang::GetString("newsolidermanual_no_barrack"));
        case Science:
        case FuncBuilding: return Unbuilt(), std::nullopt;
    }
    throw std::out_of_range("An entry of the manual has an unknown type.");
}
