#pragma once
// Which jump leads to where a task is done. None: there is no way.

#include <optional>

#include "engine/core/Unbuilt.h"
#include "progression/quests/QuestJumpers.h"

class QuestModel;
struct New_Solider_ManualConfigLine;
enum class FightEnhanceType;

namespace QuestGoSpec {

inline std::optional<QuestJumper> GetQuestJumper(int32_t jumpId, int32_t param) { return Unbuilt(), std::nullopt; }
inline std::optional<QuestJumper> GetQuestJumper(const QuestModel& quest) { return Unbuilt(), std::nullopt; }
std::optional<QuestJumper> GetJumperFromMannual(const New_Solider_ManualConfigLine& entry);
std::optional<QuestJumper> GetQuestJumperFromPlayerPower(FightEnhanceType type);
QuestJumper GetRecommendBuildJumper(
    EnumQuestType2 btnEntryType);  // what a quest wants built, or else any idle building

}  // namespace QuestGoSpec
