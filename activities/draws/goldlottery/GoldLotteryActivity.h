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

    // None is offered where it has neither gold nor a count.
    ItemPrice PriceOf(int32_t times) const;

    void SendGoldLotteryInfoCommand(Callback<> callBack);
    // What he has won is his, whoever still listens. The callback gets it as the wheel shows it.
    void SendGoldLotteryStartCommand(int32_t times, Callback<ItemPresenterInfoList> callBack);

    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

protected:
    Callback<SFSObject> OnRegisterPushInitDataHandler() override;

private:
    void OnInfo(const SFSObject& reply);
    void OnDrawn(const SFSObject& reply);

    int32_t mToolId = 0, mToolOnceNum = 0, mToolTenNum = 0, mGoldOnceNum = 0, mGoldTenNum = 0;
};

}  // namespace GoldLottery
