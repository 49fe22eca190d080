#pragma once
// "Redeem Presents": exchange cards buy presents, several at a time, while stocks last.

#include "activities/common/stores/StoreGoods.h"
#include "activities/framework/GameActivity.h"
#include "config/types/ItemIds.h"

namespace RedemptionPresent {

struct RedemptionPresentActModel : StoreGoods, ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    std::string LimitText() const override;

    int32_t Id = 0;
    int32_t Left = 0;  // as the server counts it; IsSoldOut() decides
};

class RedemptionPresentActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<RedemptionPresentActModel> Presents;
    int32_t GoodsId = ItemIds::PresentCard;  // the card that he spends, unless the server names another
    int32_t JumpActID = 0;                   // the type of the event in which he gets such cards
    double mRefreshTime = 0;                 // world seconds: when the next round begins
    Subject<> ModelChanged;

    void SendRedemptionPresentInfoCmd();
    void SendRedemptionPresentExchangeCmd(const RedemptionPresentActModel& present, int32_t count,
                                          Callback<bool> onDone);

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;

private:
    void OnData(const SFSObject& reply);
    void RefreshRedPoint();
};

}  // namespace RedemptionPresent
