#include "login/PreLoginChecks.h"

#include <chrono>

#include "config/combat/HeroSkillTables.h"
#include "config/combat/HeroTables.h"
#include "config/combat/PlaneTables.h"
#include "config/general/BuildingTables.h"
#include "config/general/GoodsTables.h"
#include "config/general/PlayerTables.h"
#include "config/general/QuestTables.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/time/Timer.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "login/legal/LegalCheckers.h"

void PreLoginCheckerController::OnLoaded() {
    RegisterChecker(Make<GlacierAccountLoginChecker>());
    // Nobody else asks for these consents. Both pass at once unless the server or the store demands them.
    RegisterChecker(Make<JpLawChecker>());
    RegisterChecker(Make<GDPRChecker>());
}

EnumPreLoginCheckResult PreLoginCheckerController::CheckingRoutine() {
    for (const Ref<IPreLoginChecker>& checker : mCheckers)
        if (EnumPreLoginCheckResult result = checker->CheckingRoutine(); result != EnumPreLoginCheckResult::Passed)
            return result;
    return EnumPreLoginCheckResult::Passed;
}

namespace {

// Every table is read when somebody needs it. Reading these early only saves the first scenes a wait.
constexpr void (*firstTables[])() = {
    Skill_BaseConfig::StaticLoadAndBuild, GoodsConfig::StaticLoadAndBuild, QuestConfig::StaticLoad,
    LorddetailsConfig::StaticLoad,        Hero_SkillConfig::StaticLoad,    BuildingConfig::StaticLoad,
    Tetris_MaterialConfig::StaticLoad,    HeroDynamicConfig::StaticLoad,
};
Slot<size_t> nextTable;

void PriorPreLoadConfig(std::chrono::milliseconds idleLoadTime) {
    using Watch = std::chrono::steady_clock;
    auto end = Watch::now() + idleLoadTime;
    while (*nextTable < std::size(firstTables) && Watch::now() < end) {
        const auto readTable = firstTables[*nextTable];
        ++*nextTable;
        Guard("reading a table early", readTable);
    }
}

}  // namespace

void DBConfigLoader::PreLoadInSplashInNextFrame() {
    Timer::Post([] { PriorPreLoadConfig(std::chrono::milliseconds(2500)); });
}
void DBConfigLoader::PreLoadDbWhenIdle() { PriorPreLoadConfig(std::chrono::milliseconds(20)); }

// The 0 stands for a second count, which readers of the reports expect.
std::string DBConfigLoader::DumpPreLoadInfo() {
    return Format("{0}/{1}_0/{2}", *nextTable, std::size(firstTables), ConfigLoader::ConfigCount());
}
