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
void GoByMainScreen(ActivitySevendayTrainGotoType type, std::vector<std::string> params) {
    UIManager::BackToUIMain();
    if (const QuestGoSpec::Jump jump = QuestGoSpec::DoJump(type, params)) jump->Goto();
}

// ---- a goal, and a jump ----

void GoalTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("g_c", TargetNum).Take("f_c", CurNum).Take("type", JumpType);
    data.Take("jump_para", JumpParam).Take("r", GetReward).Take("des", Des).Read("dr", EveryDayReset);
    if (data.ContainsKey("con")) {
        Params = {std::to_string(TargetNum)};
        for (const SFSValue& param : data.GetData("con").Elements()) Params.push_back(param.ToUtfString());
    }
    RewardInfoList = RewardsIn(data);
}

ItemPresenterInfoList GoalTaskModel::RewardsIn(const SFSObject& data) const {
    return RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

std::vector<std::string> GoalTaskModel::JumpParams() const {
    return Params.empty() ? std::vector<std::string>() : std::vector{JumpParam};
}

void GoalTaskModel::Go() const { GoByMainScreen(ActivitySevendayTrainGotoType{JumpType}, JumpParams()); }

std::string GoalTaskModel::AdapterTips() const {
    const std::string text = QuestGoSpec::GetQusetDes(Des, JumpType, Params, JumpParam);
    // "Daily:"
    return EveryDayReset ? Format("<color=#FFFF00>{0}</color> {1}", Lang::GetString("toy_printer_5"), text) : text;
}

std::string GoalTaskModel::AdapterProgressDesc() const { return Lang::GetString(Lang::Progress); }
std::string GoalTaskModel::AdapterProgressValue() const { return Format("{0}/{1}", CurNum, TargetNum); }

EnumActivityRewardItemStatusType GoalTaskModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    if (!Complete()) return EnableType;
    return GetReward ? HasGetType : GetType;
}

// ---- a progress, and a status ----

void StatusTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("param", Params);
    data.Take("execution", TargetProgress).Take("progress", CurProgress).Take("status", Status);
}

std::string StatusTaskModel::AdapterTips() const {
    const std::string text = Lang::GetString(DescKey);
    switch (Params.size()) {
        case 1: return Format(text, Params[0]);
        case 2: return Format(text, Params[0], Params[1]);
        case 3: return Format(text, Params[0], Params[1], Params[2]);
        default: return text;
    }
}

std::string StatusTaskModel::AdapterProgressValue() const { return Format("{0}/{1}", CurProgress, TargetProgress); }

EnumActivityRewardItemStatusType StatusTaskModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    switch (Status) {
        case 1: return GetType;
        case 2: return HasGetType;
        default: return EnableType;
    }
}

// ---- missions ----

void MissionModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("progress", CurProgress).Take("accomplish", TotalProgress);
    data.Read("reward_status", Status).Take("desc", Desc).Take("type", Type);  // without a state it can be claimed
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

void MissionModel::Go() const {
    const QuestGoSpec::Jump jump = QuestGoSpec::DoJump(ActivitySevendayTrainGotoType(Type));
    if (!jump) return;
    UIManager::BackToUIMain();
    jump->Goto();
}

int64_t MissionModel::Number() const { return NumberOrZero<int64_t>(Id); }

std::string MissionModel::AdapterTips() const {
    const std::vector<std::string_view> parts = Split(Desc, '|');
    const std::string text = Desc.empty() ? "" : Lang::GetString(std::string(parts[0]));
    switch (parts.size()) {
        case 1: return Format(text, TotalProgress);
        case 2: return Format(text, AsNumber(parts[1]));
        case 3: return Format(text, AsNumber(parts[1]), AsNumber(parts[2]));
        case 4: return Format(text, AsNumber(parts[1]), AsNumber(parts[2]), AsNumber(parts[3]));
        default: return text;
    }
}

std::string MissionModel::AdapterProgressValue() const { return Format("{0}/{1}", CurProgress, TotalProgress); }

EnumActivityRewardItemStatusType MissionModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    switch (Status) {
        case 0: return GetType;
        case 1: return EnableType;
        case 2: return HasGetType;
        default: return DisableType;
    }
}

EnumActivityRewardItemStatusType GameMissionModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    const EnumActivityRewardItemStatusType type = MissionModel::AdapterStatusType();
    return type == DisableType ? None : type;
}
