/*
 * Keeps the event's panel and shop, and brings the player into a match. Replies are parsed into
 * public fields, and then ViewDataChanged or ShopChanged tells the pages to read them. For a
 * match, RequestMatch first listens for the server's push, then queues him and opens the waiting
 * window; the push closes all windows and moves his city to the battlefield. Saving a team and
 * leaving the queue ask for the panel again, so that it matches the server.
 */
#include "activities/battles/singlepvp/ActivitySinglePVP.h"

#include "activities/battles/singlepvp/ActivitySinglePVPReadyDialog.h"
#include "activities/battles/singlepvp/ActivitySinglePVPView.h"
#include "activities/framework/ActivitySystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/formations/TroopController.h"
#include "config/general/GoodsTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace SinglePvp {

ACTIVITY_MAKER(ActivitySinglePVP, ActivitySinglePVPView)

std::string ActivitySinglePVP::GetTipStr() { return Lang::GetString("tsbg_21"); }  // "Everybody fights alone, on a..."

// ---- its page ----

// A stage whose time has other parts never begins.
SinglePVPStage SinglePVPStage::InitByTimeStr(std::string_view time) {
    const std::vector<std::string_view> times = Split(time, '#');
    if (times.size() != 2) return {};
    // Milliseconds become whole seconds: "60000#120000" gives 60 to 120.
    return {NumberOrZero<int64_t>(times[0]) / DateTime::Second, NumberOrZero<int64_t>(times[1]) / DateTime::Second};
}

void SinglePVPRankModel::ParseFrom(const SFSObject& data) {
    data.Take("rank1", Rank1).Take("rank2", Rank2).Take("add_point", AddPoint);
    // Still without the points: the item that stands for them is named once for the whole panel,
    // so ParseViewData adds them.
    RwdList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

bool ActivitySinglePVP::InTimeWindow() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Both ends are excluded: a stage from 60 to 120 is open from 61 to 119. Without stages the
    // answer is false.
    return std::ranges::any_of(
        Stages, [now](const SinglePVPStage& stage) { return stage.StartTime < now && now < stage.EndTime; });
}

void ActivitySinglePVP::GetViewData() {
    Request("battle.royale.get.panel").Loading().Send({this, &ActivitySinglePVP::ParseViewData});
}

bool ActivitySinglePVP::TakePointItem(const SFSObject& data) {
    // An item that our tables lack leaves ExchangeItemId as it was, so the last usable one stays
    // in force.
    const int32_t item = data.EnsureGetInt("item_id");
    if (!GoodsConfig::GetDataById(item)) return false;
    ExchangeItemId = item;
    return true;
}

// His team has no plane there.
void ActivitySinglePVP::ParseTeam(const SFSObject& troops) {
    Ref<SavedMarchFormationInfo>& team = Systems().Troops()->Troop().SinglePVPFormationInfo;
    HasTroops = bool(troops);
    // A new object each time, so nothing of the former team is left when the reply has no
    // "troops".
    team = Make<SavedMarchFormationInfo>();
    if (troops) team->ParseFromSinglePVP(troops);
    // Set after parsing, so that these values win over whatever the reply brought.
    team->Plane = EnumPlaneType::None;
    team->AirplaneMarch = false;
}

void ActivitySinglePVP::ParseViewData(const SFSObject& data) {
    ParseTeam(data.GetSFSObject("troops"));
    Stages.clear();
    for (const SFSValue& time : data.GetData("time_interval").Elements())
        Stages.push_back(SinglePVPStage::InitByTimeStr(time.ToUtfString()));
    data.Read("week_point", PointCount).Read("max_score", MaxPoint).Read("match_num", MaxPlayerNum);
    // If the item is unknown, the ranks keep their former rows, but the stages and numbers above
    // are new, so the pages are told in either case.
    if (TakePointItem(data)) {
        data.Read("rank_reward", RankList);
        // The points go in front: a row with AddPoint 50 and two rewards lists the 50 points, then
        // those two.
        for (const Ref<SinglePVPRankModel>& row : RankList)
            row->RwdList.insert(row->RwdList.begin(),
                                RewardItemFactory::CreateRewardItem(ExchangeItemId, row->AddPoint));
    }
    ViewDataChanged.OnNext();
}

// ---- the shop ----

void ActivitySinglePVP::GetShopData() {
    Request("battle.royale.store.panel").Loading().Send({this, &ActivitySinglePVP::ParseShopData});
}

void ActivitySinglePVP::ParseShopData(const SFSObject& data) {
    ShopList.clear();
    // With an unknown item the loop gets no rows. The shop is then empty, and ShopChanged still
    // fires so that the page shows it so.
    const SFSArray rows = TakePointItem(data) ? data.GetSFSArray("c_s") : SFSArray();
    for (const SFSObject& row : rows.Objects()) {
        const Ref<ItemPresenterInfo> offer = RewardItemFactory::CreateRewardItem(row.GetSFSObject("r"));
        // Skipped before anything is added, so each entry of ShopList has an item to show.
        if (!offer) continue;
        const Ref<SinglePVPShopModel> goods = ShopList.emplace_back(Make<SinglePVPShopModel>());
        goods->ItemPresenterInfo = offer;
        row.Take("id", goods->ConfigId).Take("n_c", goods->CurrentPrice).Take("o_c", goods->OriginalPrice);
        row.Take("l_c", goods->MaxBuyCount).Take("b_c", goods->HasBuyCount).Take("d", goods->mDiscount);
        if (goods->MaxBuyCount < 1) goods->MaxBuyCount = -1;  // without a limit
    }
    ShopChanged.OnNext();
}

void ActivitySinglePVP::SingleShopExchange(const StoreGoods& goods, int32_t count, Callback<bool> onDone) {
    // `goods` isn't captured, as it is only a reference and may be gone when the reply comes. The
    // payment is booked before `onDone`, so the caller already sees the new balance, and the shop
    // is requested last to renew the counts of what he has bought.
    const auto book = [this, onDone](const SFSObject& reply) {
        if (const SFSObject paid = reply.GetSFSObject("item")) Bag().HandleUpdateResAndItem(paid);
        onDone(true);
        GetShopData();
    };
    Request("battle.royale.exchange.reward")
        .PutUtfString("id", goods.ConfigId)
        .PutInt("num", count)
        .Waiting()
        .OnError(StoreGoods::NotBought(onDone))
        .Send(Rewarding("rwd", {this, book}));
}

// ---- a match ----

void ActivitySinglePVP::OnTeamSaved() {
    // The event may not be running when a team is saved; then there is nothing to update.
    const Ptr<ActivitySinglePVP> event = GetActivity<ActivitySinglePVP>();
    if (!event) return;
    // Set at once instead of waiting for the panel, whose reply sets it again from "troops".
    event->HasTroops = true;
    event->GetViewData();
}

void ActivitySinglePVP::RequestMatch(Callback<> onQueued) {
    RegistMatchPush();  // first, as a match may begin at once
    const auto wait = [=, this](const SFSObject& reply) {
        onQueued();
        // After a late answer he may have his match already, or have asked twice.
        if (mMatchHandler.IsDisposed() || TopAlert<ActivitySinglePVPReadyDialog>()) return;
        OpenAlert<ActivitySinglePVPReadyDialog>({.IsFullScreen = true})->ShowPlayers(reply.EnsureGetInt("n"));
    };
    Request("battle.royale.roll.request").Waiting().Send({this, wait});
}

void ActivitySinglePVP::CancelMatch(Callback<SFSObject> onCancelled, Callback<> onEnd) {
    // The panel is requested again even after a refusal. The push handler stays registered, so a
    // match that was found in the meantime still takes him along.
    Request("battle.royale.cancel.roll.request")
        .Waiting()
        .Finally(std::move(onEnd))
        .Finally({this, &ActivitySinglePVP::GetViewData})
        .Send(std::move(onCancelled));
}

void ActivitySinglePVP::RegistMatchPush() {
    const auto go = [this](const SFSObject& match) {
        // Stops listening first, so that a second push can't move him again.
        UnRegistMatchPush();
        UIManager::BackToUIMain();
        CrossBattlefield(match.EnsureGetInt("sid"));
    };
    // Assigning replaces the previous handler, so repeated requests still leave a single one.
    mMatchHandler = Systems().Net()->SFS().AddPushCommandHandler("push.battle.royale.match", {this, go});
}

void ActivitySinglePVP::CrossBattlefield(int32_t serverId) {
    Systems().WorldMap()->CrossServerController().MoveCityToOtherBattleField(serverId, {},
                                                                             EnumCrossServerType::SinglePVP);
}

}  // namespace SinglePvp
