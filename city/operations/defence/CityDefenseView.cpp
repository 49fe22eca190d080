/*
 * Shows the wall's defence against its total, the state of the fire, and the ways to repair the
 * wall or put the fire out. ShowDefence reads the values afresh from the defence handler and the
 * clock. It runs on opening, when the handler reports a change, and on a timer. While defence is
 * missing it goes on to ShowDamage and from there to ShowFire. The buttons don't alter the display
 * themselves: they send a command or use an item, and a later refresh picks up the result.
 */
#include "city/operations/defence/CityDefenseView.h"

#include "app/localization/TimeTexts.h"
#include "app/specs/GameHelpSpec.h"
#include "city/items/ItemSystem.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/PanelSources.h"
#include "config/types/ItemIds.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"

namespace {

BuildOperationCityDefenseHandler& Defence() { return Systems().BuildOperation()->CityDefenseHandler; }

// With no kit in the bag this ends in a toast, and the item handler isn't reached.
void UseRepairKit() {
    if (Bag().GetItemCount(ItemIds::WallRepairKit) < 1) return ToastOf(Lang::TooFewOfThisItem);
    Systems().Item()->GetItemUseHandlerAgent().OnReadyUseItem(Bag().EnsureGetItemById(ItemIds::WallRepairKit),
                                                              "ItemBag");
}

}  // namespace

void CityDefenseView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(113820));  // "City Defence"
}

void CityDefenseView::OnBind(Binder& node) {
    node("m_top_part/m_buildBG/mFlames", mFlames);
    node("m_top_part/m_defMsgLabel", mDamageText);
    node("m_mid_part/m_defend_pb", mDefenceBar);
    node("m_mid_part/m_defend_pb/m_defbarLabel", mDefenceText);
    node("m_mid_part/Help", [] { GameHelpSpec::ShowHelpTips(Lang::GetString(102333)); });  // "A fire eats away your..."
    node("m_bot_part", mDamagePart);
    node("m_bot_part/bot_left", mRepairPart);
    node("m_bot_part/bot_left/m_statusTxt", mStatus);
    node("m_bot_part/bot_left/m_statusDesc", mStatusDescription);
    node("m_bot_part/bot_left/m_defBtn", mRepairButton, [] { Defence().SendCityDefenseIncreaseCmd(); });
    node("m_bot_part/bot_right/m_timeDesc", mTimeDescription);
    node("m_bot_part/bot_right/m_fufeiBtn", mExtinguishButton, &CityDefenseView::OnExtinguish);
    node("m_bot_part/bot_right/DefenseItem", mRepairKitPart);
    node("m_bot_part/bot_right/DefenseItem/AddDefence", mRepairKitButton, [] { UseRepairKit(); });
    node("m_fullTip", mFullTip);
}

void CityDefenseView::OnInitializeComponent() {
    // The same callback serves the event and the timer. The timer is needed because the cooldown
    // and the end of the fire depend on the clock, and no event has to come when they pass.
    const Callback<> update(this, &CityDefenseView::ShowDefence);
    Defence().OnCityDefenseInfoChanged.Subscribe(update).AddTo(Disposables());
    Timer::Every(1, update).AddTo(Disposables());
    mExtinguishButton->SetButtonLabelString(Lang::GetString(102340));  // "Put out"
    mExtinguishButton->SetSpriteName(IconSpriteName(IconType::Gold));
    mExtinguishButton->SetNumberText(std::to_string(Tuning().WorldFire1.K4));
    update();
}

void CityDefenseView::ShowDefence() {
    const int32_t current = Defence().GetCurrentDefenseValue(), total = Defence().GetTotalDefenseValue();
    // A value above the total counts as full too. So does 0 of 0, which keeps the division below
    // from a total of 0.
    const bool isFull = current >= total;
    mDefenceText->SetText(Lang::GetString(102170, current, total));  // "{0:N0}/{1:N0}"
    // The cast keeps the fraction: 750 of 1000 gives 0.75, where an integer division would give 0.
    mDefenceBar->SetValue(isFull ? 1 : double(current) / total);
    // Set before the return for a full wall, so the flames depend on the fire alone.
    mFlames->SetActive(Defence().FireTimeStamp() > Panels::Now());
    mDamagePart->SetActive(!isFull);
    mFullTip->SetActive(isFull);
    // This text lies in the top part, outside mDamagePart, so hiding that part wouldn't remove it.
    if (isFull) return mDamageText->SetText("");
    ShowDamage();
}

void CityDefenseView::ShowDamage() {
    // A negative cooldown means that a repair is possible. At 0 the button is still disabled and
    // shows the time.
    const int32_t cooldown = Defence().RepairCooldown();
    mRepairButton->SetInteractable(cooldown < 0);
    // "Repair"
    mRepairButton->SetButtonText(cooldown < 0 ? Format("{0} +{1}", Lang::GetString(102342), Tuning().WorldFire1.K3)
                                              : TimeHelper::GetHourTimeStringBySeconds(cooldown));

    ShowFire(Defence().FireTimeStamp() - Panels::Now());
    // The two ways exclude each other: either the repair part and the gold button, or the kit. The
    // kit's button shows its name even if the bag has none, as the count is checked on the click.
    const bool onlyKits = User().IsSinglePVP();
    mRepairPart->SetActive(!onlyKits);
    mExtinguishButton->SetActive(!onlyKits);
    mRepairKitPart->SetActive(onlyKits);
    if (onlyKits) mRepairKitButton->SetButtonText(Bag().EnsureGetItemById(ItemIds::WallRepairKit)->Name());
}

// Zero or less means no fire, the same limit as for the flames. Both branches set the same four
// texts, so nothing about a fire stays behind when it ends while the panel is open.
void CityDefenseView::ShowFire(int32_t secondsLeft) {
    const bool burns = secondsLeft > 0;
    mExtinguishButton->SetInteractable(burns);
    if (burns) {
        mDamageText->SetText(Lang::GetString(102332));  // "Your city is on fire!"
        mStatus->SetText(Lang::GetString(102335));      // "Burning"
        // "The wall loses {0:N0} defence each minute."
        mStatusDescription->SetText(Lang::GetString(102337, Defence().BurnPerMinute()));
        // "The fire goes on for {0}."
        mTimeDescription->SetText(Lang::GetString(102338, TimeHelper::GetTimeDescriptionBySeconds(secondsLeft)));
    } else {
        mDamageText->SetText(Lang::GetString(102341));         // "Your wall is damaged."
        mStatus->SetText(Lang::GetString(102342));             // "Repair"
        mStatusDescription->SetText(Lang::GetString(102343));  // "Each repair restores some defence."
        mTimeDescription->SetText(Lang::GetString(102344));    // "Nothing is burning."
    }
}

void CityDefenseView::OnExtinguish() {
    const int32_t price = Tuning().WorldFire1.K4;
    // Runs after OnExtinguish has returned, so it holds a copy of the price. The sum he confirmed
    // is also the one checked.
    auto pay = [price] {
        if (Defence().FireTimeStamp() <= Panels::Now()) return;  // the fire has ended while he was asked
        if (HasGoldOrOffersShop(price)) Defence().SendCityDefenseExtinguishCmd();
    };
    // "Put out the fire at once?", "Put out"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(102334), Lang::GetString(102340), price, {this, pay});
}
