#pragma once
// Finds the jump to the place where a task is done. There is none if the caller has nothing left to do: either the
// player can't go there, and has been told why if he can change that; or a window has opened, or will once the server
// answers.

#include <optional>
#include <vector>

#include "progression/quests/jumps/QuestJumpers.h"

class AllianceTaskModel;
struct New_Daily_QuestConfigLine;
struct New_Solider_ManualConfigLine;
struct QuestConfigLine;
enum class ActivitySevendayTrainGotoType : int32_t;  // ActivityTaskTypes.h
enum class FightEnhanceType;

namespace QuestGoSpec {

using Jump = std::optional<QuestJumper>;

QuestJumper GetQuestJumper(const QuestConfigLine& config);
Jump GetQuestJumper(int32_t jumpId, int32_t param);  // of an event's task
QuestJumper GetDailyQuestJumper(const New_Daily_QuestConfigLine& config);
Jump GetAllianceTaskQuestJumper(const AllianceTaskModel& task);
Jump GetJumperFromMannual(const New_Solider_ManualConfigLine& entry);
Jump GetQuestJumperFromPlayerPower(FightEnhanceType type);
// To what a quest wants built, or else to any idle building, in whose menu the hand shows the entry for `purpose`.
QuestJumper GetRecommendBuildJumper(EnumQuestType2 purpose);

// ---- tasks of events that state their kind (ActivityTaskJumps.cpp). Most have one parameter, or none ----
Jump DoJump(ActivitySevendayTrainGotoType type, const std::vector<std::string>& param = {});
// The task's text, filled in, such as "Raise Helicopter Base to level 18". `Des` is the text's key.
std::string GetQusetDes(const std::string& Des, int32_t JumpType, const std::vector<std::string>& Params,
                        const std::string& JumpParam);

// ---- shared by several of these ----
Jump TrainIn(EnumBuildingType barracks);
Jump FindLargeMonster(int32_t level = 1);
QuestJumper BackToTheCity();

}  // namespace QuestGoSpec
