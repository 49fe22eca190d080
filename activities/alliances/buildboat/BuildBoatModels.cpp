/*
 * Turns the server's replies into the state that the tabs draw, and answers their questions about
 * it. The task page's reply fills the provider's bar, limits and task, while the board's reply
 * replaces the whole lottery model. Between two board replies SetLotteryBigRwd, TakeCard and Reset
 * change that model in place. Its state is stored nowhere: LotteryState derives it on each call
 * from the chosen prize, the drawn prize and the number of open cards, so these fields have to
 * change together.
 */
#include "activities/alliances/buildboat/BuildBoatModels.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"

namespace BuildBoat {

namespace {
ItemPresenterInfoList RewardsIn(const SFSObject& data, const char* key) {
    return RewardItemFactory::Parse2RewardList(data.GetSFSArray(key));
}
}  // namespace

// ---- tasks ----

void BuildBoatTaskModel::ParseFrom(const SFSObject& data) {
    data.Read("id", TaskId).Read("type", TaskType).Read("des", TaskName);
    data.Read("com_status", CurProgress).Read("goal_status", Target).Read("need_help", HelpTarget);
    data.Read("level", Diffculty).Read("score", AllianceScore);
    TaskRwd = RewardsIn(data, "ra");
}

void BuildBoatDataProvider::RefreshTaskViewData(const SFSObject& reply) {
    // A target of 0 would count as reached at once and leave the bar without a divisor, so it is
    // at least 1. The score is then cut to the target: 620 of 500 becomes 500 of 500. The target
    // has to be read first.
    AllianceTaskTarget = std::max<int64_t>(reply.EnsureGetLong("al_full_score"), 1);
    AllianceTaskScore = std::min(reply.EnsureGetLong("al_score"), AllianceTaskTarget);
    reply.Read("item_id", ScoreItemId).Read("task_limit", TaskLimit).Read("task_com_count", TaskCount);
    reply.Read("refresh_count", RefreshTaskCount).Read("refresh_limit", RefreshTaskLimit);
    reply.Read("apply_help_count", RequestHelpCount).Read("apply_help_limit", RequestHelpLimit);
    reply.Read("al_ra_receive", ReceivedAllianceTaskRwd);
    // The division drops the milliseconds, and the added second makes up for it: 5500 ms gives 6,
    // and 5000 ms gives 6 as well. The time may be up to a second late, but not early.
    RwdTime = reply.EnsureGetLong("reward_time") / 1000 + 1;  // the next full second
    AllianceRwd = RewardsIn(reply, "al_ra");
    // Without a "task" in the reply the id stays at -1, and IsThere() says no.
    Task = {};
    if (const SFSObject task = reply.GetSFSObject("task")) {
        Task.ParseFrom(task);
        // These two stand beside the task in the reply, not in it, so they are read after the
        // reset above.
        reply.Read("help_count", Task.CurHelpCount).Read("is_in_help", Task.Requested);
    }
}

// Lottery.HasItems() won't do here: it knows the item only once the board's tab was open.
bool BuildBoatDataProvider::CanOpenCard() const { return Bag().IsEnoughItemCount(ScoreItemId, Lottery.LotteryConsume); }

EnumBuildBoatAllianceRwdState BuildBoatDataProvider::AllianceTaskState() const {
    using enum EnumBuildBoatAllianceRwdState;
    // Has to come first: after the claim the score is still at the target and would say CanReceive
    // again.
    if (ReceivedAllianceTaskRwd) return Received;
    return AllianceTaskScore >= AllianceTaskTarget ? CanReceive : CantReceive;
}

// ---- help ----

void BuildBoatHelpModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("name", Name).Take("need_help", HelpMax).Take("help", HelpPlayers);
}

bool BuildBoatHelpModel::WasHelpedBy(const std::string& uid) const {
    return std::ranges::count(HelpPlayers, uid, &BuildBoatHelpPlayerModel::Uid) > 0;
}

// ---- the board ----

void BuildBoatLotteryItemModel::ParseFrom(const SFSObject& data) {
    data.Take("id", ID).Take("pos", Pos).Take("total", Total).Take("taken", Got);
    Rwd = RewardsIn(data, "ra");
}

void BuildBoatLotteryModel::ParseFrom(const SFSObject& data) {
    *this = {};  // also the great prize that he has chosen
    data.Read("low_lot", LotteryPoolList).Read("high_lot", BigRwdPoolList);
    data.Read("item_id", LotteryConsumeId).Read("cut_num", LotteryConsume).Read("min_times", ResetPoolFlag);
    WantedBigRwd = RewardsIn(data, "high_ra");

    std::vector<BuildBoatLotteryItemModel> opened;
    data.Take("low_taken", opened);
    if (const SFSObject taken = data.GetSFSObject("high_taken")) {
        BuildBoatLotteryItemModel big;
        big.ParseFrom(taken);
        GotBigRwd = big.Rwd;
        // The great prize also lies on a card, so it joins the others and counts as open.
        if (!GotBigRwd.empty()) opened.push_back(big);  // without rewards it isn't drawn yet
    }
    for (const BuildBoatLotteryItemModel& card : opened) GotRwd[card.Pos] = card;
}

EnumBuildBoatLotteryState BuildBoatLotteryModel::LotteryState() const {
    using enum EnumBuildBoatLotteryState;
    // Both are needed. If he draws the great prize with his third card and ResetPoolFlag is 5, the
    // state remains Lottery until five cards are open.
    if (!GotBigRwd.empty() && std::ssize(GotRwd) >= ResetPoolFlag) return CanReset;
    return WantedBigRwd.empty() ? PreView : Lottery;
}

// Of an item that the tables don't know, only the server can tell.
bool BuildBoatLotteryModel::HasItems() const {
    return !Bag().EnsureGetItemById(LotteryConsumeId) || Bag().IsEnoughItemCount(LotteryConsumeId, LotteryConsume);
}

// Points into BigRwdPoolList, so it must not be kept beyond the next ParseFrom.
const BuildBoatLotteryItemModel* BuildBoatLotteryModel::BigRwd(int32_t id) const {
    const auto found = std::ranges::find(BigRwdPoolList, id, &BuildBoatLotteryItemModel::ID);
    return found == BigRwdPoolList.end() ? nullptr : &*found;
}

ItemPresenterInfoList BuildBoatLotteryModel::ShownBigRwd() const {
    // The prize that the server confirmed goes before the local choice. If neither is there, the
    // result is empty.
    const BuildBoatLotteryItemModel* chosen = WantedBigRwd.empty() ? BigRwd(SelectBigRwdId) : nullptr;
    return chosen ? chosen->Rwd : WantedBigRwd;
}

std::vector<ItemPresenterInfoList> BuildBoatLotteryModel::Cards() const {
    if (LotteryState() == EnumBuildBoatLotteryState::PreView) return PossiblePrizes();
    // One empty list for each place, so closed cards need no entry in GotRwd; places outside 0 to
    // 24 are left out.
    std::vector<ItemPresenterInfoList> cards(ItemCount);
    for (const auto& [pos, card] : GotRwd)
        if (pos >= 0 && pos < ItemCount) cards[pos] = card.Rwd;
    return cards;
}

std::vector<ItemPresenterInfoList> BuildBoatLotteryModel::PossiblePrizes() const {
    std::vector<ItemPresenterInfoList> prizes{ShownBigRwd()};
    for (const BuildBoatLotteryItemModel& prize : LotteryPoolList)
        prizes.insert(prizes.end(), std::clamp(prize.Total, 0, ItemCount), prize.Rwd);
    // The grid needs exactly 25 entries. Totals of 10, 10 and 3 make 24 with the great prize, and
    // one empty entry is added; what goes beyond 25 is cut off.
    prizes.resize(ItemCount);
    return prizes;
}

// If the pool lacks the prize, he has to choose again.
void BuildBoatLotteryModel::SetLotteryBigRwd(int32_t id) {
    const BuildBoatLotteryItemModel* chosen = BigRwd(id);
    WantedBigRwd = chosen ? chosen->Rwd : ItemPresenterInfoList();
}

void BuildBoatLotteryModel::TakeCard(int32_t pos, const ItemPresenterInfoList& rewards, bool isHigh, int32_t id) {
    // Creates the card if the place was closed, which also raises the count that LotteryState
    // compares.
    BuildBoatLotteryItemModel& card = GotRwd[pos];
    card.Pos = pos;
    card.Rwd = rewards;
    if (isHigh) GotBigRwd = rewards;
    for (BuildBoatLotteryItemModel& prize : isHigh ? BigRwdPoolList : LotteryPoolList)
        if (prize.ID == id) ++prize.Got;
}

// Leads back to PreView, as both great prizes are empty then. The pools and the price stay until
// the next ParseFrom.
void BuildBoatLotteryModel::Reset() {
    SelectBigRwdId = -1;
    WantedBigRwd.clear();
    GotBigRwd.clear();
    GotRwd.clear();
}

}  // namespace BuildBoat
