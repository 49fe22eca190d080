#pragma once
// "Pick a Card": cards are shown, turned over and shuffled, and he picks one. The server decides which one it is.

#include "activities/framework/GameActivity.h"

namespace Poker {

// onlyDisplay: he has used all draws and can buy no more.
enum class EnumActivityPokerStatus : int32_t { unInit = -1, needBuy = 0, canLottery = 1, onlyDisplay = 2 };

struct PokerCard {
    int32_t Id = -1;
    Ref<ItemPresenterInfo> Reward;
};

class ActivityPoker : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    EnumActivityPokerStatus Status = EnumActivityPokerStatus::unInit;
    std::string ExchangeId;        // the pack that brings a draw
    std::vector<PokerCard> Cards;  // in their places
    bool HasNext = false;          // the server allows another draw
    Subject<> Changed;

    void SendGetInfoCmd();
    void SendLotteryCmd(Callback<int32_t> callback);  // gets the id of the card that was drawn

    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
    std::string GetTipStr() override;

private:
    void OnData(const SFSObject& reply);
};

}  // namespace Poker
