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

std::string NameOfGoods(int32_t id) {
    const auto row = GoodsConfig::GetDataById(id);
    return row ? Lang::GetString(row->Name) : "";
}

// Shows the card without a number; null hides it.
void ShowCard(const Ref<ItemCardWithNumber>& card, const Ref<ItemPresenterInfo>& thing) {
    constexpr float side = 88;
    card->SetActive(thing != nullptr);
    if (!thing) return;
    card->SetContext(thing);
    card->SetContextScaleSize({side, side});
    card->SetNumberVisible(false);
}

Ref<ItemPresenterInfo> OneOf(int32_t id) {
    return GoodsConfig::GetDataById(id) ? RewardItemFactory::CreateRewardItem(id, 1) : nullptr;
}

}  // namespace

ActivitySevenDayTrainBoxDetail::ActivitySevenDayTrainBoxDetail() : mActivity(GetActivity<SevenDayTrainActivity>()) {}

void ActivitySevenDayTrainBoxDetail::Open() { OpenAlert<ActivitySevenDayTrainBoxDetail>(); }

void ActivitySevenDayTrainBoxDetail::OnBind(Binder& node) {
    node("Title/txt_Title", mTxtTitle)("Content/m_lblTime", mLblTime);
    node("Content/Box/m_nodeBox", mNodeBox)("Content/Box/Texts/m_lblBoxNum", mLblBoxNum);
    node("Content/Box/Texts/m_lblBoxDesc", mLblBoxDesc);
    node("Content/Badge/m_nodeExchange", mNodeExchange)("Content/Badge/Texts/m_lblToolName", mLblToolName);
    node("Content/Badge/Texts/m_lblTicketDesc", mLblTicketDesc);
    node("Content/Pieces/m_nodeHero", mNodeHero)("Content/Pieces/Texts/m_lblHeroName", mLblHeroName);
    node("Content/Pieces/Texts/m_lblHeroDesc", mLblHeroDesc);
    node("Bottom/m_btnGo", mBtnGo, &ActivitySevenDayTrainBoxDetail::OnClickGoBtn);
}

void ActivitySevenDayTrainBoxDetail::OnInitializeComponent() {
    mTxtTitle->SetText(NameOfGoods(mActivity->Info.BoxId));
    mLblTime->Pattern = Lang::GetString(163876) + ": {0}";  // "Opens in"
    mLblTime->Until(mActivity->ClaimPeriodStart(), {this, &ActivitySevenDayTrainBoxDetail::CloseAlert});
    mBtnGo->SetActive(IsActivityOpen(exchangeEvent));
    SetBoxInfo();
    SetExchangeInfo();
    SetHeroInfo();
}

void ActivitySevenDayTrainBoxDetail::SetBoxInfo() {
    const int32_t box = mActivity->Info.BoxId, exchange = mActivity->Info.ExchangeId;
    mLblBoxNum->SetText(Format("{0}/{1}", mActivity->Model->CurBoxNum, mActivity->Model->MaxBoxNum));
    // "Take 1 {1} or resources out of each {0}."
    mLblBoxDesc->SetText(box < 1 || exchange < 1 ? ""
                                                 : Lang::GetString(163714, NameOfGoods(box), NameOfGoods(exchange)));
    ShowCard(mNodeBox, OneOf(box));
}

void ActivitySevenDayTrainBoxDetail::SetExchangeInfo() {
    const int32_t exchange = mActivity->Info.ExchangeId;
    mLblToolName->SetText(exchange < 1 ? Lang::GetString(163724) : NameOfGoods(exchange));  // "Badge"
    // "Each {0} can be traded at the exchange while that is open."
    mLblTicketDesc->SetText(exchange < 1 ? "" : Lang::GetString(163899, NameOfGoods(exchange)));
    ShowCard(mNodeExchange, OneOf(exchange));
}

void ActivitySevenDayTrainBoxDetail::SetHeroInfo() {
    constexpr const char* usualHero = "210301001";  // where the server names no reward; ours always does
    const ItemPresenterInfoList& rewards = mActivity->Info.RewardInfoList();
    const std::string exchange = NameOfGoods(mActivity->Info.ExchangeId);
    if (rewards.empty()) {
        ShowCard(mNodeHero, RewardItemFactory::CreateRewardItem(EnumRewardType::R_HEROBOX, 1, usualHero));
        mLblHeroName->SetText(Lang::GetString("HeroName_2103"));  // "Guard"
    } else {
        ShowCard(mNodeHero, rewards.front());
        mLblHeroName->SetText(rewards.front()->Name());
    }
    // "The exchange gives {1} for 1 {0}."
    mLblHeroDesc->SetText(exchange.empty() ? "" : Lang::GetString(163888, exchange, mLblHeroName->GetText()));
    const auto onClick = [this](const Ptr<ItemPresenter>& card) {
        card->TriggerDefaultClick();
        CloseAlert();  // it would cover the hero's page
    };
    mNodeHero->Presenter()->SetClickListener({this, onClick});
}

void ActivitySevenDayTrainBoxDetail::OnClickGoBtn() {
    if (IsActivityOpen(exchangeEvent))
        Systems().Activity()->ShowActivityView(exchangeEvent);
    else
        ToastOf("blog_activity_not_open");
    CloseAlert();
}

}  // namespace SevenDayTrain
