/*
 * Keeps the state of the capsule batch as the server last sent it. The panel request and the draw
 * both end in ParseViewData, which refills the fields and then tells the page through
 * ViewDataChanged.
 */
#include "activities/draws/capsuletoys/CapsuleToys.h"

#include "activities/draws/capsuletoys/CapsuleToysView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"

namespace Capsules {

ACTIVITY_MAKER(CapsuleToys, CapsuleToysView)

void CapsuleToys::ParseViewData(const SFSObject& data) {
    Total = data.EnsureGetInt("r_m");
    Current = data.EnsureGetInt("r_r");
    CapsuleCount = data.EnsureGetInt("b_n");
    // A text that doesn't give exactly one pair leaves the former cost in place.
    if (const auto cost = ParsePairs(data.EnsureGetUtfString("item")); cost.size() == 1)
        std::tie(CostId, CostNum) = cost.front();
    RwdPool.clear();
    for (const SFSObject& record : data.GetSFSArray("ra").Objects()) {
        // Parsed one by one, so that a reward that can't be shown leaves a null and the later ones
        // keep the index that RwdHistory uses.
        const ItemPresenterInfoList shown = RewardItemFactory::Parse2RewardList(std::vector{record});
        RwdPool.push_back(shown.empty() ? nullptr : shown.front());
    }
    RwdHistory.clear();
    for (const SFSValue& drawn : data.GetData("ids").Elements()) RwdHistory.push_back(drawn.ToInt());
    ViewDataChanged.OnNext();
}

void CapsuleToys::GetViewData() { Request("egg.twisting.panel").Loading().Send({this, &CapsuleToys::ParseViewData}); }

void CapsuleToys::Lottery(Callback<ItemPresenterInfoList> callback) {
    const auto onDrawn = [this, callback](const SFSObject& reply) {
        const ItemPresenterInfoList rewards = Systems().Item()->GetRewardController().HandleMyRewardSFSAry(
            reply.GetSFSArray("reward"), EnumRewardAlertType::None);
        // Brings the bag up to date with what the draw has cost, if the reply tells it.
        if (const SFSObject paid = reply.GetSFSObject("item_info")) Bag().UpdateItemInfo(paid);
        callback(rewards);  // first, so that the machine turns before it shows what is left
        ParseViewData(reply);
    };
    Request("egg.twisting.random").Waiting().Send({this, onDrawn});
}

std::string CapsuleToys::GetTipStr() { return Lang::GetString("gacha_des"); }

}  // namespace Capsules
