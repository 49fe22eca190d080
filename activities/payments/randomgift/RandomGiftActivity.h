#pragma once
// "Price Machine": packs with a random price. He can draw a new one for an item.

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
    void SendChangePrice(const std::string& packId);  // draws a new one, unless a draw is under way

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnPacks(const SFSObject& reply);
    void OnDrawn(const std::string& packId, const SFSObject& reply);
    void OnDrawRequestOver();
    void EndDraw();

    SerialDisposable mSettling;  // runs while the new price is known but not yet shown
};

}  // namespace RandomGifts
