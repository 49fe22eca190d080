#pragma once
// "Capsule Machine": a batch of capsules. Each draw takes one, and the pool shows what has gone.

#include "activities/framework/GameActivity.h"
#include "config/types/ItemIds.h"

namespace Capsules {

class CapsuleToys : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    int32_t Total = 0, Current = 0;  // capsules of the batch, and those that are left
    int32_t CapsuleCount = 0;        // nobody reads it
    // Items that a draw takes. The relocator only stands in until the server has named them.
    int32_t CostId = ItemIds::RandomRelocator, CostNum = 1;
    ItemPresenterInfoList RwdPool;    // null in the place of a reward that can't be shown
    std::vector<int32_t> RwdHistory;  // for each reward of the pool: above 0 once it was drawn
    Subject<> ViewDataChanged;

    void GetViewData();  // requests all of the above
    // The rewards are booked even if the callback's owner has gone.
    void Lottery(Callback<ItemPresenterInfoList> callback);

    std::string GetTipStr() override;

private:
    void ParseViewData(const SFSObject& data);
};

}  // namespace Capsules
