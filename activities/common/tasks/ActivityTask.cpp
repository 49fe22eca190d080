/*
 * Turns three forms of task data from the server into what a task row shows, and leads to where a
 * task is done. Each model parses its own fields and maps its state to the row's common status
 * type. That status decides what a press does: ClaimOrGo claims at GetType and calls Go in any
 * other state. The models number their states differently, so a raw status means nothing outside
 * its own model.
 */
#include "activities/common/tasks/ActivityTask.h"

#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Log.h"
#include "engine/text/Parse.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "ui/core/UIManager.h"
#include "ui/style/Amounts.h"

void GoToTask(int32_t jumpId, int32_t param) {
    const QuestGoSpec::Jump jump = QuestGoSpec::GetQuestJumper(jumpId, param);
    if (!jump) return Log::Info("There is no way to the task's place now: {0}", jumpId);  // mostly he has been told why
    UIManager::BackToUIMain();
    jump->Goto();
}

// The main screen first, as some ways open their page while they are looked up. The parameters are copies, as the task
// may end with its page.
void GoToTaskOfType(ActivitySevendayTrainGotoType type, std::vector<std::string> params) {
    // This closes the windows even if no jump is found afterwards.
    UIManager::BackToUIMain();
    if (const QuestGoSpec::Jump jump = QuestGoSpec::DoJump(type, params)) jump->Goto();
}

// ---- a goal, and a jump ----

void GoalTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("g_c", TargetNum).Take("f_c", CurNum).Take("type", JumpType);
    data.Take("jump_para", JumpParam).Take("r", GetReward).Take("des", Des).Read("dr", EveryDayReset);
    if (data.ContainsKey("con")) {
        // Needs TargetNum, so "g_c" has to be read before. A goal of 5 with "con" [3, "a"] gives
        // {"5", "3", "a"}. The list is built anew, so parsing again doesn't append to it; without
        // "con" the former one stays.
        Params = {std::to_string(TargetNum)};
        for (const SFSValue& param : data.GetData("con").Elements()) Params.push_back(param.ToUtfString());
    }
    RewardInfoList = RewardsIn(data);
}

// ParseFrom calls this last, so an override can already use the other fields.
ItemPresenterInfoList GoalTaskModel::RewardsIn(const SFSObject& data) const {
    return RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

// Only tasks with "con" are about one thing, such as a building, to which the jump leads.
std::vector<std::string> GoalTaskModel::JumpParams() const {
    return Params.empty() ? std::vector<std::string>() : std::vector{JumpParam};
}

void GoalTaskModel::Go() const { GoToTaskOfType(ActivitySevendayTrainGotoType{JumpType}, JumpParams()); }

std::string GoalTaskModel::AdapterTips() const {
    const std::string text = QuestGoSpec::GetQusetDes(Des, JumpType, Params, JumpParam);
    // "Daily:"
    return EveryDayReset ? Format("<color=#FFFF00>{0}</color> {1}", Lang::GetString("toy_printer_5"), text) : text;
}

std::string GoalTaskModel::AdapterProgressDesc() const { return Lang::GetString(Lang::Progress); }
std::string GoalTaskModel::AdapterProgressValue() const { return Format("{0}/{1}", CurNum, TargetNum); }

EnumActivityRewardItemStatusType GoalTaskModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    // The goal is checked before the claim: 4 of 5 is still under way even if GetReward is set,
    // and 5 of 5 is claimable until it is.
    if (!Complete()) return EnableType;
    return GetReward ? HasGetType : GetType;
}

// ---- a progress, and a status ----

void StatusTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("param", Params);
    data.Take("execution", TargetProgress).Take("progress", CurProgress).Take("status", Status);
}

std::string StatusTaskModel::AdapterTips() const { return FormatWith(Lang::GetString(DescKey), Params); }

std::string StatusTaskModel::AdapterProgressValue() const { return Format("{0}/{1}", CurProgress, TargetProgress); }

// Whatever is neither 1 nor 2, such as the initial 0, counts as still to be done, and its button
// leads there.
EnumActivityRewardItemStatusType StatusTaskModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    switch (Status) {
        case Claimable: return GetType;
        case Claimed: return HasGetType;
        default: return EnableType;
    }
}

// ---- missions ----

void MissionModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("progress", CurProgress).Take("accomplish", TotalProgress);
    data.Read("reward_status", Status).Take("desc", Desc).Take("type", Type);  // a missing status is 0: can be claimed
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

// The jump comes first, unlike in GoToTaskOfType: some missions have none, and their page stays.
void MissionModel::Go() const {
    const QuestGoSpec::Jump jump = QuestGoSpec::DoJump(ActivitySevendayTrainGotoType(Type));
    if (!jump) return;
    UIManager::BackToUIMain();
    jump->Goto();
}

// As numbers 9 comes before 10, which as texts would be the other way round. An id that is no
// number gives 0.
int64_t MissionModel::Number() const { return NumberOrZero<int64_t>(Id); }

// "key|5|a" fills the key's text with 5 and "a", while a bare "key" gets TotalProgress as its only
// argument. The parts are views into Desc, which must not change while they are in use.
std::string MissionModel::AdapterTips() const {
    if (Desc.empty()) return "";
    const std::vector<std::string_view> parts = Split(Desc, '|');
    const std::string text = Lang::GetString(std::string(parts[0]));
    if (parts.size() == 1) return Format(text, TotalProgress);
    std::vector<FormatArgument> arguments;
    for (size_t i = 1; i < parts.size(); ++i) arguments.push_back(AsNumber(parts[i]));
    return FormatList(text, arguments);
}

std::string MissionModel::AdapterProgressValue() const { return Format("{0}/{1}", CurProgress, TotalProgress); }

// Here 0 is claimable, unlike in StatusTaskModel. The initial -1 and unknown states give
// DisableType, so a mission that was never parsed can't be claimed.
EnumActivityRewardItemStatusType MissionModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    switch (Status) {
        case Claimable: return GetType;
        case UnderWay: return EnableType;
        case Claimed: return HasGetType;
        default: return DisableType;
    }
}

// Only DisableType is replaced, so claimable, running and claimed missions look as in the base.
// None isn't GetType either, so a press goes to the game and claims nothing.
EnumActivityRewardItemStatusType GameMissionModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    const EnumActivityRewardItemStatusType type = MissionModel::AdapterStatusType();
    return type == DisableType ? None : type;
}
