#pragma once
// "Welcome Packs": packs for players who have come back.

#include "activities/framework/GameActivity.h"

namespace BackFlowGift {

struct ActivityBackFlowGiftModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    int64_t PurchasesLeft() const;

    int32_t Id = 0;          // of the pack
    int32_t LimitTimes = 0;  // 0: no limit
    int32_t HadBoughtTimes = 0;
    int32_t Order = 0;
    int32_t Level = 1;  // 1 to 3: its colour
};

class BackFlowGiftActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<ActivityBackFlowGiftModel> BackFlowGiftModelList;
    Subject<> ModelsChanged;

    void GetBackFlowGiftPanelCommand();  // requests its models

    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
};

}  // namespace BackFlowGift
