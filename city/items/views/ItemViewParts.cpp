/*
 * Holds the questions that the item windows ask in common: whether a daily limit applies, what he
 * is warned of, and whether an item is used at once or after he agrees.
 */
#include "city/items/views/ItemViewParts.h"

#include "city/buildings/BuildingDataProvider.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "heroes/core/HeroSystem.h"
#include "login/session/SessionSystem.h"
#include "ui/alerts/UIYesNoAlert.h"

namespace ItemViews {

bool IsSinglePVP() { return User().IsSinglePVP(); }

bool HasDailyLimit(int32_t goodsId) {
    return Tuning().Switch.ItemSwitch.SwitchStoreDailyLimit && Bag().IsDailyLimitInShop(goodsId);
}

std::string LimitText(int32_t count, int32_t max) {
    // "Limited offer"
    return Lang::Labelled(Lang::GetString(101238), Format("{0}/{1}", count, max));
}

bool HoldsCaptives() { return Systems().Hero()->CaptrueHeroManager.HaveCaptureHero(); }

void AskToUse(const ItemInfo& item, bool isShield, Callback<> use) {
    Ref<UIYesNoAlert> alert = UIManager::CreateConfirmAlert(Lang::GetString(Lang::UseIt, item.Name()), use);
    if (isShield && HoldsCaptives()) alert->SetWarnningTip(Lang::GetString("w10018"));  // "Warning: a shield sets..."
}

// Items of other types don't reach the handler. If the handler returns true, `use` isn't called
// here but is left to it.
void CheckUseItemStatus(const Ref<ItemInfo>& item, const Callback<>& use) {
    const bool isStatus = item->Config->Type() == EnumItemType::StatusEffect;
    if (!isStatus || !Items().GetItemUseHandlerAgent().CheckUseItemStatus(item, use)) use();
}

}  // namespace ItemViews
