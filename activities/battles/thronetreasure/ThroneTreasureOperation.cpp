/*
 * Keeps the server's schedule of chests and works out from world time which one is current or
 * next. Login data, a renewal and a push each fill the same Model. An entry holds only its show
 * time; the wait and claim times belong to the whole plan, and WindowOf joins them. The alert asks
 * the Model again every second, so it turns from waiting to open and closes by itself. The free
 * functions at the end answer other features from the same Model, and give nothing while there is
 * no event or plan.
 */
#include "activities/battles/thronetreasure/ThroneTreasureOperation.h"

#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/timerwd/TimeRwdViews.h"
#include "app/notifications/NotificationSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/time/Timer.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemCards.h"

namespace ThroneTreasure {

ACTIVITY_MAKER(ThroneTreasureOperation)

// ---- models ----

void PlanListModel::ParseFrom(const SFSObject& data) {
    data.Take("text_id", TextId).Take("num", Num).Take("id", Id).Take("type", Type).TakeSeconds("show_time", ShowTime);
}

Ref<ItemPresenterInfo> PlanListModel::Reward() const {
    return RewardItemFactory::CreateRewardItem(EnumRewardType{Type}, Num, Id);
}

void ThroneTreasureModel::ParseFrom(const SFSObject& data) {
    data.Take("reward_time", RewardTime).Take("wait_time", WaitTime).Take("plan_list", PlanList);
}

// An entry is current while it waits as well as while it can be claimed. With ShowTime 1000,
// WaitTime 300 and RewardTime 600 it is returned from 1000 to 1899, and can be claimed from 1300.
Ptr<PlanListModel> ThroneTreasureModel::GetCurrentReward() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    Ptr<PlanListModel> current;
    // The loop doesn't stop at the first hit, so where windows overlap the later entry replaces
    // the earlier one.
    for (const Ref<PlanListModel>& entry : PlanList)
        if (entry->ShowTime <= now && now < WindowOf(*entry).Closes()) current = entry;
    return current;
}

Ptr<PlanListModel> ThroneTreasureModel::GetNextReward() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Takes the first hit, which is the nearest chest only because the list is ordered by time. An
    // entry whose ShowTime is exactly now already counts as current, not as next.
    const auto next = std::ranges::find_if(PlanList, [now](const auto& entry) { return entry->ShowTime > now; });
    return next == PlanList.end() ? nullptr : next->Raw();
}

// ---- the event ----

void ThroneTreasureOperation::OnParseInitData(const SFSObject& data) {
    const SFSObject plan = data.GetSFSObject("throne_treasure2");
    // Without a plan in the data the Model stays as it was, which at login means that there is
    // none.
    if (!plan) return;
    if (!Model) Model.emplace();
    Model->ParseFrom(plan);
    ScheduleReminders();
}

// Without a plan no chest comes.
void ThroneTreasureOperation::OnRenewInitData(const SFSObject& data) {
    // Cleared beforehand, because OnParseInitData returns early when the data holds no plan and
    // would leave the old chests standing. The Model itself remains, so HasPlan stays true with an
    // empty list.
    if (Model) Model->PlanList.clear();
    OnParseInitData(data);
}

void ThroneTreasureOperation::OnAddPushCommandHandler() {
    // Here the plan is the message itself; at login it lies under a key of its own.
    const auto onPush = [this](const SFSObject& plan) {
        if (!Model) Model.emplace();
        Model->PlanList.clear();  // a push without a list means that no chest comes
        Model->ParseFrom(plan);
    };
    AddPushHandler("push.throne.treasure2", {this, onPush});
}

// Needs a Model, which is read without a check; OnParseInitData calls this only after filling it.
void ThroneTreasureOperation::ScheduleReminders() const {
    constexpr int32_t firstReminder = 1021, reminders = 3, firstText = 10023;
    NotifyCtrl& notify = Systems().Notification()->GetNotifyCtrl();
    // Goes through all three reminder slots even if the plan is shorter, so that a slot left over
    // from a longer plan is cancelled too. Slot i belongs to the entry at index i and has the id
    // 1021 + i.
    for (int32_t i = 0; i < reminders; ++i) {
        const NotifyId reminder = NotifyIdProviderFactory::RewardIdProvider(firstReminder + i);
        notify.CancelNotify(reminder.id);
        if (i >= std::ssize(Model->PlanList)) continue;
        const PlanListModel& entry = *Model->PlanList[i];
        // Counts to the moment when the chest can be claimed, not to when it appears. With
        // ShowTime 1000, WaitTime 300 and now 1100, the reminder is due in 200 seconds.
        const int64_t left = Model->WindowOf(entry).Opens() - TimeHelper::GetWorldTimestampInSec();
        // This chest is open already or over, so there is nothing left to remind of.
        if (left <= 0) continue;
        // Else "w10024" and the following: "The king opens his treasure. Take your part of it!"
        const std::string text =
            entry.TextId < 1 ? "kingdomgiftsendmessage" : "w" + std::to_string(firstText + entry.TextId);
        // A TextId of 3 gives the key "w10026"; one below 1 has no text of its own and gets the
        // general message.
        notify.SendNotification(reminder, Lang::GetString(text), left);
    }
}

void ThroneTreasureOperation::SendClickCommand() { Request("throne.treasure2.click").Send(); }

// Nothing is taken out of PlanList here. The chest stays current until its window ends or a new
// plan comes without it.
void ThroneTreasureOperation::SendGetRewardCommand(const PlanListModel& entry) {
    Request("throne.treasure2.get")
        .PutUtfString("id", entry.Id)
        .PutInt("num", entry.Num)
        .Waiting()
        .Send(Rewarding("reward_array"));
}

// ---- the chest ----

namespace {

// The alert for the current chest, with a waiting and an open state. It reads the operation and
// its Model without checks, so it must be opened through ShowChest, which first makes sure that
// there is a current chest.
class ThroneTreasureView : public UIAlertBody {
public:
    ThroneTreasureView() : mOperation(GetActivity<ThroneTreasureOperation>()) {}

private:
    void OnBind(Binder& node) override {
        node("mRewardNum", mRewardText)("mTips", mTips)("mTime", mTimeLeft)("mSprNode", mReward);
        node("mBtn", mButton, &ThroneTreasureView::Claim);
    }

    void OnInitializeComponent() override {
        mOperation->SendClickCommand();
        Timer::Every(1, {this, &ThroneTreasureView::ShowTimeLeft}).AddTo(Disposables());
        // Draws the waiting state by hand: ShowTimeLeft calls ShowState only on a change, and
        // mShowsOpenChest starts as false, so a waiting chest would otherwise get no texts.
        ShowState(/*canClaim=*/false);
        // Run at once, so that the time, and the open state if it is due, don't wait for the
        // timer.
        ShowTimeLeft();
    }

    void ShowTimeLeft() {
        const Ptr<PlanListModel> entry = mOperation->Model->GetCurrentReward();
        // The window has ended or the chest has left the plan while he was looking.
        if (!entry) return CloseAlert();
        const Window window = mOperation->Model->WindowOf(*entry);
        const int64_t now = TimeHelper::GetWorldTimestampInSec();
        // Before opening, the time shown runs to Opens, afterwards to Closes. With 1300 and 1900
        // it shows 60 seconds at 1240 and 600 at 1300. The difference is at most WaitTime or
        // RewardTime, so it fits the cast to 32 bits.
        const bool canClaim = now >= window.Opens();
        if (canClaim != mShowsOpenChest) ShowState(canClaim);
        mTimeLeft->SetText(TimeHelper::GetFullTimeStringBySeconds(
            static_cast<int32_t>((canClaim ? window.Closes() : window.Opens()) - now)));
    }

    void ShowState(bool canClaim) {
        mShowsOpenChest = canClaim;
        // "The chest is open. Take what is in it before...", "The throne sends a chest. It opens in a moment."
        mTips->SetText(Lang::GetString(canClaim ? 251021 : 251022));
        mButton->SetButtonText(Lang::GetString(canClaim ? "163189" : "sc_unlock_text7"));  // "Claim", "Confirm"
        for (const Ref<StyledText>& text : {mTips, mTimeLeft}) text->SetColorOverride(WarnIf(canClaim));
        mReward->SetActive(canClaim);
        mRewardText->SetActive(canClaim);
        const Ptr<PlanListModel> entry = mOperation->Model->GetCurrentReward();
        // The reward is filled in only for an open chest; while waiting, its nodes have just been
        // hidden.
        if (!canClaim || !entry) return;
        const Ref<ItemPresenterInfo> reward = entry->Reward();
        if (!reward) return;
        mReward->SetRewards({reward});
        // Cards() has a front because exactly one reward was set in the line before.
        mReward->Cards().front()->SetNumberVisible(false);  // it is in the text below
        mRewardText->SetText(Format("{0} X {1}", reward->Name(), entry->Num));
    }

    void Claim() {
        const Ptr<PlanListModel> entry = mOperation->Model->GetCurrentReward();
        // Goes by the state he saw when pressing, not by the clock. While the button still says
        // "Confirm" it only closes the alert, even if the chest has opened since the last tick.
        if (entry && mShowsOpenChest) mOperation->SendGetRewardCommand(*entry);
        CloseAlert();
    }

    const Ref<ThroneTreasureOperation> mOperation;
    bool mShowsOpenChest = false;
    Ref<StyledText> mRewardText, mTips, mTimeLeft;
    Ref<RewardCardRow> mReward;
    Ref<StyledButton> mButton;
};

// Points into the activity's own Model, so fetch it for each question and don't keep it.
const ThroneTreasureModel* SentPlan() {
    const Ptr<ThroneTreasureOperation> event = GetActivity<ThroneTreasureOperation>();
    return event && event->Model ? &*event->Model : nullptr;
}

// The model is not checked: both callers get the entry from it, so an entry implies a model.
std::optional<Window> WindowOf(const ThroneTreasureModel* model, Ptr<PlanListModel> entry) {
    return entry ? std::optional(model->WindowOf(*entry)) : std::nullopt;
}

}  // namespace

// ---- what others ask ----

bool HasPlan() { return SentPlan() != nullptr; }

bool IsUnlocked() {
    constexpr int32_t lastLevelWithout = 3;
    // Level 4 is the first that has it.
    return BaseLevel() > lastLevelWithout;
}

std::optional<Window> GetCurrentReward() {
    const ThroneTreasureModel* model = SentPlan();
    return WindowOf(model, model ? model->GetCurrentReward() : nullptr);
}

std::optional<Window> GetNextReward() {
    const ThroneTreasureModel* model = SentPlan();
    return WindowOf(model, model ? model->GetNextReward() : nullptr);
}

bool ShouldShowEnter() { return GetCurrentReward().has_value(); }

void ShowChest() {
    if (ShouldShowEnter()) OpenAlert<ThroneTreasureView>();
}

// The page of the day's milestones shows the chest, too.
void ShowView() {
    if (Tuning().Switch.ItemSwitch.OnlineRewardSwitch)
        TimeRwd::TimeRwdView::Open();
    else
        ShowChest();
}

void ShowRewards() {
    const ThroneTreasureModel* model = SentPlan();
    if (!model) return;
    ItemPresenterInfoList rewards;
    // Lists the whole plan, chests already past included. An entry for which no reward can be made
    // is left out.
    for (const Ref<PlanListModel>& entry : model->PlanList)
        if (const Ref<ItemPresenterInfo> reward = entry->Reward()) rewards.push_back(reward);
    // "What the next chests of the throne hold"
    Systems().Item()->ShowActivityCommonRewardView(Lang::GetString(Lang::Rewards), Lang::GetString(165606),
                                                   EnumActivityRewardViewSize::Small, rewards);
}

}  // namespace ThroneTreasure
