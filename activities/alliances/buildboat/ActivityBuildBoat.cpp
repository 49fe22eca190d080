/*
 * Sends the player's requests for tasks, help and cards, and keeps the answers in Provider, which
 * the tabs read. An answer goes into Provider first and then out as a Refresh event, on which the
 * tabs redraw. Where a reply leaves out what has changed, as after a help or an opened card, the
 * change is made here by hand. The three panel requests do nothing for a player without an
 * alliance.
 */
#include "activities/alliances/buildboat/ActivityBuildBoat.h"

#include "activities/alliances/buildboat/BuildBoatMainView.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTypes.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace BuildBoat {

ACTIVITY_MAKER(ActivityBuildBoat, BuildBoatMainView)

std::string ActivityBuildBoat::GetTipStr() {
    if (!Me().IsInAlliance()) return "";
    // "Your whole alliance builds one boat. You can do {0}..."
    return Lang::GetString("buildboat_27", Provider.TaskLimit, Provider.RefreshTaskLimit, Provider.RequestHelpLimit,
                           Provider.Lottery.ResetPoolFlag);
}

void ActivityBuildBoat::OnAddPushCommandHandler() { AddNewsHandler("push.build.boat.reward"); }

// The push doesn't say what is new.
void ActivityBuildBoat::RefreshPage() {
    // Each answer raises its own event, so the task and help tabs redraw separately. The board
    // isn't requested here.
    GetTaskData();
    GetHelpListData();
}

void ActivityBuildBoat::RefreshRedPoint() {
    // One reason of the three is enough. This has to run again after whatever changes one of them,
    // as a claim, new task data or an opened card does.
    Info.Bulb.SetValue(Provider.Task.CanClaim() ||
                       Provider.AllianceTaskState() == EnumBuildBoatAllianceRwdState::CanReceive ||
                       Provider.CanOpenCard());
}

// ---- tasks ----

void ActivityBuildBoat::GetTaskData() {
    if (Me().IsInAlliance()) Request("build.boat.task.panel").Loading().Send({this, &ActivityBuildBoat::OnData});
}

void ActivityBuildBoat::RefreshCurTask() {
    Request("build.boat.task.refresh").Waiting().Send({this, &ActivityBuildBoat::OnData});
}

void ActivityBuildBoat::GetTaskRwd() {
    // The reply is also read by OnData, so besides the rewards it brings the state of the tasks
    // after the claim.
    Request("build.boat.task.ra")
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityBuildBoat::OnData}, EnumRewardAlertType::ShowRewardList));
}

void ActivityBuildBoat::GetAllianceTaskRwd() {
    // The flag changes in the callback, not when the request leaves. That reply isn't read for
    // task data, so without the flag the red point and the tab would still offer the reward.
    if (Provider.ReceivedAllianceTaskRwd) return;
    const auto onClaimed = [this] {
        Provider.ReceivedAllianceTaskRwd = true;
        RefreshRedPoint();
        RefreshTaskViewEvent.OnNext();
    };
    Request("build.boat.al.ra").Waiting().Send(Rewarding("ra", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

// The answers to the panel, to a refresh and to a claim all come here. Provider must be filled
// before the other two steps, since both read it.
void ActivityBuildBoat::OnData(const SFSObject& reply) {
    Provider.RefreshTaskViewData(reply);
    RefreshRedPoint();
    RefreshTaskViewEvent.OnNext();
}

// Both sides are in seconds, and the launch second itself already counts.
bool ActivityBuildBoat::IsInRwdTime() const { return Provider.RwdTime <= TimeHelper::GetWorldTimestampInSec(); }

// ---- help ----

void ActivityBuildBoat::GetHelpListData() {
    if (!Me().IsInAlliance()) return;
    const auto onHelpPanel = [this](const SFSObject& reply) {
        reply.Take("wait_help", Provider.HelpList);
        RefreshHelpViewEvent.OnNext();
    };
    Request("build.boat.help.panel").Loading().Send({this, onHelpPanel});
}

void ActivityBuildBoat::RequestTaskHelp() {
    // Refuses before anything is sent: first if this task has its request already, then if the
    // limit is used up, as with 3 requests of 3. The cast to void drops the alert, so that one
    // line can show it and return.
    if (Provider.Task.Requested) return void(UIManager::CreateConfirmAlert(Lang::GetString(Lang::HelpAsked)));
    if (Provider.RequestHelpCount >= Provider.RequestHelpLimit)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("buildboat_44")));  // "You can't ask for more help."
    Request("build.boat.apply.help").Waiting().Send({this, &ActivityBuildBoat::OnHelpAsked});
}

void ActivityBuildBoat::OnHelpAsked() {
    Provider.Task.Requested = true;  // RequestHelpCount follows with the next task
    RefreshTaskViewEvent.OnNext();
    // "Help me with my part of our boat!"
    Systems().Chat()->SendAllianceSystemMessage(Lang::GetString("buildboat_12"), Chat::POST_TYPE_BUILD_BOAT);
    UIManager::CreateConfirmAlert(Lang::GetString(Lang::HelpAsked));
}

void ActivityBuildBoat::HelpSomebody(const std::string& uid) {
    // Keeps its own copy of uid, because the reply comes after this call has returned and the
    // caller's string may have changed by then.
    const auto onHelped = [this, uid](const SFSObject& reply) { OnHelped(uid, reply); };
    Request("build.boat.help").PutUtfString("uid", uid).Waiting().Send({this, onHelped});
}

// The reply's list doesn't name him among the helpers.
void ActivityBuildBoat::OnHelped(const std::string& uid, const SFSObject& reply) {
    ToastOf("buildboat_14");  // "You have helped."
    reply.Take("wait_help", Provider.HelpList);
    // Takes the first request of this player in the new list. The check for WasHelpedBy keeps him
    // from being entered twice if the list does name him.
    const auto helped = std::ranges::find(Provider.HelpList, uid, &BuildBoatHelpModel::Uid);
    if (helped != Provider.HelpList.end() && !helped->WasHelpedBy(Me().Uid))
        helped->HelpPlayers.push_back({Me().Uid, Me().Name.Value(), Me().PicVer.Value()});
    RefreshHelpViewEvent.OnNext();
}

// Searches from the end: of the requests his, another's, his, it finds the third. The pointer
// leads into HelpList, so it is good only until the next reply replaces that list.
const BuildBoatHelpModel* ActivityBuildBoat::GetMyselfHelpItem() const {
    const auto ownRequest = std::ranges::find(Provider.HelpList.rbegin(), Provider.HelpList.rend(), Me().Uid,
                                              &BuildBoatHelpModel::Uid);  // his last request
    return ownRequest == Provider.HelpList.rend() ? nullptr : &*ownRequest;
}

// ---- the board ----

void ActivityBuildBoat::GetLotteryData() {
    if (!Me().IsInAlliance()) return;
    const auto onBoard = [this](const SFSObject& reply) {
        Provider.Lottery.ParseFrom(reply);
        RefreshLotteryViewEvent.OnNext();
    };
    Request("build.boat.lottery.panel").Loading().Send({this, onBoard});
}

void ActivityBuildBoat::Lottery(int32_t pos) {
    const BuildBoatLotteryModel& board = Provider.Lottery;
    // Before the round begins there is nothing to open, and an open card stays as it is. Both are
    // tested before the price, so that a press on such a card doesn't send him off to the tasks.
    if (board.LotteryState() == EnumBuildBoatLotteryState::PreView || board.GotRwd.contains(pos)) return;
    if (!board.HasItems()) return OfferTasks();
    const auto onCard = [this, pos](const SFSObject& reply) { OnCard(pos, reply); };
    Request("build.boat.lottery")
        .PutInt("pos", pos)
        .Waiting()
        .Send(Rewarding("ra", {this, onCard}, EnumRewardAlertType::None));  // the card shows it
}

// Their rewards are the items that he lacks.
void ActivityBuildBoat::OfferTasks() {
    // The page listens to this event and selects the tab, so the activity needs no pointer to it.
    const auto toTasks = [this] { JumpToTabEvent.OnNext(Tasks); };
    // "You don't have enough..."
    UIManager::CreateConfirmAlert(Lang::GetString("new_troops_21", Lang::GetString("buildboat_item")), {this, toTasks});
}

// The reply doesn't say how many items he has left, so the price is subtracted here.
void ActivityBuildBoat::OnCard(int32_t pos, const SFSObject& reply) {
    BuildBoatLotteryModel& board = Provider.Lottery;
    board.TakeCard(pos, RewardItemFactory::Parse2RewardList(reply.GetSFSArray("ra")), reply.EnsureGetBool("is_high"),
                   reply.EnsureGetInt("id"));
    // Has to come before the event, because the board prints what the bag holds: with 10 items and
    // a price of 3 it should show x7.
    Bag().ConsumeManyItem(board.LotteryConsumeId, board.LotteryConsume);
    RefreshRedPoint();
    RefreshLotteryViewEvent.OnNext();
}

void ActivityBuildBoat::SelectAndStartLottery(Callback<> then) {
    // The id is fixed when the request leaves. Another choice made before the answer then can't
    // put a different prize on the board than the one sent.
    const int32_t id = Provider.Lottery.SelectBigRwdId;
    const auto onBegun = [this, id, then] {
        Provider.Lottery.SetLotteryBigRwd(id);
        RefreshLotteryViewEvent.OnNext();
        // Runs after the redraw, so the caller's animation plays over the board that has begun.
        then();
    };
    Request("build.boat.lottery.refresh").PutInt("id", id).Waiting().Send({this, onBegun});
}

void ActivityBuildBoat::RestartLottery() {
    const auto onReset = [this] {
        // The old round is cleared and redrawn at once. The new one appears with a second redraw,
        // when the answer to GetLotteryData is in.
        Provider.Lottery.Reset();
        RefreshLotteryViewEvent.OnNext();
        GetLotteryData();
    };
    Request("build.boat.lottery.reset").Waiting().Send({this, onReset});
}

}  // namespace BuildBoat
