/*
 * Exchanges the event's data with the server and keeps them in one SmileyModel. Most replies are
 * written to Model first, and then PanelChanged, TasksChanged or AuctionChanged tells the page to
 * read it again; ranks and reports go to the caller's callback instead. Pushes change the same
 * auction lists between replies, matching treasures by uuid. The main panel's reply brings the
 * coin's id, the times and the team, which the coin count, the phases and the march screen rely
 * on.
 */
#include "activities/alliances/smileytreasure/SmileyTreasureActivity.h"

#include "activities/alliances/smileytreasure/SmileyTreasureMainView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/formations/MarchParamFactory.h"
#include "city/troops/formations/TroopController.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/formation/HeroMarchViewV2.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "social/reports/CollectingReports.h"
#include "ui/alerts/ToastOf.h"

namespace SmileyTreasure {

ACTIVITY_MAKER(SmileyTreasureActivity, SmileyTreasureMainView)

namespace {

// Pushes about bids are matched by uuid alone, so both lists are searched.
constexpr EnumSmileyAuctionType auctions[] = {EnumSmileyAuctionType::Alliance, EnumSmileyAuctionType::Server};

// Notifies him if the bid that has just been topped was his.
void TellOutbid(const SmileyAuctionItemModel& item) {
    // Must be called while the entry still holds the former bidder. An entry without rewards has
    // no name to show, so it is passed over.
    if (item.PlayerUid == Me().Uid && !item.Rewards.empty())
        ToastOf("joker_37", item.Rewards.front()->Name());  // "You were outbid: {0}"
}

// Its entries in both auctions.
RefList<SmileyAuctionItemModel> EntriesOf(SmileyModel& model, const std::string& uuid) {
    // The list is new but its entries are the model's own, so a change made through them shows in
    // the auctions.
    RefList<SmileyAuctionItemModel> entries;
    for (const EnumSmileyAuctionType type : auctions)
        std::ranges::copy_if(model.Auction(type), std::back_inserter(entries),
                             [&](const Ref<SmileyAuctionItemModel>& item) { return item->Uuid == uuid; });
    return entries;
}

}  // namespace

// ---- what the server tells ----

void SmileyAuctionItemModel::ParseFrom(const SFSObject& data) {
    data.Take("uuid", Uuid).Take("or_price", OrignalPirce).Take("price", Price).Take("one_price", OnePrice);
    data.Take("uid", PlayerUid).Take("name", PlayerName);
    Rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

// The step depends on the first price, not the present one, so it stays the same as bids rise.
// With a first price of 250 and a rate of 5 it is (1250 + 99) / 100 = 13, for 12.5. The product is
// taken in 64 bits, as a high price times the rate could overflow 32.
int32_t SmileyAuctionItemModel::BidStep(int32_t addRate) const {
    constexpr int32_t percent = 100;
    return static_cast<int32_t>((int64_t{OrignalPirce} * addRate + percent - 1) / percent);  // rounded up
}

// Training tasks use the general jump; all others lead to the fight's tab. Without the event
// nothing happens.
void SmileyTreasureTaskItemData::Go() const {
    if (ActivitySevendayTrainGotoType{JumpType} == ActivitySevendayTrainGotoType::TRAIN_SOLDIER)
        return GoalTaskModel::Go();
    if (const auto event = GetActivity<SmileyTreasureActivity>()) event->TabWanted.OnNext(BossTab);
}

void SmileyModel::ParseFrom(const SFSObject& data) {
    data.Read("status", Status).Read("bidding_start", AuctionStartTime).Read("rank_num", RankNum);
    data.Read("coin_id", CoinId).Read("att_total", AttackTotal).Read("boss_start", BossSt).Read("boss_end", BossEt);
    data.Take("next_att", ColdTime);
    std::vector<int32_t> hits;
    data.Take("damage_rate", hits);
    // Copies no more than both sides hold: a reply with two numbers leaves the third as it was,
    // and a longer one is cut to three.
    std::copy_n(hits.begin(), std::min(hits.size(), Hits.size()), Hits.begin());
    // Cleared first, so a reply without "troops" leaves an empty team, not the previous one.
    FormationInfo->ClearTroop();
    if (const SFSObject team = data.GetSFSObject("troops"))
        FormationInfo->ParseFromPeakBattle(team);  // the same format
    Bulb2.SetValue(data.EnsureGetBool("task_ra"));
}

// Any type but Server gives the alliance's list. It is a reference, so callers can fill and erase
// in place.
RefList<SmileyAuctionItemModel>& SmileyModel::Auction(EnumSmileyAuctionType type) {
    return type == EnumSmileyAuctionType::Server ? ServerAuctionDatas : AllianceAuctionDatas;
}

double SmileyModel::BossTimeLeft(int64_t now) const {
    if (BossEt <= BossSt) return now < BossEt;  // before the first data; a real fight lasts a while
    // From 1000 to 4000, a time of 2000 gives 2000 / 3000, about 0.67. Before the start it is held
    // at 1, after the end at 0.
    return std::clamp(static_cast<double>(BossEt - now) / static_cast<double>(BossEt - BossSt), 0.0, 1.0);
}

// In a fight of 30 minutes, minute 5 leaves 2.5 thirds and uses Hits[0], minute 15 leaves 1.5 and
// uses Hits[1], minute 25 leaves 0.5 and uses Hits[2]. After the end it stays with Hits[2].
int32_t SmileyModel::HitsAt(int64_t now) const {
    const double thirdsLeft = BossTimeLeft(now) * 3;
    if (thirdsLeft < 1) return Hits[2];
    return thirdsLeft < 2 ? Hits[1] : Hits[0];
}

// A running fight is over at BossEt itself. Before and after the fight, the phase lasts until the
// auctions start, even if nobody has called the smiley. In other states this is false.
bool SmileyModel::IsPhaseOver(int64_t now) const {
    if (Status == EnumSmileyStatus::StartBattle) return now >= BossEt;
    return (Status == EnumSmileyStatus::ReadyBattle || Status == EnumSmileyStatus::OverBattle) &&
           now > AuctionStartTime;
}

// CoinId comes as text; what isn't a number gives 0.
int32_t SmileyModel::CoinItem() const { return NumberOrZero(CoinId); }
int64_t SmileyModel::Coins() const { return Bag().GetItemCount(CoinItem()); }

// ---- the page ----

// "Stage 1: an officer of your alliance calls the Smiley. While it is..."
std::string SmileyTreasureActivity::GetTipStr() { return Lang::GetString("joker_17", Model.RankNum); }

void SmileyTreasureActivity::AdjustOpenCountdown(std::string& format, int64_t& seconds) {
    // Without this return a start time of 0 would count as past and show stage 2. The format stays
    // as the caller gave it.
    if (Model.AuctionStartTime == 0) return;  // its first data are on their way
    const int32_t stage = TimeHelper::GetWorldTimestampInMilliSec() < Model.AuctionStartTime ? 1 : 2;
    // Puts the stage in front and leaves {0} for the time; the seconds aren't changed.
    format = Lang::GetString(Lang::Stage, stage) + ": {0}";
}

// ---- news ----

void SmileyTreasureActivity::OnAddPushCommandHandler() {
    const auto onOpened = [this](const SFSObject&) {
        ToastOf("joker_01");  // "The Smiley is here. Strike it!"
        // The toast appears wherever the player is, but the panel is asked for only while the page
        // is open.
        if (Page()) SendMainViewCommand();
    };
    AddPushHandler("push.smiling.face.boss.open", {this, onOpened});
    AddPushHandler("push.smiling.face.bidding.change", {this, &SmileyTreasureActivity::HandleBiddingChange});
    AddPushHandler("push.smiling.face.bidding.delete", {this, &SmileyTreasureActivity::HandleBiddingDelete});
    // The push itself means that a reward is waiting, so its content isn't read. The next task
    // list works the flag out anew.
    const auto onTask = [this] {
        Model.Bulb2.SetValue(true);
        RefreshSoon();
    };
    AddPushHandler("push.smiling.face.task.ra", {this, onTask});
}

// The push is read into a separate model, and just the price and the bidder are copied over, so
// the entry keeps its rewards and its other prices.
void SmileyTreasureActivity::HandleBiddingChange(const SFSObject& pushed) {
    const auto changed = Make<SmileyAuctionItemModel>();
    changed->ParseFrom(pushed);
    for (const Ref<SmileyAuctionItemModel>& item : EntriesOf(Model, changed->Uuid)) {
        // Has to come before PlayerUid is replaced below, since TellOutbid compares the old bidder
        // with the player. Someone who raises his own bid gets no message.
        if (item->PlayerUid != changed->PlayerUid) TellOutbid(*item);
        item->Price = changed->Price;
        item->PlayerUid = changed->PlayerUid;
        item->PlayerName = changed->PlayerName;
    }
    AuctionChanged.OnNext();
}

void SmileyTreasureActivity::HandleBiddingDelete(const SFSObject& pushed) {
    const std::string uuid = pushed.EnsureGetUtfString("uuid");
    // A purchase removes the treasure too. If the player held the highest bid and then bought it
    // at once, he would otherwise be told that he was outbid.
    if (uuid != mBought)
        for (const Ref<SmileyAuctionItemModel>& item : EntriesOf(Model, uuid)) TellOutbid(*item);
    // Erased only after the messages, which need the entry's bidder and reward.
    for (const EnumSmileyAuctionType type : auctions)
        std::erase_if(Model.Auction(type), [&](const auto& item) { return item->Uuid == uuid; });
    AuctionChanged.OnNext();
}

// ---- the fight ----

void SmileyTreasureActivity::SendMainViewCommand() {
    const auto onPanel = [this](const SFSObject& reply) {
        Model.ParseFrom(reply);
        // The event's own dot follows the flag that has just been read.
        Info.Bulb.SetValue(Model.Bulb2.Value());
        PanelChanged.OnNext();
    };
    Request("smiling.face.main.panel").Loading().Send({this, onPanel});
}

void SmileyTreasureActivity::SendOpenBossCommand(const Callback<>& onDone) {
    Request("smiling.face.open.boss").Waiting().Send({this, [onDone](const SFSObject&) { onDone(); }});
}

void SmileyTreasureActivity::SendStartBattleCommand() {
    const auto onStruck = [this](const SFSObject& reply) {
        // Of the model, the reply renews just the time of the next blow; AttackTotal comes with
        // the main panel.
        reply.Take("next_att", Model.ColdTime);
        ToastOf("joker_20", reply.EnsureGetInt("damage"));  // "{0:N0} {0:point|points} of damage!"
        PanelChanged.OnNext();
    };
    Request("smiling.face.att.boss").Waiting().Send({this, onStruck});
}

// The callback runs only if there is at least one report, so the caller needn't handle an empty
// list.
void SmileyTreasureActivity::SendGetReportCommand(const Callback<Ref<Mail::MailMonsterReportInfoModel>>& onDone) {
    const auto onReports = [onDone](const SFSObject& reply) {
        const auto reports = Make<Mail::MailMonsterReportInfoModel>();
        reports->ParseFrom(reply);
        if (reports->MonsterReports.empty()) return ToastOf("joker_59");  // "You haven't attacked the Smiley yet."
        onDone(reports);
    };
    Request("smiling.face.att.report").LeadsOn().Send({this, onReports});
}

void SmileyTreasureActivity::RequestRanks(Callback<SFSObject> onRanks) {
    Request("smiling.face.att.rank").Loading().Send(std::move(onRanks));
}

// The march screen changes a copy: he may leave it without saving.
void SmileyTreasureActivity::StartSetFormationInfo() {
    const auto team = Make<SavedMarchFormationInfo>();
    team->HeroList = Model.FormationInfo->HeroList;
    team->Plane = Model.FormationInfo->Plane;
    team->TroopCountMap = Model.FormationInfo->TroopCountMap;
    // Handed over before the screen opens, as the march parameters are made without a team as
    // argument.
    Systems().Troops()->Troop().SmileFormationInfo = team;
    HeroMarchViewV2::Open(MarchParamFactory::CreateSmileMarchParam());
}

// The model takes the new team only when the server has answered, so until then the old one stays.
// The lambda holds its own copies of the reference and the callback, which must outlast this call.
// The team isn't copied: the next main panel clears and refills this very object.
void SmileyTreasureActivity::SendSaveTeamCommand(const Ref<SavedMarchFormationInfo>& team, const Callback<>& onDone) {
    const auto onSaved = [this, team, onDone](const SFSObject&) {
        Model.FormationInfo = team;
        onDone();
    };
    Request("smiling.face.set.troop").PutSFSObject("troops", team->ToTeam()).Waiting().Send({this, onSaved});
}

// ---- tasks ----

void SmileyTreasureActivity::SendTaskViewCommand() {
    const auto onTasks = [this](const SFSObject& reply) {
        reply.Take("task", Model.TaskItemDatas);
        // One claimable task is enough. Working it out from the list also puts out the dot once
        // the last reward is claimed.
        Model.Bulb2.SetValue(
            std::ranges::any_of(Model.TaskItemDatas, [](const auto& task) { return task->CanReceive(); }));
        Info.Bulb.SetValue(Model.Bulb2.Value());
        TasksChanged.OnNext();
    };
    Request("smiling.face.task.panel").Loading().Send({this, onTasks});
}

// Asks for the tasks again after the reward, which renews the list and both flags.
void SmileyTreasureActivity::SendTaskRewardCmd(const GoalTaskModel& task) {
    Request("smiling.face.task.reward")
        .PutInt("id", task.Id)
        .Waiting()
        .Send(Rewarding("ra", {this, &SmileyTreasureActivity::SendTaskViewCommand}));
}

// ---- the auctions ----

void SmileyTreasureActivity::SendAuctionViewCommand(EnumSmileyAuctionType type) {
    const bool isServer = type == EnumSmileyAuctionType::Server;
    const auto onAuction = [=, this](const SFSObject& reply) {
        // The type is captured with the request, so an answer that arrives after a switch to the
        // other auction still fills its own list.
        reply.Read("status", Model.Status).Read("add_rate", Model.AddRate).Take("list", Model.Auction(type));
        if (!isServer) reply.Read("bidding_end", Model.AuctionEndTime);  // the kingdom's ends with the event
        AuctionChanged.OnNext();
    };
    Request(isServer ? "smiling.face.world.bidding" : "smiling.face.al.bidding").Loading().Send({this, onAuction});
}

// The price that the player saw goes along, so the server can tell whether somebody was quicker. A
// status other than 0 ends in a message and leaves the model as it was.
void SmileyTreasureActivity::SendAddPriceCommand(const std::string& uuid, int32_t seenPrice) {
    const auto onAnswer = [this](const SFSObject& reply) {
        if (reply.EnsureGetInt("status") != 0) return ToastOf("EH0001");  // "This bid was not accepted."
        OnBid(reply);
    };
    Request("smiling.face.add.price")
        .PutUtfString("uuid", uuid)
        .PutInt("price", seenPrice)
        .Waiting()
        .Send({this, onAnswer});
}

void SmileyTreasureActivity::SendOnePriceCommand(const SmileyAuctionItemModel& item) {
    mBought = item.Uuid;  // its push may come before the reply
    Request("smiling.face.direct.buy")
        .PutUtfString("uuid", item.Uuid)
        .Waiting()
        .OnRefused({this, [this] { mBought.clear(); }})
        .Send({this, &SmileyTreasureActivity::OnBid});
}

// Shared by bids and direct purchases. A change in the kingdom's auction reaches its list through
// the pushes or the next request for it.
void SmileyTreasureActivity::OnBid(const SFSObject& reply) {
    reply.Take("list", Model.AllianceAuctionDatas);  // always the alliance's, even after a bid in the kingdom's auction
    // A reply without "coin" leaves the bag alone. CoinItem() needs the id from the main panel.
    if (reply.ContainsKey("coin")) Bag().UpdateItemCount(Model.CoinItem(), reply.EnsureGetInt("coin"));
    ToastOf(Lang::Done);
    AuctionChanged.OnNext();
}

}  // namespace SmileyTreasure
