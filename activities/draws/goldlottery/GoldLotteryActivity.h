#pragma once
// "Gold Lottery": a wheel with up to twelve prizes, for one draw or ten. Each run of the event is paid with gold, or
// with an item.

#include "activities/framework/GameActivity.h"
#include "city/items/views/ItemPriceButton.h"

namespace GoldLottery {

class GoldLotteryActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    ItemPresenterInfoList Prizes;  // in their order on the wheel

    // A draw whose price has neither gold nor items isn't offered.
    ItemPrice PriceOf(int32_t times) const;

    void SendGoldLotteryInfoCommand(Callback<> onDone);
    // The prizes are booked even if the callback's owner has gone. The callback gets them as the wheel shows them.
    void SendGoldLotteryStartCommand(int32_t times, Callback<ItemPresenterInfoList> onDone);

    std::string GetTipStr() override;

private:
    void OnAddPushCommandHandler() override;
    void OnData(const SFSObject& reply);
    void OnDrawn(const SFSObject& reply);

    int32_t mItemId = 0, mItemsForOnce = 0, mItemsForTen = 0, mGoldForOnce = 0, mGoldForTen = 0;
};

}  // namespace GoldLottery
