/*
 * Requests the presents, exchanges cards for them and decides when the red point shows. Each list
 * reply goes through OnData, which updates the fields, then the red point, and last tells the page
 * through ModelChanged. After an exchange the cards are deducted here and the list is requested
 * again, so the numbers sold and left come from the server.
 */
#include "activities/stores/redemption/RedemptionPresentActivity.h"

#include "activities/stores/redemption/RedemptionPresentActView.h"
#include "app/localization/Lang.h"
#include "city/items/views/ItemViewParts.h"
#include "city/rewards/RewardItemFactory.h"

namespace RedemptionPresent {

ACTIVITY_MAKER(RedemptionPresentActivity, RedemptionPresentActView)

void RedemptionPresentActModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("need_cards", CurrentPrice).Take("sold", HasBuyCount).Take("left", Left);
    // A limit of zero or less leaves MaxBuyCount at its default.
    if (const int32_t limit = data.EnsureGetInt("limit"); limit > 0) MaxBuyCount = limit;
    // Must follow the limit, which would otherwise overwrite it. With 3 sold, the maximum becomes
    // 3 and nothing remains to buy.
    if (data.EnsureGetBool("empty")) MaxBuyCount = HasBuyCount;  // out of stock
    ItemPresenterInfo =
        RewardItemFactory::CreateRewardItem(static_cast<EnumRewardType>(data.EnsureGetInt("type")),
                                            data.EnsureGetInt("item_count"), data.EnsureGetUtfString("item_id"));
}

std::string RedemptionPresentActModel::LimitText() const {
    return IsSoldOut() ? Lang::GetString(Lang::SoldOut) : Lang::GetString(160093, LeftToBuy());  // "{0} left"
}

std::string RedemptionPresentActivity::GetTipStr() {
    const Ptr<ItemInfo> card = Bag().EnsureGetItemById(GoodsId);
    return Lang::GetString("thanksgiving_recharge_rule", card ? card->Name() : "");
}

void RedemptionPresentActivity::SendRedemptionPresentInfoCmd() {
    Request("thanksgiving.gift.open").Loading().Send({this, &RedemptionPresentActivity::OnData});
}

// The reply contains what he has received, but not how many cards are left.
void RedemptionPresentActivity::SendRedemptionPresentExchangeCmd(const RedemptionPresentActModel& present,
                                                                 int32_t count, Callback<bool> onDone) {
    // The cost is worked out now, in 64 bits, because the reference to the present may not outlive
    // the wait for the reply. Four presents at 5 cards each cost 20.
    const auto onExchanged = [this, onDone, cost = int64_t{present.CurrentPrice} * count] {
        if (const Ptr<ItemInfo> card = Bag().EnsureGetItemById(GoodsId))
            card->Count.SetValue(std::max<int64_t>(card->Count.Value() - cost, 0));
        SendRedemptionPresentInfoCmd();
        onDone(true);
    };
    Request("thanksgiving.gift.exchange")
        .PutInt("id", present.Id)
        .PutInt("ex_num", count)
        .Waiting()
        .OnError(StoreGoods::NotBought(onDone))
        .Send(Rewarding("rewards", {this, onExchanged}));
}

void RedemptionPresentActivity::OnData(const SFSObject& reply) {
    reply.Take("gifts", Presents);
    // Entries without a reward to show are dropped before the red point and the page use the list.
    std::erase_if(Presents, [](const auto& present) { return !present->ItemPresenterInfo; });
    // A missing or zero id keeps the present card.
    if (const int32_t card = reply.EnsureGetUtfStringAsInt("show_item", 0)) GoodsId = card;
    if (reply.ContainsKey("act_id")) JumpActID = reply.EnsureGetUtfStringAsInt("act_id", 0);
    // Milliseconds become seconds.
    if (reply.ContainsKey("next_round")) mRefreshTime = reply.EnsureGetDouble("next_round") / 1000;
    // Comes after GoodsId is set, since it counts that card.
    RefreshRedPoint();
    ModelChanged.OnNext();
}

void RedemptionPresentActivity::RefreshRedPoint() {
    const int64_t cards = Bag().GetItemCount(GoodsId);
    // With 8 cards, a present for 5 lights the point, but one for 10 does not.
    BoolNotify().SetValue(std::ranges::any_of(
        Presents, [=](const auto& present) { return !present->IsSoldOut() && present->CurrentPrice <= cards; }));
}

}  // namespace RedemptionPresent
