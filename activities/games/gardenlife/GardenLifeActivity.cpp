/*
 * Holds the state of a garden whose cells are opened for vouchers, and of the shop that goes with
 * it, and sends the requests that change them. Each reply ends in GardenLifeModel::ParseFrom,
 * mostly through OnReply, which then fires Changed so that listeners read the new state from Info.
 * Replies of several kinds fill the same model, so the round, the page's rewards, the shop's ids
 * and the points are touched only when a reply has them. Rewards are booked before the model is
 * renewed.
 */
#include "activities/games/gardenlife/GardenLifeActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/gardenlife/GardenLifeView.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"

namespace GardenLife {

ACTIVITY_MAKER(GardenLifeActivity, GardenLifeView)

// ---- models ----

void GardenLifeCellModel::ParseFrom(const SFSObject& data) {
    data.Take("i", Pos).Take("c", Color).Take("open", Open).Take("self", Self).Take("is_big", BigReward);
    if (const SFSArray records = data.GetSFSArray("ra")) Rewards = RewardItemFactory::Parse2RewardList(records);
}

void GardenLifeRewardModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("tips", Tip).Take("state", State).Take("re", Left);
    // IsChecked is what the box shows, and Tip what the server has saved. They start equal, and
    // SendTipCmd brings them together again after a change.
    IsChecked = Tip;
    for (const SFSObject& need : data.GetSFSArray("need").Objects()) {
        const Cost cost = Cost::OfItem(need.EnsureGetInt("id"), need.EnsureGetInt("num"));
        if (cost.Held) Costs.push_back(cost);  // a material that this version doesn't know blocks no offer
    }
    if (const SFSObject reward = data.GetSFSObject("reward"))
        Reward = RewardItemFactory::CreateRewardItem(EnumRewardType{reward.EnsureGetInt("type")}, reward,
                                                     /*isMyGotReward=*/false);
}

void GardenLifeModel::ParseFrom(const SFSObject& data) {
    DefaultActivityInfo::ParseFrom(data);
    data.Take("open", CurNum).Take("total", TotalNum).Take("o_r", OneNeedNum).Take("t_r", TenNeedNum);
    data.Take("t_id", MaxPage).Take("ext_i", MustGetItemId);
    if (const SFSValue round = data.GetData("round")) TakeRound(round.ToInt());
    data.Take("box", CellList).Take("goods", ExchangeList);
    // An offer whose reward couldn't be created has nothing to sell, and the code that reads the
    // list can rely on Reward.
    std::erase_if(ExchangeList, [](const auto& offer) { return !offer->Reward; });
    if (const SFSArray records = data.GetSFSArray("reward")) RewardList = RewardItemFactory::Parse2RewardList(records);
    if (const SFSValue ids = data.GetData("e_i")) {
        // The parts are views into this text, so it has to live until assign has copied them.
        // "12|34" gives the ids "12" and "34".
        const std::string text = ids.ToUtfString();
        const std::vector<std::string_view> each = Split(text, '|');
        ExchangeIdList.assign(each.begin(), each.end());
    }
    if (const SFSValue points = data.GetData("point")) Me().ToyPoints.SetValue(points.ToInt());
}

// Tells the player when the garden on his page was replaced by a new one. Going from round 3 to 4
// on page 1 shows the toast. Turning from page 1 to page 2 doesn't, whatever the rounds are, as
// mRoundPage still holds 1 while CurPage is 2 already. A previous round of 0 means that none was
// known.
void GardenLifeModel::TakeRound(int32_t round) {
    const int32_t previousRound = std::exchange(Round, round);
    const int32_t previousPage = std::exchange(mRoundPage, CurPage);
    if (previousRound > 0 && previousRound != Round && previousPage == CurPage)
        ToastOf("garden_life_tip7");  // "This garden was opened..."
}

// False for an empty list, too, so nothing counts as closed before the first cells have come.
bool GardenLifeModel::HasBoxUnopen() const {
    return std::ranges::count(CellList, false, &GardenLifeCellModel::Open) > 0;
}

// An offer without a limit (-1) lights no red dot.
bool GardenLifeModel::HasShowTip() const {
    return std::ranges::any_of(ExchangeList, [](const auto& offer) { return offer->Left > 0 && offer->IsWorthADot(); });
}

// The type is compared as well, because an id alone doesn't tell goods from other kinds of reward.
// The shop's ids are kept as text, so the number is turned into text first.
bool GardenLifeModel::IsExchangeItem(const ItemPresenterInfo& item) const {
    return item.RewardType == EnumRewardType::R_GOODS &&
           std::ranges::count(ExchangeIdList, std::to_string(item.Id)) > 0;
}

// ---- its life ----

void GardenLifeActivity::OnAddPushCommandHandler() { AddNewsHandler("push.garden.life.have.ra"); }

// Without a known item there is no name to quote, and the tip stays empty.
std::string GardenLifeActivity::GetTipStr() {
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(NumberOrZero(Info.MustGetItemId));
    return item ? Lang::GetString("garden_life_tip", item->Name()) : "";
}

// ---- requests ----

void GardenLifeActivity::OnReply(const SFSObject& reply) {
    Info.ParseFrom(reply);
    Changed.OnNext();
}

// CurPage changes when the reply is there, so a failed request leaves Info on the page whose cells
// it holds. It is set before OnReply because TakeRound compares it with the page of the previous
// round.
void GardenLifeActivity::SendPanelCmd(int32_t page) {
    const auto onPage = [this, page](const SFSObject& reply) {
        Info.CurPage = page;
        OnReply(reply);
    };
    Request("garden.life.panel").PutInt("page", page).Loading().Send({this, onPage});
}

// The page and round go along with the cell's position, as the same position exists on other pages
// and in later rounds.
void GardenLifeActivity::SendAppointCmd(const GardenLifeCellModel& cell) {
    Request("garden.life.index.open")
        .PutInt("page", Info.CurPage)
        .PutInt("round", Info.Round)
        .PutInt("index", cell.Pos)
        .Waiting()
        .Send({this, &GardenLifeActivity::OnOpened});
}

void GardenLifeActivity::SendRandomCmd(int32_t times) {
    Request("garden.life.random.open")
        .PutInt("page", Info.CurPage)
        .PutInt("round", Info.Round)
        .PutInt("times", times)
        .Waiting()
        .Send({this, &GardenLifeActivity::OnOpened});
}

// The reply to opening a cell. Another player may have opened it first: then it brings nothing.
void GardenLifeActivity::OnOpened(const SFSObject& reply) {
    enum State { Opened = 1, Taken = 2 };
    // A random opening may bring fewer cells than were asked for, so the toast quotes the counts
    // of the reply and not those of the request.
    const int32_t state = reply.EnsureGetInt("state");
    if (state == Taken) ToastOf("garden_life_tip1");  // "Somebody has opened this cell already."
    // "{0} {0:cell|cells} opened for {1} {1:voucher|vouchers}."
    if (state == Opened && reply.ContainsKey("times"))
        ToastOf("garden_life_tip5", reply.EnsureGetInt("times"), reply.EnsureGetInt("use_p"));
    if (state != Taken)  // a reply without a state brings rewards, too
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("ra"),
                                                                     EnumRewardAlertType::ShowRewardList);
    // This runs for a taken cell as well, so that listeners hear of the reply although it brought
    // no reward.
    OnReply(reply);
}

void GardenLifeActivity::SendExchangePanelCmd() {
    Request("garden.life.shop.panel").Loading().Send({this, &GardenLifeActivity::OnReply});
}

// The callbacks hold the offer itself, because a reply that comes in the meantime may replace
// ExchangeList. onSet saves the state that was sent, and the Changed in onEnd redraws the page
// after success and failure alike.
void GardenLifeActivity::SendTipCmd(const Ref<GardenLifeRewardModel>& offer) {
    const auto onSet = [this, offer, isChecked = offer->IsChecked](const SFSObject& reply) {
        offer->Tip = offer->IsChecked = isChecked;  // a time-out may have taken it back
        Info.ParseFrom(reply);
        // The dot depends on IsChecked and on the list, so it is worked out after both have been
        // renewed.
        BoolNotify().SetValue(Info.HasShowTip());
    };
    const auto onEnd = [this, offer] {
        offer->IsChecked = offer->Tip;  // when the server refuses, the box shows the old state again
        Changed.OnNext();
    };
    Request("garden.life.shop.tips")
        .PutUtfString("id", offer->Id)
        .PutBool("tip", offer->IsChecked)
        .Finally({this, onEnd})
        .Waiting()
        .Send({this, onSet});
}

// The reply's counts don't include the rewards yet, so they are set first.
void GardenLifeActivity::SendExchangeCmd(const GardenLifeRewardModel& offer) {
    const auto onExchanged = [this](const SFSObject& reply) {
        for (const SFSObject& item : reply.GetSFSArray("item").Objects())
            Bag().UpdateItemCount(item.EnsureGetUtfStringAsInt("id", 0), item.EnsureGetInt("num"));
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("ra"),
                                                                     EnumRewardAlertType::ShowRewardList);
        OnReply(reply);
    };
    Request("garden.life.shop.buy").PutUtfString("id", offer.Id).Waiting().Send({this, onExchanged});
}

}  // namespace GardenLife
