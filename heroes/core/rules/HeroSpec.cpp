/*
 * Gives other features small answers about heroes: parsed lists, trial heroes, status texts, kinds
 * from long ids, and room for one more hero. Buying room runs through several steps: CheckPack
 * finds the quarters full and offers the purchase, PopupBuySpaceAlert checks that room is for sale
 * and that there is gold, the alert's button sends the order, and the response ends in a toast.
 * Numbers and prices are read from the data handler's BagData.
 */
#include "heroes/core/rules/HeroSpec.h"

#include "city/items/ItemSpec.h"
#include "city/items/ItemSystem.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSources.h"
#include "heroes/views/HeroAlerts.h"
#include "progression/vip/VipUseToolTopIconTextData.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

void OnBuySpaceResponseEvent(bool isSuccess) {
    if (isSuccess)
        UIManager::CreateToast(Lang::GetString(160062), "icon_hero_buyspace");  // "You have more room for heroes now."
    else
        UIManager::CreateToast("buy space failure.");  // untranslated, after the toast with the reason
}

// A button other than Buy leads to the items for VIP points.
void OnBuySpaceAlertButtonClicked(HeroBuySpaceAlert::EnumButtonType buttonType) {
    if (buttonType == HeroBuySpaceAlert::EnumButtonType::Buy)
        HeroSources::Heroes().HeroDataHandler.BuyHeroSpace(&OnBuySpaceResponseEvent);
    else
        Systems().Item()->ShowUseToolViewIconText(EnumResItemType::ResItem_VipUpgradePoint,
                                                  Make<VipUseToolTopIconTextData>());
}

}  // namespace

// Keeps the order of the array and marks each card as coming from Others.
HeroCards HeroSpec::Parse2HeroList(const SFSArray& heroAry) {
    HeroCards heroes;
    for (const SFSObject& data : heroAry.Objects())
        heroes.push_back(HeroCardInfo::Parse(data, EnumHeroDataSource::Others));
    return heroes;
}

bool HeroSpec::CheckExperienceHero(Ptr<HeroCardInfo> info, bool popupTip) {
    // The class of the card tells a trial hero, not a field, so a card made as a plain
    // HeroCardInfo never counts as one.
    if (!Cast<LimitHeroCardInfo>(info)) return false;
    if (popupTip) ToastOf("timed_xperience_1");  // "This can't be done with a hero on trial."
    return true;
}

int32_t HeroSpec::GetSortRTSTroopType(ArmyType armyType) {
    switch (armyType) {
        case ArmyType::ARM_ARCHER: return 4;
        case ArmyType::ARM_INFANTRY: return 3;
        case ArmyType::ARM_BATTERING: return 2;
        // The remaining types share 1, so this number alone gives them no order among themselves.
        default: return 1;
    }
}

std::string HeroSpec::GetHeroStatusText(EnumHeroStatus status, EnumHeroDataSource heroDataSource) {
    switch (status) {
        case EnumHeroStatus::Station: return Lang::GetString("hero_status_station");
        case EnumHeroStatus::Expeditions: return Lang::GetString("hero_status_expeditions");
        case EnumHeroStatus::Captured_Not_Death: return Lang::GetString("hero_status_captured");
        case EnumHeroStatus::Captured_Can_Death:
            // "Can be executed"
            return Lang::GetString(heroDataSource == EnumHeroDataSource::Others ? "110052" : "hero_status_captured");
        case EnumHeroStatus::Death: return Lang::GetString("hero_status_death");
        default: return "";
    }
}

// Lets callers pass either form. A long id is cut to its kind, as in 1203045 / 100000 = 12 for a
// hero with 3 stars at level 45; a short id comes back unchanged.
int32_t HeroSpec::GetSafeHeroSpecId(int32_t longOrSpecId) {
    // IsHeroTypeBigId leaves out the first id of the range.
    const bool isLong = ItemSpec::IsHeroTypeBigId(longOrSpecId) || longOrSpecId == HeroConst::MIN_HERO_STAR_LV_ID;
    return isLong ? GetHeroSpecIdByLotteryId(longOrSpecId) : longOrSpecId;
}

void HeroSpec::PopupBuySpaceAlert() {
    const HeroBagData& bag = HeroSources::Heroes().HeroDataHandler.BagData;
    // The limit is asked before the gold, so that nobody is sent to the shop for room that can't
    // be bought.
    if (!bag.CanBuySpace())
        ToastOf(137567);  // "There is no more room for heroes."
    else if (HasGoldOrOffersShop(bag.HeroSpaceBuyCostGold))
        HeroBuySpaceAlert::Open(bag.HeroSpaceBuyNumber, bag.HeroSpaceBuyCostGold, &OnBuySpaceAlertButtonClicked);
}

// Ask before adding a hero, and go on only if it returns true. Besides answering, it opens an
// alert when the quarters are full.
bool HeroSpec::CheckPack() {
    const HeroBagData& bag = HeroSources::Heroes().HeroDataHandler.BagData;
    const int32_t heroes = OwnHeroes().GetHeroCount();
    // One place has to be free: 49 heroes in 50 places pass, 50 don't.
    if (heroes < bag.HeroSpace()) return true;
    const Callback<> tidy(&HeroSources::Heroes(), &HeroSystem::ShowHeroView);
    const auto buy = [] {
        // Closing comes first, since in the other order it could take the new alert away too.
        UIManager::AlertViewManager().CloseAllView();
        PopupBuySpaceAlert();
    };
    // "Your heroes fill their quarters ({0}/{1}). Tidy up or buy room..."
    if (bag.CanBuySpace())
        UIManager::CreateConfirmAndCancelAlert(Lang::GetString(160050, heroes, bag.HeroSpace()), tidy, buy,
                                               Lang::GetString(Lang::TidyUp), Lang::GetString(160048));  // "Buy room"
    // "Your heroes fill their quarters ({0}/{1}), and no more room can be..."
    else
        UIManager::CreateConfirmAlert(Lang::GetString(160061, heroes, bag.HeroSpace()), tidy,
                                      Lang::GetString(Lang::TidyUp));
    // Stays false whichever button the player chooses, so after tidying up or buying room the
    // action has to be started again.
    return false;
}
