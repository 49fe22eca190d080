/*
 * Keeps the client's copy of the event: each request parses its reply into a model or the gift
 * list and then fires the matching Subject, so that whoever listens redraws from data that is
 * already complete. Pushes only show a toast or ask for fresh details. The red dot needs no page:
 * gifts and achievements are requested shortly after login, and a job that runs each second works
 * the dot out from them. Claims are marked locally once the server has replied, without asking for
 * the whole list again.
 */
#include "activities/hunts/christmasboss/ChristmasPveActivity.h"

#include "activities/common/stores/StoreGoods.h"
#include "activities/hunts/christmasboss/ActivityChristmasPVEView.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "net/NetSystem.h"
#include "net/line/PendingActionMgr.h"
#include "player/models/PlayerModel.h"
#include "scene/core/SceneContext.h"
#include "ui/alerts/ToastOf.h"

namespace ChristmasPve {

ACTIVITY_MAKER(ChristmasPveActivity, ActivityChristmasPVEView)

// ---- life ----

// The red dot is set before the page is opened, and follows the items in his bag.
void ChristmasPveActivity::OnActivitySystemInitEnd() {
    GameActivity::OnActivitySystemInitEnd();
    AskForRedDot();
    // Gifts and achievements are evaluated anew at each tick, so no reply handler has to touch the
    // dot. Outside the Open state the job leaves the dot as it is.
    const auto updateRedDot = [this](int64_t) {
        if (State() == EnumActivityState::Open) BoolNotify().SetValue(HasGiftTip() || AchievementModel.IsShowTip());
    };
    AddSecondTickJob({this, updateRedDot});
}

void ChristmasPveActivity::AskForRedDot() {
    // The state is tested when the queued action runs, not when it is queued, as the event may
    // open or end in between.
    const auto ask = [this] {
        if (State() != EnumActivityState::Open) return;
        SendGetRechargeCommand();
        SendGetAchievementCommand();
    };
    Systems().Net()->GetPendingActionMgr().PendingActionInQueue({this, ask}, /*delayTimeAfterLogin=*/2);
}

void ChristmasPveActivity::OnAddPushCommandHandler() {
    AddPushHandler("christmas.boss.appearance", {this, [this](const SFSObject&) { OnBossAppeared(); }});
    // An achievement was finished: the tab asks for them once he opens it.
    AddPushHandler("push.christmas.boss.abulb", [](const SFSObject&) {});
}

// The details are requested only for an open page; otherwise InfoModel keeps its old values until
// somebody asks for it.
void ChristmasPveActivity::OnBossAppeared() {
    const SceneType scene = Scenes().CurrentSceneType();
    if (scene == SceneType::BigMap || scene == SceneType::Home) ToastOf(5400801);  // "The Christmas boss has..."
    if (Page()) SendGetActivityDetailCommand();
}

bool ChristmasPveActivity::HasGiftTip() const { return std::ranges::any_of(Gifts, &GiftsModel::IsWorthADot); }

std::string ChristmasPveActivity::GetTipStr() { return Lang::GetString("christmas_pve_rule"); }

// ---- requests ----

void ChristmasPveActivity::SendGetActivityDetailCommand() {
    const auto onInfo = [this](const SFSObject& reply) {
        InfoModel.ParseFrom(reply);
        InfoChanged.OnNext();
    };
    Request("christmas.boss.info").Loading().Send({this, onInfo});
}

// Serves both the opening of the shop and an exchange, as both replies carry the full list. Gifts
// for which no Reward could be created are dropped before listeners are told, so they may use
// Reward without a null check.
void ChristmasPveActivity::ReadGifts(const SFSObject& reply) {
    reply.Take("gifts", Gifts);
    std::erase_if(Gifts, [](const auto& gift) { return !gift->Reward; });
    GiftsChanged.OnNext();
}

void ChristmasPveActivity::SendGetRechargeCommand() {
    Request("christmas.boss.shop.open").Loading().Send({this, &ChristmasPveActivity::ReadGifts});
}

void ChristmasPveActivity::SendExchangeCommand(int32_t giftId, int32_t count, Callback<bool> whenDone) {
    // The callback comes last, so it already finds the bag and the gifts in their new state. A
    // failed request goes to StoreGoods::NotBought with the same callback instead.
    const auto onExchanged = [this, whenDone](const SFSObject& reply) {
        // What he has paid with counts first, as it may be among the rewards.
        if (const SFSObject coins = reply.GetSFSObject("item")) Bag().UpdateItemCount(coins);
        Rewarding("rewards")(reply);
        ReadGifts(reply);
        whenDone(true);
    };
    Request("christmas.boss.shop.exchange")
        .PutInt("id", giftId)
        .PutInt("count", count)
        .Waiting()
        .OnError(StoreGoods::NotBought(whenDone))
        .Send({this, onExchanged});
}

void ChristmasPveActivity::SendGetAchievementCommand() {
    const auto onAchievements = [this](const SFSObject& reply) {
        AchievementModel.ParseFrom(reply);
        AchievementsChanged.OnNext();
    };
    Request("christmas.boss.achievement").Loading().Send({this, onAchievements});
}

void ChristmasPveActivity::SendGetAchievementRewardCommand(int32_t id) {
    // The reply's achievements are not read: the captured id tells which one to mark.
    const auto onClaimed = [this, id](const SFSObject&) {
        AchievementModel.OnGetReward(id);
        AchievementsChanged.OnNext();
    };
    Request("christmas.boss.achievement.reward").PutInt("id", id).Waiting().Send(Rewarding("ra", {this, onClaimed}));
}

void ChristmasPveActivity::SendGetAchievementFinalRewardCommand() {
    // After a claim R is true, so a second tap sends nothing. FinalReward can be read without a
    // check, as the model replaces a null one.
    if (!AchievementModel.FinalReward->IsClaimable()) return;
    const auto onClaimed = [this](const SFSObject&) {
        AchievementModel.FinalReward->R = true;
        AchievementsChanged.OnNext();
    };
    // The same command as for a single achievement; "final" takes the place of "id".
    Request("christmas.boss.achievement.reward")
        .PutBool("final", true)
        .Waiting()
        .Send(Rewarding("ra", {this, onClaimed}));
}

void ChristmasPveActivity::SendGetRankCommand() {
    const auto onRanks = [this](const SFSObject& reply) {
        RankModel.ParseFrom(reply);
        RanksChanged.OnNext();
    };
    Request("christmas.boss.rank").Loading().Send({this, onRanks});
}

void ChristmasPveActivity::SendBuyAttackCommand(Callback<SFSObject> callback) {
    Request("christmas.boss.buy.attack").Waiting().Send([callback](const SFSObject& reply) {
        // The player's gold is updated first, so the callback can show the new balance. No Subject
        // is fired here: the caller gets the whole reply and has to show the attacks itself.
        reply.Take("gold", Me().Gold);
        callback(reply);
    });
}

}  // namespace ChristmasPve
