#pragma once
// "Price Machine": packs whose price he can have drawn anew, for an item each time.

#include "activities/framework/GameActivity.h"

namespace RandomGifts {

class RandomGiftActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    int32_t CostItemId = 0, CostItemCount = 0;  // of a draw
    std::vector<std::string> PackIds;
    Subject<> PacksChanged;
    ReactiveProperty<std::string> Drawing;  // the pack whose price is being drawn; one at a time

    void SendGetData();
    void SendChangePrice(const std::string& packId);

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnPacks(const SFSObject& reply);

    SerialDisposable mSettling;  // the new price is known, and not yet shown
};

}  // namespace RandomGifts
