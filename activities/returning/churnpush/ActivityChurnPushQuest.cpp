/*
 * Welcomes a returning player once and runs his missions. The login data queues the welcome, and
 * its window leads to the event's page. The page requests the missions; OnData stores them, sets
 * the dot and raises QuestsChanged. A claim ends in the same request, so the list and the dot
 * follow the server's answer.
 */
#include "activities/returning/churnpush/ActivityChurnPushQuest.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/returning/churnpush/ActivityChurnPushQuestView.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "settings/rating/RateAppTipView.h"
#include "ui/ViewParts.h"
#include "ui/core/UILoginAutoPopManager.h"

namespace ChurnPush {

ACTIVITY_MAKER(ActivityChurnPushQuest, ActivityChurnPushQuestView)

// ---- the welcome ----

void ActivityChurnPushDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("is_first", mIsFirstVisit);
    if (mIsFirstVisit)
        UIManager::AutoPopManager().AddPop({EnumPopType::ChurnActGuide,
                                            AfterPerLogin,
                                            {this, &ActivityChurnPushDataCom::ShowPopupView},
                                            {this, &ActivityChurnPushDataCom::IsAutoPopup}});
}

bool ActivityChurnPushDataCom::IsAutoPopup() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Tests the flag again, because ShowPopupView clears it. The bounds are exclusive: he isn't
    // welcomed in the very second of the start or the end.
    return mIsFirstVisit && StartTime < now && now < EndTime;
}

// The window that asks for a rating also serves as the welcome.
void ActivityChurnPushDataCom::ShowPopupView() {
    // Reads and clears the flag in one step, so a second call returns here and the welcome opens
    // once for each time the login data sets it.
    if (!std::exchange(mIsFirstVisit, false)) return;
    const auto showQuests = [] { Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventChurnPushQuest); };
    const auto onConfirm = [showQuests] {
        // The missions open even if no welcome is found on top.
        if (const Ptr<RateAppTipView> welcome = TopAlert<RateAppTipView>()) welcome->CloseAlert();
        showQuests();
    };
    const Ptr<UIAlertView> alert =
        RateAppTipView::Open(EnumScoreType::CHURN_ACT_ENTER, onConfirm, /*isWelcome=*/true)->Alert();
    // With the back key off, the ways out set up here, the confirm button and a click on the
    // background, both show him the missions.
    alert->SetKeyBackEnable(false);
    alert->SetClickBGAction(showQuests);
}

// ---- the missions ----

void ActivityChurnPushQuestItemModel::Go() const {
    // A login mission has no place to lead to: he can only come back another day, so he is told
    // that. The other types go where MissionModel sends them.
    const bool isJustLogin = ActivitySevendayTrainGotoType(Type) == ActivitySevendayTrainGotoType::CONTINUOS_LOGIN;
    if (isJustLogin) return TellToComeTomorrow(*GetActivity<ActivityChurnPushQuest>());
    MissionModel::Go();
}

std::string ActivityChurnPushQuest::GetTipStr() { return Lang::GetString(163943); }  // "Finish a task and claim its..."

void ActivityChurnPushQuest::GetChurnPushQuestPanelData() {
    Request("back.flow.panel").Loading().Send({this, &ActivityChurnPushQuest::OnData});
}

void ActivityChurnPushQuest::OnData(const SFSObject& reply) {
    reply.Read("mission_infos", QuestLists);
    // Set anew from the whole list, so the dot also goes out once the last reward is claimed; an
    // empty list gives false.
    BoolNotify().SetValue(std::ranges::any_of(QuestLists, &ActivityChurnPushQuestItemModel::CanReceive));
    QuestsChanged.OnNext();
}

void ActivityChurnPushQuest::GetChurnPushQuestRewards(const ActivityChurnPushQuestItemModel& quest) {
    Request("back.flow.mission.reward")
        .PutUtfString("id", quest.Id)
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityChurnPushQuest::GetChurnPushQuestPanelData},
                        EnumRewardAlertType::ShowRewardList));
}

}  // namespace ChurnPush
