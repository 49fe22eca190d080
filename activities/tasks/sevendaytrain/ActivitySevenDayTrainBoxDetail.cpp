/*
 * Fills a window with three parts: the box, the item that it can be exchanged for, and the best
 * reward behind that exchange. The ids and rewards come from the activity's Info, the box count
 * from its Model. ShowBox reads Model unchecked, so a reply must have arrived before Open; the
 * page's box button sees to that. The parts are drawn once, when the window opens, and do not
 * follow later replies; only the countdown keeps moving.
 */
#include "activities/tasks/sevendaytrain/ActivitySevenDayTrainBoxDetail.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/sevendaytrain/SevenDayTrainActivity.h"
#include "app/specs/RewardType.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/GoodsTables.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

namespace SevenDayTrain {

namespace {

constexpr auto exchangeEvent = EnumActivityEventType::kEventTypeNewThanksgivingCharge;  // "Super Rewards"

// An id without a row gives an empty name. ShowHero relies on this to leave out its sentence about
// the exchange.
std::string NameOfGoods(int32_t id) {
    const auto row = GoodsConfig::GetDataById(id);
    return row ? Lang::GetString(row->Name) : "";
}

// Shows the card without a number; null hides it.
void ShowCard(const Ref<ItemCardWithNumber>& card, const Ref<ItemPresenterInfo>& thing) {
    constexpr float cardSide = 88;
    card->SetActive(thing != nullptr);
    if (!thing) return;
    card->SetContext(thing);
    card->SetContextScaleSize({cardSide, cardSide});
    card->SetNumberVisible(false);
}

// The row is looked up first, so that an id such as 0, where the table has no such row, gives null
// and ShowCard hides the card.
Ref<ItemPresenterInfo> OneOf(int32_t id) {
    return GoodsConfig::GetDataById(id) ? RewardItemFactory::CreateRewardItem(id, 1) : nullptr;
}

}  // namespace

ActivitySevenDayTrainBoxDetail::ActivitySevenDayTrainBoxDetail() : mActivity(GetActivity<SevenDayTrainActivity>()) {}

void ActivitySevenDayTrainBoxDetail::Open() { OpenAlert<ActivitySevenDayTrainBoxDetail>(); }

void ActivitySevenDayTrainBoxDetail::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Content/m_lblTime", mTimeLeft);
    node("Content/Box/m_nodeBox", mBox)("Content/Box/Texts/m_lblBoxNum", mBoxCount);
    node("Content/Box/Texts/m_lblBoxDesc", mBoxDescription);
    node("Content/Badge/m_nodeExchange", mBadge)("Content/Badge/Texts/m_lblToolName", mBadgeName);
    node("Content/Badge/Texts/m_lblTicketDesc", mBadgeDescription);
    node("Content/Pieces/m_nodeHero", mHero)("Content/Pieces/Texts/m_lblHeroName", mHeroName);
    node("Content/Pieces/Texts/m_lblHeroDesc", mHeroDescription);
    node("Bottom/m_btnGo", mGoButton, &ActivitySevenDayTrainBoxDetail::OnClickGoBtn);
}

void ActivitySevenDayTrainBoxDetail::OnInitializeComponent() {
    mTitle->SetText(NameOfGoods(mActivity->Info.BoxId));
    mTimeLeft->Pattern = Lang::GetString(163876) + ": {0}";  // "Opens in"
    // With an event that ends at second 100000 and a claim period of 7200 seconds, this counts
    // down to 92800 and then closes the window.
    mTimeLeft->Until(mActivity->ClaimPeriodStart(), {this, &ActivitySevenDayTrainBoxDetail::CloseAlert});
    mGoButton->SetActive(IsActivityOpen(exchangeEvent));
    ShowBox();
    ShowBadge();
    ShowHero();
}

// The sentence names both items, so it stays empty if either id is below 1. The count is shown in
// any case.
void ActivitySevenDayTrainBoxDetail::ShowBox() {
    const int32_t box = mActivity->Info.BoxId, exchange = mActivity->Info.ExchangeId;
    mBoxCount->SetText(Format("{0}/{1}", mActivity->Model->CurBoxNum, mActivity->Model->MaxBoxNum));
    // "You can take this out of each {0}: {1}."
    mBoxDescription->SetText(
        box < 1 || exchange < 1 ? "" : Lang::GetString(163714, NameOfGoods(box), NameOfGoods(exchange)));
    ShowCard(mBox, OneOf(box));
}

// Without an exchange item the part keeps a general name and loses its sentence.
void ActivitySevenDayTrainBoxDetail::ShowBadge() {
    const int32_t exchange = mActivity->Info.ExchangeId;
    mBadgeName->SetText(exchange < 1 ? Lang::GetString(163724) : NameOfGoods(exchange));  // "Badge"
    // "Each {0} can be traded at the exchange while that is open."
    mBadgeDescription->SetText(exchange < 1 ? "" : Lang::GetString(163899, NameOfGoods(exchange)));
    ShowCard(mBadge, OneOf(exchange));
}

// The name label must be filled before the description, which reads the name back from it. That
// way one sentence serves both the server's reward and the usual hero.
void ActivitySevenDayTrainBoxDetail::ShowHero() {
    constexpr const char* usualHero = "210301001";  // where the server names no reward; ours always does
    const ItemPresenterInfoList& rewards = mActivity->Info.RewardInfoList();
    const std::string exchange = NameOfGoods(mActivity->Info.ExchangeId);
    if (rewards.empty()) {
        ShowCard(mHero, RewardItemFactory::CreateRewardItem(EnumRewardType::R_HEROBOX, 1, usualHero));
        mHeroName->SetText(Lang::GetString("HeroName_2103"));  // "Guard"
    } else {
        ShowCard(mHero, rewards.front());
        mHeroName->SetText(rewards.front()->Name());
    }
    // "Get this at the exchange, for {0}s."
    mHeroDescription->SetText(exchange.empty() ? "" : Lang::GetString(163888, exchange, mHeroName->GetText()));
    // This listener runs the card's default click itself, and closes the window after it.
    const auto onClick = [this](const Ptr<ItemPresenter>& card) {
        card->TriggerDefaultClick();
        CloseAlert();  // it would cover the hero's page
    };
    mHero->Presenter()->SetClickListener({this, onClick});
}

void ActivitySevenDayTrainBoxDetail::OnClickGoBtn() {
    // The button was shown or hidden when the window opened, and the exchange may have ended
    // since, so it is asked again. The window closes in both cases.
    if (IsActivityOpen(exchangeEvent))
        Systems().Activity()->ShowActivityView(exchangeEvent);
    else
        ToastOf("blog_activity_not_open");
    CloseAlert();
}

}  // namespace SevenDayTrain
