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
    node("m_top_part/m_defMsgLabel", mDefMsgLabel);
    node("m_mid_part/m_defend_pb", mDefendPb);
    node("m_mid_part/m_defend_pb/m_defbarLabel", mDefbarLabel);
    node("m_mid_part/Help", [] { GameHelpSpec::ShowHelpTips(Lang::GetString(102333)); });  // "A fire eats away your..."
    node("m_bot_part", mDamagePart);
    node("m_bot_part/bot_left", mBotLeft);
    node("m_bot_part/bot_left/m_statusTxt", mStatusTxt);
    node("m_bot_part/bot_left/m_statusDesc", mStatusDesc);
    node("m_bot_part/bot_left/m_defBtn", mDefBtn, [] { Defence().SendCityDefenseIncreaseCmd(); });
    node("m_bot_part/bot_right/m_timeDesc", mTimeDesc);
    node("m_bot_part/bot_right/m_fufeiBtn", mExtinguishBtn, &CityDefenseView::OnExtinguish);
    node("m_bot_part/bot_right/DefenseItem", mDefenseItem);
    node("m_bot_part/bot_right/DefenseItem/AddDefence", mAddDefence, [] { UseRepairKit(); });
    node("m_fullTip", mFullTip);
}

void CityDefenseView::OnInitializeComponent() {
    const Callback<> update(this, &CityDefenseView::ShowDefence);
    Defence().OnCityDefenseInfoChanged.Subscribe(update).AddTo(Disposables());
    Timer::Every(1, update).AddTo(Disposables());
    mExtinguishBtn->SetButtonLabelString(Lang::GetString(102340));  // "Put out"
    mExtinguishBtn->SetSpriteName(IconSpriteName(IconType::Gold));
    mExtinguishBtn->SetNumberText(std::to_string(Tuning().WorldFire1.K4));
    update();
}

void CityDefenseView::ShowDefence() {
    const int32_t current = Defence().GetCurrentDefenseValue(), total = Defence().GetTotalDefenseValue();
    const bool isFull = current >= total;
    mDefbarLabel->SetText(Lang::GetString(102170, current, total));  // "{0}/{1}"
    mDefendPb->SetValue(isFull ? 1 : double(current) / total);
    mFlames->SetActive(Defence().FireTimeStamp() > Panels::Now());
    mDamagePart->SetActive(!isFull);
    mFullTip->SetActive(isFull);
    isFull ? mDefMsgLabel->SetText("") : ShowDamage();
}

void CityDefenseView::ShowDamage() {
    const int32_t cooldown = Defence().RepairCooldown();
    mDefBtn->SetInteractable(cooldown < 0);
    // "Repair"
    mDefBtn->SetButtonText(cooldown < 0 ? Format("{0} +{1}", Lang::GetString(102342), Tuning().WorldFire1.K3)
                                        : TimeHelper::GetHourTimeStringBySeconds(cooldown));

    const int32_t fireLeft = Defence().FireTimeStamp() - Panels::Now();
    const bool burns = fireLeft > 0;
    mExtinguishBtn->SetInteractable(burns);
    // "Your city is on fire!", "Your wall is damaged."
    mDefMsgLabel->SetText(Lang::GetString(burns ? 102332 : 102341));
    mStatusTxt->SetText(Lang::GetString(burns ? 102335 : 102342));  // "Burning", "Repair"
    // "The wall loses {0} defence each minute.", "Each repair restores some defence."
    mStatusDesc->SetText(burns ? Lang::GetString(102337, Defence().BurnPerMinute()) : Lang::GetString(102343));
    // "The fire goes on for {0}."
    mTimeDesc->SetText(burns ? Lang::GetString(102338, TimeHelper::GetTimeDescriptionBySeconds(fireLeft))
                             : Lang::GetString(102344));  // "Nothing is burning."

    const bool onlyKits = User().IsSinglePVP();
    mBotLeft->SetActive(!onlyKits);
    mExtinguishBtn->SetActive(!onlyKits);
    mDefenseItem->SetActive(onlyKits);
    if (onlyKits) mAddDefence->SetButtonText(Bag().EnsureGetItemById(ItemIds::WallRepairKit)->Name());
}

void CityDefenseView::OnExtinguish() {
    const int32_t price = Tuning().WorldFire1.K4;
    auto pay = [price] {
        if (Defence().FireTimeStamp() <= Panels::Now()) return;  // the fire has ended while he was asked
        if (HasGoldOrOffersShop(price)) Defence().SendCityDefenseExtinguishCmd();
    };
    // "Put out the fire at once?", "Put out"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(102334), Lang::GetString(102340), price, {this, pay});
}
