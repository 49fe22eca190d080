/*
 * Looks up the picture, the player's stock and the display name of a currency by its IconType. All
 * three lookups start with IconSpriteName, which rejects values outside the type before anything
 * else is read. Stocks are read afresh at every call from the player, the bag, the alliance, the
 * battle zone or a running activity, and a source that isn't there counts as 0.
 */
#include "ui/items/IconInfo.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/worldboss/WorldBossActivity.h"
#include "activities/stores/exchangestore/ActivityExchangeStore.h"
#include "activities/tasks/servicecenter/ServiceCenterActivity.h"
#include "alliance/core/AllianceSystem.h"
#include "app/localization/Lang.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/types/ItemIds.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"

namespace {

int64_t StrikeBackCoins() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    return zone ? zone->StrikeBackContainer->StoreData.Coin : 0;
}

int64_t ExchangePoints() {
    const Ptr<ExchangeStore::ActivityExchangeStore> store = GetActivity<ExchangeStore::ActivityExchangeStore>();
    return store ? store->CoinCount.Value() : 0;
}

// Serves activities that keep their coins in StoreModel->CoCoin. The exchange store holds
// CoinCount itself and so needs ExchangePoints.
template <class ACTIVITY>
int64_t CoinsOf() {
    const Ptr<ACTIVITY> event = GetActivity<ACTIVITY>();
    return event ? event->StoreModel->CoCoin.Value() : 0;
}

}  // namespace

IconInfo IconInfo::GetIconInfoByType(IconType type) {
    const std::string name = IconSpriteName(type);
    // None has an empty name and gets a null sprite without a lookup, so callers must be ready for
    // null.
    return {name, name.empty() ? nullptr : SpriteCollectionManager::GetSprite(name)};
}

int64_t IconInfo::GetIconValueByType(IconType type) {
    // Called before the player is looked for, so that a bad type throws even when no systems are
    // up and the answer would be 0.
    IconSpriteName(type);  // throws
    Ptr<PlayerSystem> player = HasSystems() ? Systems().Player() : nullptr;
    if (!player) return 0;
    switch (type) {
        case IconType::Gold: return player->PlayerInfo.Gold.Value();
        case IconType::VoucherCoins: return player->PlayerInfo.ToyPoints.Value();  // another name for them
        case IconType::Can: return player->WorldInfoDataProvider.WorldInfo.Stamina.Value();
        case IconType::EquipExchangeStone: return Bag().GetItemCount(ItemIds::ExchangeStone);
        case IconType::AllianceHonor:
            return Systems().Alliance() ? Systems().Alliance()->ShopCtrl.AllianceHonorPoint() : 0;
        case IconType::RtsJointCoin: return StrikeBackCoins();
        case IconType::WorldBossCoin: return CoinsOf<WorldBosses::WorldBossActivity>();
        case IconType::ServiceCenterCoin: return CoinsOf<ServiceCenter::ServiceCenterActivity>();
        case IconType::ExchangeStoreCoin: return ExchangePoints();
        // Also reached by None, which is a valid type here, unlike in GetItemNameByType.
        default: return 0;
    }
}

std::string IconInfo::GetItemNameByType(IconType type) {
    if (*IconSpriteName(type) == 0) throw std::out_of_range("IconType::None has no name");
    switch (type) {
        case IconType::Gold: return Lang::GetString(Lang::Gold);
        case IconType::VoucherCoins: return Lang::GetString("prerecharge_my_coin");
        case IconType::AllianceHonor: return Lang::GetString(115810);  // "Honour"
        case IconType::RtsJointCoin: return Lang::GetString("R_RTSJointCoin_Name");
        case IconType::WorldBossCoin: return Lang::GetString(119070);      // "Boss Debris"
        case IconType::ExchangeStoreCoin: return Lang::GetString(165588);  // "Exchange Points"
        // Can, EquipExchangeStone and ServiceCenterCoin end here: they have a stock above but no
        // name.
        default: return "";
    }
}
