/*
 * Holds the latest panel of the board and sends the requests that change it. Loading uses one
 * command; drawing, striking out and resetting share another, told apart by the panel state sent
 * as a number. Successful replies go through OnData, which replaces the panel and sets the
 * notification, before an event tells the page. A draw is reported through Drawn instead of
 * PanelChanged, because the page holds its redraw back until the light has stopped.
 */
#include "activities/draws/chargelottery/ChargeLotteryActivity.h"

#include "activities/common/rewards/TellWhenPlayed.h"
#include "activities/draws/chargelottery/ActivityChargeLotteryView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "progression/purchases/GoldExchangeItem.h"

namespace ChargeLottery {

ACTIVITY_MAKER(ChargeLotteryActivity, ActivityChargeLotteryView)

void LotteryItemModel::ParseFrom(const SFSObject& data) {
    data.Take("id", ID).Take("s", State);
    Reward = RewardItemFactory::CreateRewardItem(data.EnsureGetInt("it_id"), data.EnsureGetInt("num"));
}

void ChargeLotteryPanelModel::ParseFrom(const SFSObject& data) {
    data.Take("c", CurrentState).Take("dis", IsDiscount).Take("re_p", ResetPrice).Take("id", GetItemID);
    data.Take("e_id", ChargeID).Take("e_id2", ChargeID2).Take("rds", LotteryItems);
}

int32_t ChargeLotteryPanelModel::DrawnIndex() const {
    const auto drawn = std::ranges::find_if(LotteryItems, [this](const auto& item) { return item->ID == GetItemID; });
    return drawn == LotteryItems.end() ? -1 : static_cast<int32_t>(drawn - LotteryItems.begin());
}

// "A pack unlocks a draw: one of the rewards on the board is yours..."
std::string ChargeLotteryActivity::GetTipStr() { return Lang::GetString("Baitailang_2"); }

void ChargeLotteryActivity::OnData(const SFSObject& reply) {
    // A new model starts from its defaults, so no field of the former panel lives on in it.
    Panel = Make<ChargeLotteryPanelModel>();
    Panel->ParseFrom(reply);
    // Set in every state but Charge, that is, when the board waits for something other than buying
    // the pack.
    BoolNotify().SetValue(Panel->CurrentState != ChargeLotteryPanelModel::Charge);
}

void ChargeLotteryActivity::SendGetCommand() {
    const auto onPanel = [this](const SFSObject& reply) {
        OnData(reply);
        PanelChanged.OnNext();
    };
    Request("link.invest.panel").Loading().Send({this, onPanel});
}

Command ChargeLotteryActivity::OperateRequest(ChargeLotteryPanelModel::PanelState operate, const std::string& id) {
    return Request("link.invest.draw").PutInt("o", operate).PutUtfString("id", id);
}

void ChargeLotteryActivity::SendOperateCommand(ChargeLotteryPanelModel::PanelState operate, const std::string& id) {
    OperateRequest(operate, id)
        .Waiting()
        .Finally({this, [this] { PanelChanged.OnNext(); }})
        .Send({this, &ChargeLotteryActivity::OnData});
}

// The reward is booked at once. The page shows it when the light has stopped.
void ChargeLotteryActivity::Draw() {
    const auto onEnd = [this] {
        // Runs after onDrawn, or alone when the draw was refused. In that case mGot is still
        // empty, and the page takes the empty list for a refusal. Emptying mGot keeps these prizes
        // out of the next draw.
        const ItemPresenterInfoList prizes = std::exchange(mGot, {});
        if (Page())
            Drawn.OnNext(prizes);
        else
            TellWhenPlayed(*this, 0, prizes);
    };
    const auto onDrawn = [this](const SFSObject& reply) {
        OnData(reply);
        // Booked with no alert of its own, since the prizes are announced later, by the page or by
        // TellWhenPlayed.
        if (const SFSArray records = reply.GetSFSArray("rd"))
            mGot = Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records, EnumRewardAlertType::None);
    };
    OperateRequest(ChargeLotteryPanelModel::Lottery, "").Finally({this, onEnd}).Send({this, onDrawn});
}

void ChargeLotteryActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    // Without a panel there is nothing to renew, as the page requests one when it opens. Other
    // packs don't change the board.
    if (Panel && pack.Id == Panel->ChargeID) SendGetCommand();
}

}  // namespace ChargeLottery
