/*
 * Keeps the rewards that cards can be exchanged for, sends the exchanges, and decides whether the
 * red dot is lit. Every reply with data goes through OnData, which replaces the list, loads his
 * reminders into it and then tells the page through ModelChanged. After an exchange the counts are
 * first adjusted here, so that the page changes at once, and then requested again, so that the
 * server's numbers win. The dot is worked out each second from the same list, which is why the
 * data are requested even before the page is opened.
 */
#include "activities/stores/superreward/ThanksgivingRechargeActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/stores/superreward/ActivityExchangeSuperRewardView.h"
#include "activities/tasks/sevendaytrain/SevenDayTrainActivity.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/types/ItemIds.h"

namespace SuperReward {

namespace {

constexpr const char* Save_Key = "ThanksgivingRechargeNew_tips_";

std::string NameOfGoods(int32_t id) {
    // An id below 1 means that none is set. The empty name it gives lets GetTipStr try the next
    // choice.
    const Ptr<ItemInfo> item = id > 0 ? Bag().EnsureGetItemById(id) : nullptr;
    return item ? item->Name() : "";
}

}  // namespace

ACTIVITY_MAKER(ThanksgivingRechargeActivity, ActivityExchangeSuperRewardView)

void SuperRewardInfo::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("need_cards", NeedCards).Take("sold", Sold).Take("limit", Limit);
    // Only "empty" says that it is sold out; "left" is just the number beside it.
    const int32_t left = data.EnsureGetInt("left");
    // -1 means that no number is known. A limit of 3 with 2 left gives 2; no limit gives -1, and
    // so does 0 left while "empty" isn't set.
    Left = Limit > 0 && left > 0 ? left : -1;
    if (data.EnsureGetBool("empty")) Left = 0;
    Costs = {Cost::OfItem(ThanksgivingRechargeActivity::CostItemId, NeedCards)};
    Reward = RewardItemFactory::CreateRewardItem(static_cast<EnumRewardType>(data.EnsureGetInt("type")),
                                                 data.EnsureGetInt("item_count"), data.EnsureGetUtfString("item_id"));
}

// Explains where the cards come from: boxes of the event "Training Camp".
std::string ThanksgivingRechargeActivity::GetTipStr() {
    constexpr int32_t plainBox = ItemIds::TrainingBox, boxOfTheSkin = 213328;
    const SevenDayTrain::ActivitySevenDayTrainDataCom& training =
        GetActivity<SevenDayTrain::SevenDayTrainActivity>()->Info;
    // Each name falls back in turn: first the training's own item, then for the box the one of the
    // skin, and last the ordinary one.
    std::string card = NameOfGoods(training.ExchangeId), box = NameOfGoods(training.BoxId);
    if (card.empty()) card = NameOfGoods(CostItemId);
    if (box.empty() && Info.Skin == Info.HasSkin) box = NameOfGoods(boxOfTheSkin);
    if (box.empty()) box = NameOfGoods(plainBox);  // not every table has the skin's
    // The text may name the card twice.
    return Lang::GetString(163727, card, card, box);  // "You pay for rewards with these: {0}. You find..."
}

// ---- requests ----

void ThanksgivingRechargeActivity::SendNewThanksgivingRechargeGetDataCommand() {
    Request("thanksgiving.gift.open.newplayer").Loading().Send({this, &ThanksgivingRechargeActivity::OnData});
}

// The reply contains what he has received, but not how many cards are left.
void ThanksgivingRechargeActivity::SendNewThanksgivingRechargeExchangeCommand(const SuperRewardInfo& row) {
    // The id and the price are copied, because the list may have been replaced and the row be gone
    // when the reply comes.
    const auto onExchanged = [this, id = row.Id, cards = row.NeedCards] {
        // Never below zero: 7 cards less 5 leave 2, but 3 less 5 leave 0.
        if (const Ptr<ItemInfo> card = Bag().EnsureGetItemById(CostItemId))
            card->Count.SetValue(std::max<int64_t>(card->Count.Value() - cards, 0));
        // Only a count above 0 goes down. -1 would otherwise drift, and 0 is sold out already.
        for (const Ref<SuperRewardInfo>& each : SuperRewardList)  // until the new data come
            if (each->Id == id && each->Left > 0) --each->Left;
        ModelChanged.OnNext();
        SendNewThanksgivingRechargeGetDataCommand();
    };
    Request("thanksgiving.gift.exchange.newplayer")
        .PutInt("id", row.Id)
        .Waiting()
        .Send(Rewarding("rewards", {this, onExchanged}));
}

void ThanksgivingRechargeActivity::OnData(const SFSObject& reply) {
    reply.Take("gifts", SuperRewardList);
    // Rows whose reward couldn't be created go first, since the exchange dialog reads the reward's
    // name.
    std::erase_if(SuperRewardList, [](const auto& row) { return !row->Reward; });
    // The rows are new with every reply, so his choices are loaded each time, and before the page
    // draws them.
    ExchangeReminders::Load(Save_Key, {SuperRewardList.begin(), SuperRewardList.end()});
    ModelChanged.OnNext();
}

void ThanksgivingRechargeActivity::SaveInfo() {
    ExchangeReminders::Save(Save_Key, {SuperRewardList.begin(), SuperRewardList.end()});
}

// ---- the red dot ----

void ThanksgivingRechargeActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    if (State() == EnumActivityState::Open) SendNewThanksgivingRechargeGetDataCommand();
    AddSecondTickJob({this, &ThanksgivingRechargeActivity::RefreshRedPoint});  // he gets cards elsewhere
}

void ThanksgivingRechargeActivity::OnUnlockByMainCityLevel() {
    // The request at the start is skipped while the event isn't open, so the data may be needed
    // now.
    if (CanShow()) SendNewThanksgivingRechargeGetDataCommand();
}

void ThanksgivingRechargeActivity::RefreshRedPoint() {
    // An empty list puts the dot out, as before the first reply.
    BoolNotify().SetValue(std::ranges::any_of(SuperRewardList, [](const auto& row) { return row->IsWorthADot(); }));
}

}  // namespace SuperReward
