/*
 * Holds the wheel's prizes and prices, and carries out draws with the server. The info request
 * must be answered before PriceOf() and Prizes mean anything, since OnData() fills both. A draw's
 * reply is first booked into the player's gold, bag and rewards, and only then handed to the page,
 * so what he owns is right however long the wheel turns. Chests won by players are announced from
 * a push, apart from this path.
 */
#include "activities/draws/goldlottery/GoldLotteryActivity.h"

#include "activities/draws/goldlottery/ActivityGoldLotteryView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"

namespace GoldLottery {

ACTIVITY_MAKER(GoldLotteryActivity, ActivityGoldLotteryView)

namespace {

// Keeps the server's order but leaves out a prize for which the factory makes no card, so later
// prizes move up one place. The wheel and the search for a won prize both use the resulting list.
ItemPresenterInfoList PrizesIn(const SFSObject& data, const char* key) {
    ItemPresenterInfoList prizes;
    for (const SFSObject& prize : data.GetSFSArray(key).Objects())
        if (const auto card =
                RewardItemFactory::CreateRewardItem(static_cast<EnumRewardType>(prize.EnsureGetInt("type")),
                                                    prize.EnsureGetInt("num"), prize.EnsureGetUtfString("item_id")))
            prizes.push_back(card);
    return prizes;
}

// Somebody has won a treasure chest.
void TellChest(const SFSObject& push) {
    const int32_t kind = push.EnsureGetInt("id");  // 1 to 3: a wooden, silver or golden chest
    std::string contents;
    for (const Ref<ItemPresenterInfo>& each : RewardItemFactory::CreateRewardItems(push.GetSFSArray("grba")))
        contents += RewardSpec::WithCount(each->Name(), each->Count.Value()) + ";";
    // Kinds 1 to 3 take the texts 164601 to 164603; another kind leaves the chest's name empty,
    // and the toast still appears.
    ToastOf(164608, AsTyped(push.EnsureGetUtfString("name")),  // "{0} has won {1} in the gold lottery: {2}"
            kind >= 1 && kind <= 3 ? Lang::GetString(164600 + kind) : "", contents);
}

}  // namespace

// ---- its life ----

void GoldLotteryActivity::OnAddPushCommandHandler() { AddPushHandler("lottery.treasure.chest.big", &TellChest); }

std::string GoldLotteryActivity::GetTipStr() { return Lang::GetString(163922); }  // "A single draw turns the wheel..."

// ---- draws ----

ItemPrice GoldLotteryActivity::PriceOf(int32_t times) const {
    // One gold price is enough to make the whole run a gold run. With 0 for one draw and 500 for
    // ten, a single draw gets a price of 0 and isn't offered, even if item counts are set.
    if (mGoldForOnce != 0 || mGoldForTen != 0)
        return {.Gold = times == 1 ? mGoldForOnce : mGoldForTen, .Pattern = "{0}/{1}"};
    return {.ItemId = mItemId,
            .Count = times == 1 ? mItemsForOnce : mItemsForTen,
            .Pattern = "{1}/{0}",
            .IsNeverWithheld = true};
}

void GoldLotteryActivity::SendGoldLotteryInfoCommand(Callback<> onDone) {
    const auto onInfo = [this, onDone](const SFSObject& reply) {
        // Before onDone(), because the page reads Prizes and PriceOf() in it.
        OnData(reply);
        onDone();
    };
    Request("gold.draw.info").Loading().Send({this, onInfo});
}

void GoldLotteryActivity::OnData(const SFSObject& reply) {
    reply.Read("ii", mItemId)
        .Read("io", mItemsForOnce)
        .Read("it", mItemsForTen)
        .Read("go", mGoldForOnce)
        .Read("gt", mGoldForTen);
    Prizes = PrizesIn(reply, "rewards");
}

void GoldLotteryActivity::SendGoldLotteryStartCommand(int32_t times, Callback<ItemPresenterInfoList> onDone) {
    const auto onDrawn = [this, onDone](const SFSObject& reply) {
        // Booked before the page hears of it, so leaving during the turn loses nothing.
        OnDrawn(reply);
        onDone(PrizesIn(reply, "rewardd"));  // as the wheel shows them; "rewards" has the records to book
    };
    Request("gold.draw.start").PutInt("times", times).Waiting().Send({this, onDrawn});
}

void GoldLotteryActivity::OnDrawn(const SFSObject& reply) {
    // The reply says what was really spent, in gold and in items, so the costs aren't taken from
    // the prices held here.
    Me().AddGold(-reply.EnsureGetInt("cg"));
    Bag().ConsumeManyItem(mItemId, reply.EnsureGetInt("ct"));
    // No reward window of its own, as the page shows the prizes itself.
    Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("rewards"),
                                                                 EnumRewardAlertType::None);
}

}  // namespace GoldLottery
