/*
 * Holds the event's data and sends its requests. An answer to the panel's request refills the
 * model, then updates the red point and then fires DataChanged, on which an open page redraws
 * itself; a claimed task ends in the same last two steps without a new request. A gift passes from
 * his confirmation through a check of his gold to the server, and only the reply books the price
 * or the free greeting. The history is put into the model before its dialog opens.
 */
#include "activities/games/newyearinteract/NewYearInteractActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/newyearinteract/NewYearInteractHistoryDialog.h"
#include "activities/games/newyearinteract/NewYearInteractMainView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Random.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"

namespace NewYearInteract {

ACTIVITY_MAKER(NewYearInteractActivity, NewYearInteractMainView)

// ---- models ----

namespace {

// Maps the server's number to the status that the rows understand: 0 is claimable and 1 is under
// way. Whatever else comes, 2 included, counts as claimed, so an unknown number never offers a
// claim.
EnumActivityRewardItemStatusType StatusOfTask(const SFSObject& data) {
    using enum EnumActivityRewardItemStatusType;
    constexpr int32_t claimable = 0, underWay = 1;  // 2: claimed
    const int32_t status = data.EnsureGetInt("reward_status");
    if (status == claimable) return GetType;
    return status == underWay ? EnableType : HasGetType;
}

}  // namespace

void NewYearInteractTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("id", TaskId).Take("type", TaskType).Take("progress", Progress).Take("accomplish", Target);
    Status = StatusOfTask(data);
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("reward"));
}

// His progress decides whether he can claim it, also while the server's status lags behind.
EnumActivityRewardItemStatusType NewYearInteractTaskModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    // A claimed task stays claimed, though its progress still reaches the target; without this
    // line it could be claimed again. For the others only the numbers count: 10 of 10 is claimable
    // while the server still says under way, and 9 of 10 is not, even if the server says so.
    if (Status == HasGetType) return HasGetType;
    return Progress >= Target ? GetType : EnableType;
}

void NewYearInteractTaskModel::Go() const {
    // He can't receive a gift by his own doing, so such a task shows him the history instead of
    // leading him to the map.
    if (TaskType == toReceive) return GetActivity<NewYearInteractActivity>()->ShowHistory();
    UIManager::BackToUIMain();
    WorldMapJumper().Goto();
}

std::string NewYearInteractTaskModel::AdapterTips() const {
    // "Receive {0} {0:greeting|greetings}", "Send {0} {0:greeting|greetings}"
    return Lang::GetString(TaskType == toReceive ? "NewYearInteract_8" : "NewYearInteract_7", Target);
}

std::string NewYearInteractTaskModel::AdapterProgressDesc() const { return Lang::GetString(Lang::Held); }
std::string NewYearInteractTaskModel::AdapterProgressValue() const {
    // Progress may run past the target: 12 of 10 is shown as "10/10".
    return Format("{0}/{1}", std::min(Progress, Target), Target);
}

void NewYearInteractHistoryModel::ParseFrom(const SFSObject& data) {
    const std::string alliance = data.EnsureGetUtfString("alname"), name = data.EnsureGetUtfString("uname");
    TimeStr = TimeHelper::GetGameSampleTimeHHMMSSString(static_cast<double>(data.EnsureGetInt("time")));
    // With an alliance ABC the name Bob becomes "(ABC)Bob"; without one it is the name alone, with
    // no empty brackets.
    UserName = alliance.empty() ? name : Format("({0}){1}", alliance, name);
    // InteractType isn't read here. ParseInteractHistoryList sets it, from the list in which the
    // entry came.
    data.Take("type", ItemType).Take("title", Title).Take("content", Content);
}

void NewYearInteractModel::ParseFrom(const SFSObject& data) {
    // The login's data may lack "day_limit".
    data.Take("day_limit", MaxFreeTimes).Read("day_remain", LeftFreeTimes).Read("price", Price);
    data.Read("least_main_lv", LimitHQLv).Take("tasks", Tasks);
    data.Read("title_max_length", TitleMaxLength).Read("content_max_length", ContentMaxLength);
    // Last, because the order depends on the status and progress of the tasks just read.
    SortTasks();
}

void NewYearInteractModel::SortTasks() {
    SortByKey(Tasks, [](const Ref<NewYearInteractTaskModel>& task) {
        // First by the place of the status in the list, then by id, so that tasks of the same
        // status keep a fixed order. The ids are compared as text: "10" comes before "2".
        return std::pair(ActivityRewardItemUtils::PlaceInList(task->AdapterStatusType()), task->TaskId);
    });
}

void NewYearInteractModel::ParseInteractHistoryList(const SFSObject& data) {
    data.Take("r", ReceiveHistorys).Take("s", GiveHistorys);
    // A new entry starts as Give, the value 0, so without this loop the gifts he received would
    // read as sent.
    for (auto& gift : ReceiveHistorys) gift.InteractType = EnumNewYearInteractType::Receive;
    for (auto& gift : GiveHistorys) gift.InteractType = EnumNewYearInteractType::Give;
}

// ---- the event ----

std::string NewYearInteractActivity::GetTipStr() {
    // "Throw snowballs at other cities on the world map, or send them a..."
    return Lang::GetString("NewYearInteract_3", Model.MaxFreeTimes, Model.Price, Model.LimitHQLv);
}

void NewYearInteractActivity::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    Model.ParseFrom(data);
}

void NewYearInteractActivity::OnAddPushCommandHandler() { AddNewsHandler("new.year.interaction.task.complete"); }

// Greetings are free again, also those that he sends from the map. Not all players ask in the same second.
void NewYearInteractActivity::OnNewDay() {
    constexpr float firstSecond = 0, lastSecond = 60;
    const auto ask = [this] {
        // Checked when the timer fires and not when the day begins: within that minute he may have
        // opened the page, or the event may have ended.
        if (CanShow() && !Page()) GetViewData();  // an open page asks by itself
    };
    // Each player waits a random time of up to a minute. The timer is held by mSinceLogin and
    // stops when that is disposed of.
    Timer::After(Random::Range(firstSecond, lastSecond), {this, ask}).AddTo(mSinceLogin);
}

void NewYearInteractActivity::GetViewData() {
    const auto onPanel = [this](const SFSObject& reply) {
        // The order matters: the red point is worked out from the new tasks, and the page reads
        // both the tasks and the red point when DataChanged fires.
        Model.ParseFrom(reply);
        RefreshRedPoint();
        DataChanged.OnNext();
    };
    Request("new.year.interaction.panel").Loading().Send({this, onPanel});
}

void NewYearInteractActivity::RefreshRedPoint() {
    Info.Bulb.SetValue(std::ranges::any_of(Model.Tasks, [](const auto& task) {
        // Asks the adapted status, as the rows do, so the red point and the claim buttons agree
        // even when the server's status lags.
        return task->AdapterStatusType() == EnumActivityRewardItemStatusType::GetType;
    }));
}

void NewYearInteractActivity::RequestRanks(Callback<SFSObject> onRanks) {
    Request("new.year.interaction.rank").Loading().Send(std::move(onRanks));
}

void NewYearInteractActivity::GetTaskRwd(const NewYearInteractTaskModel& task) {
    // Only the id is kept for the reply. A panel's answer may replace the tasks while the claim is
    // under way, and a reference to the old one could then dangle.
    const auto onClaimed = [this, id = task.TaskId] {
        const auto claimed = std::ranges::find(Model.Tasks, id, &NewYearInteractTaskModel::TaskId);
        // If the task is no longer in the list, nothing is marked, but the list and the red point
        // are still refreshed.
        if (claimed != Model.Tasks.end()) (*claimed)->Status = EnumActivityRewardItemStatusType::HasGetType;
        Model.SortTasks();
        RefreshRedPoint();
        DataChanged.OnNext();
    };
    Request("new.year.interaction.task.reward")
        .PutUtfString("id", task.TaskId)
        .Waiting()
        .Send(Rewarding("ra", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

void NewYearInteractActivity::ShowHistory() {
    const auto onHistory = [this](const SFSObject& reply) {
        // Must come before Open, as the dialog reads both lists while it is being set up.
        Model.ParseInteractHistoryList(reply);
        NewYearInteractHistoryDialog::Open();
    };
    Request("new.year.interaction.gift.record").LeadsOn().Send({this, onHistory});
}

// ---- a gift ----

void NewYearInteractActivity::SendGift(SendNewYearInteractGiftParams gift, const Callback<>& onSent) {
    const bool isCard = gift.InteractType == EnumNewYearInteractItemType::Card;
    const std::string name = AsTyped(gift.UserName);
    // Overrides whatever the caller had set: with one free greeting left the gift is free, with
    // none it is bought. It is fixed before he is asked, so what he confirms is what is sent, even
    // if the count changes while the alert is open.
    gift.IsBuy = Model.LeftFreeTimes < 1;
    // Holds its own copies of the gift and of onSent, since he may confirm long after this method
    // has returned.
    const Callback<> send{this, [this, gift, onSent] { SendGiftCmd(gift, onSent); }};
    if (gift.IsBuy) {
        // "Send {1} this card for {0:N0} gold?", "Throw a snowball at {1} for {0:N0} gold?"
        UIManager::CreateCurrencyConfirmAlert(
            Lang::GetString(isCard ? "NewYearInteract_28" : "NewYearInteract_12", Model.Price, name),
            Lang::GetString("confirm"), Model.Price, send);
    } else {
        // "Send {0} this card? You have {1} free...", "Throw a snowball at {0}? You have {1} free..."
        UIManager::CreateConfirmAlert(
            Lang::GetString(isCard ? "NewYearInteract_27" : "NewYearInteract_11", name, Model.LeftFreeTimes), send);
    }
}

void NewYearInteractActivity::SendGiftCmd(const SendNewYearInteractGiftParams& gift, const Callback<>& onSent) {
    // Without enough gold nothing is sent and onSent isn't called, so a card that he has written
    // stays open.
    if (gift.IsBuy && !HasGoldOrOffersShop(Model.Price)) return;
    // Copies isBuy alone, because the gift is only a reference here and may be gone when the reply
    // arrives.
    const auto onReply = [this, isBuy = gift.IsBuy, onSent] {
        // Booked before onSent, so the caller already finds the new gold or the new count.
        OnGiftSent(isBuy);
        onSent();
    };
    Request("new.year.interaction.send.gift")
        .PutUtfString("toUid", gift.Uuid)
        .PutBool("buy", gift.IsBuy)
        .PutInt("type", static_cast<int32_t>(gift.InteractType))
        .PutUtfString("title", gift.TitleStr)
        .PutUtfString("content", gift.ContentStr)
        .Waiting()
        .Send({this, onReply});
}

// The reply doesn't contain what he paid, so it is booked here.
void NewYearInteractActivity::OnGiftSent(bool wasBought) {
    std::string toast = Lang::GetString("NewYearInteract_19");  // "Your greeting is on its way."
    if (wasBought) {
        ReactiveProperty<int64_t>& gold = Me().Gold;
        // With 500 gold and a price of 20, he is shown 480 at once.
        gold.SetValue(gold.Value() - Model.Price);
        // what he paid, on a line of its own
        toast += Lang::GetString("NewYearInteract_18", Format("{0} {1}", Model.Price, Lang::GetString(Lang::Gold)));
    } else {
        // Never below zero: a panel's answer that came before this reply may already have brought
        // the count to 0.
        Model.LeftFreeTimes = std::max(Model.LeftFreeTimes - 1, 0);
    }
    UIManager::CreateToast(toast);
}

}  // namespace NewYearInteract
