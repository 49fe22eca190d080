/*
 * Loads a list of everyday tasks for one event type, claims their rewards and keeps the red dot
 * right. A request leads to OnData, which builds a new model, updates the dot and then tells the
 * page. After a claim the whole list is asked for again, so task states are not patched here.
 * Requests and pushes carry the event type, because several of these events can run side by side.
 */
#include "activities/tasks/dailywelfare/EveryDayWelfareActivity.h"

#include "activities/common/tasks/ActivityTaskTitles.h"
#include "activities/tasks/dailywelfare/ActivityEveryDayWelfareView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"

namespace DailyWelfare {

// The first of the events uses its festival's picture.
class EveryDayWelfareActivity1 : public EveryDayWelfareActivity {
public:
    // The view finds a festival's poster by casting the info to this type, so the event must be
    // made with it.
    explicit EveryDayWelfareActivity1(const ActivityContext& context)
        : EveryDayWelfareActivity(context, &MakeActivityInfo<SkinActivityInfoV2>) {}
};

ACTIVITY_MAKER(EveryDayWelfareActivity1)
ACTIVITY_MAKER(EveryDayWelfareActivity)

// ---- models ----

void ActivityEveryDayWelfareRewardItemData::ParseFrom(const SFSObject& data) {
    data.Take("mid", JumpID).Take("id", TaskID).Take("p1", Param1).Take("p2", Param2);
    data.Take("tp", TargetProgress).Take("np", CurProgress).Take("r", HasRecieved);
    // The state is first worked out from the numbers: 49 of 50 can't be claimed yet, 50 of 50 can.
    // A reward already received overrides that, and a state sent by the server has the last word,
    // so the order of these steps matters.
    State = CurProgress < TargetProgress ? CantRecieve : CanRecieve;
    if (HasRecieved) State = HasRecieve;
    data.Take("state", State);  // not every reply has it
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

std::string ActivityEveryDayWelfareRewardItemData::AdapterTips() const {
    return Format(GetActivityTaskTitle(JumpID), Param1, Param2);
}

std::string ActivityEveryDayWelfareRewardItemData::AdapterProgressValue() const {
    return Format("{0}/{1}", CurProgress, TargetProgress);
}

EnumActivityRewardItemStatusType ActivityEveryDayWelfareRewardItemData::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    // Whatever is neither claimable nor claimed counts as still to be done, None included.
    if (State == CanRecieve) return GetType;
    return State == HasRecieve ? HasGetType : EnableType;
}

void ActivityEveryDayWelfareModel::ParseFrom(const SFSObject& data) {
    data.Take("ns", CurStage).Take("ms", MaxStage).Take("list", RewardItemList);
}

RefList<ActivityEveryDayWelfareRewardItemData> ActivityEveryDayWelfareModel::ShownTasks() const {
    using enum ActivityEveryDayWelfareRewardItemData::ActivityEveryDayWelfareState;
    // The filter works on a copy of the list, so the model keeps the tasks that the page leaves
    // out.
    auto tasks = RewardItemList;
    // Drops tasks without a state as well as values beyond the known ones; 1 to 3 remain.
    std::erase_if(tasks, [](const auto& task) { return task->State <= None || task->State > HasRecieve; });
    return ClaimableFirst(tasks);
}

bool ActivityEveryDayWelfareModel::HasReward() const {
    return std::ranges::any_of(RewardItemList, &ActivityEveryDayWelfareRewardItemData::CanReceive);
}

// ---- the event ----

Ref<UIItem> EveryDayWelfareActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    const auto page = Make<ActivityEveryDayWelfareView>(this);
    container.AddSubItemInstanceToNode(page, parent);
    return page;
}

void EveryDayWelfareActivity::OnAddPushCommandHandler() {
    const auto onPush = [this](const SFSObject& push) {
        // The push has one name for all these events, so each compares the type and ignores news
        // meant for another.
        if (push.EnsureGetInt("type") == static_cast<int32_t>(ActivityType())) TellNews();
    };
    AddPushHandler("push.daily.welfare.bulb", {this, onPush});
}

Command EveryDayWelfareActivity::InfoRequest() {
    return Request("daily.welfare.info").PutInt("type", static_cast<int32_t>(ActivityType()));
}

Command EveryDayWelfareActivity::RewardRequest(int32_t taskId) {
    return Request("daily.welfare.reward").PutInt("type", static_cast<int32_t>(ActivityType())).PutInt("id", taskId);
}

void EveryDayWelfareActivity::SendGetData() { InfoRequest().Loading().Send({this, &EveryDayWelfareActivity::OnData}); }

// No waiting screen is needed: the list sends one claim after the other.
void EveryDayWelfareActivity::SendReward(const ActivityEveryDayWelfareRewardItemData& task) {
    RewardRequest(task.TaskID).Send(Rewarding("reward", {this, &EveryDayWelfareActivity::SendGetData}, mRewardAlert));
}

void EveryDayWelfareActivity::OnData(const SFSObject& reply) {
    // A new model for each reply keeps nothing from the day before, such as a stage count that the
    // reply no longer has.
    Model = Make<ActivityEveryDayWelfareModel>();
    Model->ParseFrom(reply);
    // The dot is set before the page is told, so listeners see a dot and a model that agree.
    BoolNotify().SetValue(Model->HasReward());
    ModelChanged.OnNext();
}

}  // namespace DailyWelfare
