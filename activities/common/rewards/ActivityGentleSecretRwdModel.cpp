/*
 * Reads a task from the server and gives its row the text, goal, progress, button and status. Type
 * decides what Para2 refers to, where Go leads and how the goal is worded; State decides whether
 * the reward is still out of reach, can be claimed or has been. The server's values are kept as
 * they came, and the texts are made from them on request.
 */
#include "activities/common/rewards/ActivityGentleSecretRwdModel.h"

#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/combat/MonsterTables.h"
#include "config/general/BuildingTables.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "progression/quests/jumps/QuestSubjects.h"
#include "ui/core/UIManager.h"

namespace {

using SecretGoto = ActivitySevendayTrainGotoType;

std::string BuildingName(const std::string& id) {  // he may not have it yet
    // An id that the table lacks gives an empty name, which AdapterTips then shows without colour
    // tags.
    const auto row = BuildingConfig::GetDataById(TypeExtension::ToInt(id));
    return row ? Lang::GetString(row->Name) : "";
}

std::string MonsterWithLevel(const std::string& id) {
    const auto row = Field_Monster_FancyConfig::GetDataById(TypeExtension::ToInt(id));
    return row ? Lang::GetString(row->Name) + " " + Lang::GetString("activity_build_class", row->Level) : "";
}

// Para2 is the id of a building, a monster or an event, depending on the type. Other types have no
// subject to name.
std::string SubjectOf(SecretGoto type, const std::string& id) {
    switch (type) {
        case SecretGoto::UPGRADE_SPECIAL_BUILDING: return BuildingName(id);
        case SecretGoto::ATTACK_SPECIAL_FIELD_MONSTER: return MonsterWithLevel(id);
        case SecretGoto::ACTIVITY_SCORE:
        case SecretGoto::ACTIVITY_REWARD: return QuestSubjects::Event(id);
        default: return "";
    }
}

}  // namespace

void ActivityGentleSecretRwdModel::ParseFrom(const SFSObject& data) {
    data.Read("id", Id).Read("type", Type).Read("cur_n", CurN).Read("n", TotalN);
    data.Read("na", Name).Read("para2", Para2).Read("sa", State).Read("p", Points);
    RewardInfoList = RewardItemFactory::CreateRewardItems(data.GetSFSArray("rwd"));
    // The points become an ordinary item at the front. The list is built anew just above, so
    // parsing again does not add them twice.
    if (Points > 0)
        RewardInfoList.insert(RewardInfoList.begin(), RewardItemFactory::CreateRewardItem(PointsKind, Points, ""));
}

int32_t ActivityGentleSecretRwdModel::Number() const { return TypeExtension::ToInt(Id); }

void ActivityGentleSecretRwdModel::Go() const {
    // The jump is looked up before any window is left, so a task that leads nowhere keeps the
    // player where he is.
    const QuestGoSpec::Jump jump = QuestGoSpec::DoJump(SecretGoto(Type), {Para2});
    if (!jump) return;
    UIManager::BackToUIMain();
    jump->Goto();
}

// Keeps {0} in the text, as the place of the goal.
std::string ActivityGentleSecretRwdModel::AdapterTips() const {
    const std::string subject = SubjectOf(SecretGoto(Type), Para2);
    // The placeholder is passed as its own value, so it survives for the goal to be filled in
    // later.
    return Lang::GetString(Name, "{0}", subject.empty() ? "" : "<color=#B1FFAEFF>" + subject + "</color>");
}

std::string ActivityGentleSecretRwdModel::AdapterTipsValue() const {
    const SecretGoto type{Type};
    // For these types the goal is shown as a word instead of the number TotalN.
    const bool isLuck = type == SecretGoto::DAILY_LUCK || type == SecretGoto::RTS_PERSONAL_BOSS;
    return isLuck ? Lang::GetString(164773) : std::to_string(TotalN);  // "Lottery"
}

// Not capped: 12 done of 10 reads "12/10".
std::string ActivityGentleSecretRwdModel::AdapterProgressValue() const { return Format("{0}/{1}", CurN, TotalN); }

std::string ActivityGentleSecretRwdModel::AdapterButtonName() const {
    return CanReceive() ? Lang::GetString(Lang::ClaimIt) : ActivityTask::AdapterButtonName();
}

EnumActivityRewardItemStatusType ActivityGentleSecretRwdModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    const SecretGoto type{Type};
    // State comes from the server as a plain number, so an unknown one ends in None.
    switch (State) {
        case CantReceive:  // there is nowhere to go for a login
            return type == SecretGoto::LOGIN_TIMES || type == SecretGoto::LOGIN_TOTAL_MINUTE ? DisableType : EnableType;
        case CanReceiveIt: return GetType;
        case Received: return HasGetType;
        default: return None;
    }
}
