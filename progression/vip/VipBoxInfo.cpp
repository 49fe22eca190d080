/*
 * Keeps the state of one VIP level's pack and gift, and works out whether the pack deserves a red
 * dot. VipDataProvider creates the boxes, fills them through ParseFrom and watches RedPointActive.
 * That dot is a stored result, so whatever changes one of its conditions has to call
 * ResetRedPointActive afterwards.
 */
#include "progression/vip/VipBoxInfo.h"

#include "app/KelSystemManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/preferences/OnceADay.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/vip/VipDataProvider.h"

void VipBoxInfo::ParseFrom(const SFSObject& data) {
    data.Take("id", ExchangeId);
    // A key that is missing leaves the old value, so a partial message doesn't reset the rest.
    if (const SFSValue bought = data.GetData("bs")) IsBought.SetValue(bought.ToInt() > 0);
    if (const SFSValue rewards = data.GetData("rwd"))
        SuperRewards = RewardItemFactory::Parse2RewardList(rewards.Elements());
    if (const SFSValue taken = data.GetData("r_st")) IsGetSuperReward.SetValue(taken.ToInt() > 0);
}

Ref<GoldExchangeItem> VipBoxInfo::Pack() const {
    const Ptr<IAPSystem> shop = Systems().IAP();
    return shop ? shop->DataProvider.GetGoldExchangeItem(ExchangeId) : nullptr;
}

void VipBoxInfo::SetIsBought(bool value) {
    IsBought.SetValue(value);
    ResetRedPointActive();
}

// Holds the pack's and the player's ids, so a look counts only for this pack and this player.
std::string VipBoxInfo::LastLookKey() const { return "VipBox_" + ExchangeId + Me().Uid; }

void VipBoxInfo::ResetClickedUserDefaultSecuredkey() {
    KeepAsToday(LastLookKey());
    ResetRedPointActive();
}

// The pack is looked up first, as it is null without a shop. A price below 1 gold gives no dot
// either.
bool VipBoxInfo::HasRedDot() const {
    const Ref<GoldExchangeItem> pack = Pack();
    return pack && pack->GoldPrice >= 1 && VipData().VipLevel.Value() >= Level() && !IsBought.Value() &&
           !WasToday(LastLookKey());
}
