/*
 * Runs a calendar of daily rewards that comes with a purchase. It asks the server for the panel,
 * for a day's reward and for mending one or all days, and the replies all end in OnData, which
 * rebuilds the days, sets the notification and raises PanelChanged. The days' dates are counted
 * from the event's start, so StartTimeInSeconds must be set before a panel is parsed.
 */
#include "activities/payments/christmasinvestment/ActivityChristmasInvestment.h"

#include "activities/payments/christmasinvestment/ActivityChristmasInvestmentView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/time/DateTime.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/core/UIManager.h"

namespace ChristmasInvestment {

ACTIVITY_MAKER(ActivityChristmasInvestment, ActivityChristmasInvestmentView)

// ---- the panel ----

void ActivityChristmasInvestmentItemData::ParseFrom(const SFSObject& data) {
    data.Read("id", ConfigId).Read("reward_status", Status);
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("reward"));
}

// The date of each day follows from its place in the list, in which a day may be empty.
void ActivityChristmasInvestmentPanelData::ParseFrom(const SFSObject& data) {
    data.Read("e_id", VipIap).Read("have_privilege", IsVip).Read("per_prepaid", OutdatedPrice);
    // The later time wins, so a reply with an earlier one can't set it back.
    NextRefreshTime = std::max(NextRefreshTime, data.EnsureGetLong("r_time"));
    // The list is built anew each time, so each reply that comes through here has to bring all the
    // days.
    Items.clear();
    int64_t nextDay = StartTimeInSeconds;
    for (const SFSValue& entry : data.GetSFSArray("goods")) {
        const DateTime date{nextDay * 1000};
        // Moves on before the check for an empty entry, so that gaps use up their date: if the
        // first entry is 1 December and the second is empty, the third is still 3 December.
        nextDay += TimeHelper::ONE_DAY;
        if (!entry.Is<SFSObject>()) continue;
        const auto item = Make<ActivityChristmasInvestmentItemData>();
        item->ParseFrom(entry.As<SFSObject>());
        // "{0}/{1}"
        item->Date = Lang::GetString("shopday_desc2", date.GetMonth(), Format("{0:00}", date.GetDay()));
        Items.push_back(item);
    }
}

// Counted from the list at each call, so there is no separate number to keep in step with it.
int32_t ActivityChristmasInvestmentPanelData::OutdateCount() const {
    return static_cast<int32_t>(std::ranges::count(Items, ActivityChristmasInvestmentItemData::Missed,
                                                   [](const auto& item) { return item->Status; }));
}

// ---- the event ----

std::string ActivityChristmasInvestment::GetTipStr() {
    // "Buy the calendar, and open a door on each day until the event..."
    return Format(Info.GetLangString("christmas_investment_2"), PanelData->OutdatedPrice);
}

void ActivityChristmasInvestment::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    // The base call above fills Info, so the copy can only be taken after it. With an old start,
    // all the dates would be shifted.
    PanelData->StartTimeInSeconds = Info.StartTime;
}

void ActivityChristmasInvestment::CmdGetPanelData() {
    Request("christmas.2019.investment.panel").Loading().Send({this, &ActivityChristmasInvestment::OnData});
}

void ActivityChristmasInvestment::CmdGetTodayReward(const std::string& configId) {
    Request("christmas.2019.investment.reward")
        .PutUtfString("id", configId)
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityChristmasInvestment::OnData}, EnumRewardAlertType::ShowRewardList));
}

// With an empty configId it asks for all days, as type 2 without an id. Otherwise type 1 goes out
// with the day's id.
void ActivityChristmasInvestment::CmdGetMendReward(const std::string& configId) {
    enum { OneDay = 1, AllDays = 2 };
    const auto onMended = [this](const SFSObject& reply) {
        // The balance of vouchers is brought up to date first, so that listeners to PanelChanged
        // already see the new one.
        Me().UpdateToyPoint(reply);
        OnData(reply);
    };
    Command command = Request("christmas.2019.investment.mend");
    command.PutInt("type", configId.empty() ? AllDays : OneDay);
    if (!configId.empty()) command.PutUtfString("id", configId);
    command.Waiting().Send(Rewarding("ra", {this, onMended}, EnumRewardAlertType::ShowRewardList));
}

// Having exactly the price is enough: 30 vouchers pay for 30. If he has too few, it also tells
// him, so a caller need only stop. It takes nothing off the balance.
bool ActivityChristmasInvestment::CheckVouchers(int32_t vouchers) {
    const bool canPay = Me().ToyPoints.Value() >= vouchers;
    if (!canPay) UIManager::CreateConfirmAlert(Lang::GetString(Lang::TooFewVouchers));
    return canPay;
}

void ActivityChristmasInvestment::OnData(const SFSObject& reply) {
    HasPanelData = true;
    PanelData->ParseFrom(reply);
    const auto canOpen = [](const auto& item) {
        return item->Status == ActivityChristmasInvestmentItemData::Today ||
               item->Status == ActivityChristmasInvestmentItemData::Missed;
    };
    // Missed days count as well as today's, but without the purchase the notification stays off.
    BoolNotify().SetValue(PanelData->IsVip && std::ranges::any_of(PanelData->Items, canOpen));
    PanelChanged.OnNext();
}

void ActivityChristmasInvestment::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    // Until the first panel has come, VipIap isn't known and no pack can be matched to this event.
    if (!HasPanelData || pack.Id != PanelData->VipIap) return;
    // IsVip isn't set here; it comes with this reply, and the notification with it.
    CmdGetPanelData();
    UIManager::CreateConfirmAlert(Info.GetLangString("christmas_investment_8"));  // "The calendar is yours! Open..."
}

}  // namespace ChristmasInvestment
