/*
 * Holds what the server has told about the card draw and sends the requests for it. A reply to the
 * info request fills the status, the pack's id and the cards, and Changed then lets the page
 * rebuild itself. A draw's reply sets HasNext and goes to the callback without Changed, so the
 * cards stay on the table.
 */
#include "activities/draws/poker/ActivityPoker.h"

#include "activities/draws/poker/ActivityPokerView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "progression/purchases/GoldExchangeItem.h"

namespace Poker {

ACTIVITY_MAKER(ActivityPoker, ActivityPokerView)

void ActivityPoker::SendGetInfoCmd() { Request("get.pocker.info").Loading().Send({this, &ActivityPoker::OnData}); }

void ActivityPoker::OnData(const SFSObject& reply) {
    HasNext = false;
    reply.Take("eId", ExchangeId).Take("s", Status);
    // A reply without "ia" leaves the earlier cards in place.
    if (const SFSArray cards = reply.GetSFSArray("ia")) {
        Cards.clear();
        for (const SFSObject& card : cards.Objects()) {
            const ItemPresenterInfoList rewards = RewardItemFactory::Parse2RewardList(card.GetSFSArray("ra"));
            Cards.push_back({card.EnsureGetInt("id"), rewards.empty() ? nullptr : rewards.front()});
        }
    }
    Changed.OnNext();
}

void ActivityPoker::SendLotteryCmd(Callback<int32_t> callback) {
    const auto onDrawn = [this, callback](const SFSObject& reply) {
        // Set before the callback, as ShowResult reads it.
        HasNext = reply.EnsureGetBool("hn");
        callback(reply.EnsureGetInt("id"));
    };
    Request("lottery.pocker").Waiting().Send(Rewarding("ra", {this, onDrawn}));
}

// Other packs don't count: the cards may lie on the table, and would be dealt anew.
void ActivityPoker::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    if (Page() && pack.Id == ExchangeId) SendGetInfoCmd();
}

std::string ActivityPoker::GetTipStr() { return Lang::GetString(165413); }  // "Each pack lets you pick cards. They..."

}  // namespace Poker
