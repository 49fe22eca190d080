/*
 * Holds the packs that can be exchanged and talks to the server about them. The replies to the
 * panel request and to an exchange both go through OnData, which reads the packs, works out the
 * red dot and then signals the page, in that order. The player's choice of reward is kept as a
 * mark in the models themselves and is sent along with the exchange.
 */
#include "activities/returning/backflowexchange/ActivityBackflowExchange.h"

#include "activities/returning/backflowexchange/ActivityBackflowExchangeView.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"

namespace BackflowExchange {

ACTIVITY_MAKER(ActivityBackflowExchange, ActivityBackflowExchangeView)

// ---- models ----

void ActivityBackflowExchangeSingleRewardModel::ParseFrom(const SFSObject& data) {
    SelectId = data.EnsureGetInt("t_id");
    IsPicked = data.EnsureGetInt("picked") == 1;
    Info = RewardItemFactory::CreateRewardItem(data);
}

void ActivityBackflowExchangeRewardModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("t", HasExchangeCount).Take("count", TotalExchangeCount).Take("ra", Selects);
    // An option whose reward this version doesn't know can't be shown.
    std::erase_if(Selects, [](const auto& option) { return !option->Info; });
    FixedReward = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
    // The cost is written as "item;count": "213726;30" gives item 213726 and count 30. With any
    // other number of parts, Cost stays as it was.
    if (const auto cost = ParseNumbers(data.EnsureGetUtfString("cost"), ';'); cost.size() == 2)
        Cost = {.ItemId = cost[0], .Count = cost[1]};
}

Ptr<ActivityBackflowExchangeSingleRewardModel> ActivityBackflowExchangeRewardModel::GetSelectedReward() const {
    // Null while no option is marked, so callers must test the result before they use it.
    const auto found = std::ranges::find(Selects, true, &ActivityBackflowExchangeSingleRewardModel::IsPicked);
    return found == Selects.end() ? nullptr : found->Raw();
}

void ActivityBackflowExchangeRewardModel::SetSelected(int32_t selectId) {
    // One pass both marks the new choice and clears the old one. An id that no option has clears
    // them all.
    for (const Ref<ActivityBackflowExchangeSingleRewardModel>& each : Selects)
        each->IsPicked = each->SelectId == selectId;
}

namespace {

struct PackLook {
    std::string_view Id;
    const char *Name, *Picture;
};

// The pictures are numbered in another order than the packs. A pack that isn't known looks like the first.
const PackLook& LookOf(const std::string& id) {
    // The names are text keys, still to be looked up: pack "2" gives the key "165726" and the
    // picture "backflow_exchange_1".
    static constexpr PackLook looks[] = {{"1", "165725", "backflow_exchange_4"},   // "Builder's Pack"
                                         {"2", "165726", "backflow_exchange_1"},   // "Supply Pack"
                                         {"3", "165727", "backflow_exchange_3"},   // "Speed Pack"
                                         {"4", "165728", "backflow_exchange_2"}};  // "Hero Pack"
    const auto found = std::ranges::find(looks, id, &PackLook::Id);
    return found == std::end(looks) ? looks[0] : *found;
}

}  // namespace

std::string ActivityBackflowExchangeRewardModel::GetSpriteName() const { return LookOf(Id).Picture; }

std::string ActivityBackflowExchangeRewardModel::GetNameKey() const { return LookOf(Id).Name; }

// ---- the event ----

void ActivityBackflowExchange::OnData(const SFSObject& reply) {
    reply.Take("details", Models);
    BoolNotify().SetValue(std::ranges::any_of(Models, &ActivityBackflowExchangeRewardModel::CanExchange));
    ModelsChanged.OnNext();
}

void ActivityBackflowExchange::CmdGetPanel() {
    Request("back.flow.exchange.panel").Loading().Send({this, &ActivityBackflowExchange::OnData});
}

void ActivityBackflowExchange::CmdReward(const ActivityBackflowExchangeRewardModel& pack, int32_t selectId) {
    const auto onExchanged = [this](const SFSObject& reply) {
        // The bag comes before OnData, whose red dot depends on whether a pack's cost is held. If
        // paying 30 of 40 stars leaves 10, a pack for 30 must no longer light it.
        if (const SFSObject paid = reply.GetSFSObject("item_info")) Bag().UpdateItemCount(paid);
        // A reply without the packs can't refresh them, so they are requested again.
        if (!reply.ContainsKey("details")) return CmdGetPanel();
        OnData(reply);
    };
    Request("back.flow.exchange.reward")
        .PutUtfString("id", pack.Id)
        .PutInt("t_id", selectId)
        .Waiting()
        .Send(Rewarding("ra", {this, onExchanged}, EnumRewardAlertType::ShowRewardList));
}

std::string ActivityBackflowExchange::GetTipStr() { return Lang::GetString(165713); }  // "Your daily tasks bring..."

}  // namespace BackflowExchange
