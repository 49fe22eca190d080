/*
 * Draws the exchange shop, with its two tabs, the rows of the current list and the refresh button
 * below, and asks for confirmation before anything is paid. Data arrives through ModelChanged,
 * after which RefreshView redraws everything from the event's current list; a change of tab only
 * switches CurType and redraws. Single exchanges and paid refreshes go from a click through a
 * question to a command of the event. Exchanging all rows works out its plan twice, before the
 * question and again after the answer.
 */
#include "activities/stores/exchangeshop/ActivityExchangeShopView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/payments/prerecharge/PreRechargeNewActivity.h"
#include "activities/stores/exchangeshop/ActivityExchangeShop.h"
#include "app/specs/RewardSpec.h"
#include "engine/time/Timer.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"

namespace ExchangeShop {

namespace {

std::string QuestionForAll(const ActivityExchangeShopList& list,
                           const std::vector<ActivityExchangeShopList::ExchangeItem>& plan) {
    std::vector<std::pair<Ref<ExchangeOffer>, int32_t>> offers;
    // The plan names rows by their place in the server's list, which can differ from the index in
    // Rows, so each row has to be searched for. A place that is no longer in the list adds
    // nothing.
    for (const auto& [place, times] : plan)
        for (const auto& row : list.Rows)
            if (place == row->Place) offers.emplace_back(row, times);
    return ExchangeQuestion("happyshopping_check", offers);
}

}  // namespace

ActivityExchangeShopView::ActivityExchangeShopView() : mActivity(GetActivity<ActivityExchangeShop>()) {}

void ActivityExchangeShopView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mTableView", mOffers);
    node("mNodePoint", mPointPart)("mNodePoint/mLblPoint", mPoints)("mCanExchangeCountLb", mExchangedToday);
    node("mBottomNode/CCNode/mLblTimeRefreshTip", mRefreshHint);
    node("mBottomNode/CCNode/mLblTimeRefresh", mRefreshTimeLeft);
    node("mBottomNode/Refresh/mBtnRefresh", mRefreshButton, &ActivityExchangeShopView::OnClickRefresh);
    node("mBottomNode/Refresh/mBtnFreeRefresh", mFreeRefreshButton, [this] { mActivity->SendRefreshCommand(); });
    node("mBottomNode/Refresh/mNodeTips", mRedDot);
    node("mBottomNode/AllBuyBtn", &ActivityExchangeShopView::AskToExchangeAll);
}

void ActivityExchangeShopView::OnInitializeComponent() {
    using enum EnumActivityEventType;
    mTime->SetGameActivity(mActivity);
    // The event keeps CurType after the page is closed, so it is set back to match the tab that a
    // new page starts with.
    mActivity->CurType = EnumActivityExchangeShopType::Tool;
    mTabs->InitTabs({Lang::GetString(102160), Lang::GetString("science_hero_name")});  // "Items"
    mTabs->onTabChanged.AddListener({this, &ActivityExchangeShopView::OnTabChanged});
    // Some refreshes cost these points, which he gets in the two events.
    const auto showPoints = [this](int64_t held) {
        const bool canGetSome = IsActivityOpen(kEventTypePreRecharge) || IsActivityOpen(kEventTypePreRechargeNew);
        // The points are also shown when neither event is open, as long as he still has some to
        // spend.
        mPointPart->SetActive(canGetSome || held > 0);
        mPoints->SetText(Format("{0}: {1:N0}", Lang::GetString("prerecharge_coin_name"), held));
    };
    Me().ToyPoints.Subscribe({this, showPoints}).AddTo(Disposables());
    mActivity->ModelChanged.Subscribe({this, &ActivityExchangeShopView::RefreshView}).AddTo(Disposables());
    // This covers costs other than goods, whose shown amounts are only copies until UpdateHeld
    // writes them again.
    Timer::Every(1, {mActivity, &ActivityExchangeShop::UpdateHeld}).AddTo(Disposables());  // he may buy gold meanwhile
    mActivity->SendGetInfoCommand();
    AskEachDay(*mActivity, {mActivity, &ActivityExchangeShop::SendGetInfoCommand}).AddTo(Disposables());
}

void ActivityExchangeShopView::OnTabChanged(int32_t index) {
    // Both lists came with the last reply, so nothing is requested here. Whatever tab isn't the
    // heroes' one shows the tools.
    mActivity->CurType = index == HeroesTab ? EnumActivityExchangeShopType::Hero : EnumActivityExchangeShopType::Tool;
    RefreshView();
}

void ActivityExchangeShopView::RefreshView() {
    const ActivityExchangeShopList& list = mActivity->List();
    // Drawing the page counts as having seen it, which ends the red dot set at login.
    mActivity->BoolNotify().SetValue(false);
    ShowRows<ExchangeRow>(mOffers, list.Rows, [this](ExchangeRow& row, const auto& offer) {
        // The handler holds the row itself, not its index, so a list that is replaced meanwhile
        // can't make it point to another row.
        row.Binding(offer, {this, [this, offer] { OnClickExchange(offer); }});
    });
    mExchangedToday->SetActive(list.HasDailyLimit);
    // "Exchanged today: {0}/{1}"
    mExchangedToday->SetText(Lang::GetString("today_can_exchange1", list.ExchangedToday, list.MostToday));
    RefreshBottomNode();
}

void ActivityExchangeShopView::ShowNextFreeRefresh() {
    const ActivityExchangeShopList& list = mActivity->List();
    // Live servers may leave out how many there can be.
    const bool hasAllFree = list.FreeRefreshMax > 0 && list.FreeRefreshCount >= list.FreeRefreshMax;
    // With 3 of 3 free refreshes there is nothing to wait for, so 0 is passed instead of a time.
    // With a maximum of 0, which also stands for one left out, the countdown stays.
    const bool isNextToCome = AskForNext(*mRefreshTimeLeft, hasAllFree ? 0 : list.RefreshTime, *mActivity,
                                         {mActivity, &ActivityExchangeShop::SendGetInfoCommand});
    // This comes after AskForNext, which is given the same label, so that the zero time is what
    // stays on it.
    if (hasAllFree) mRefreshTimeLeft->SetText(TimeHelper::GetFullTimeStringBySeconds(0));
    mRefreshHint->SetActive(hasAllFree || isNextToCome);  // the event may end first
}

// The button offers free refreshes first, then paid ones. "Tomorrow" is when he can pay for more: a free one may come
// back before that, as the countdown says.
void ActivityExchangeShopView::RefreshBottomNode() {
    const ActivityExchangeShopList& list = mActivity->List();
    // With no free refresh and 2 of 5 paid ones used, the paid button shows. At 5 of 5 the free
    // button takes its place, but disabled and with a text that says why.
    const bool isFree = list.FreeRefreshCount > 0;
    const bool isPaid = !isFree && list.RefreshCount < list.RefreshMax;
    ShowNextFreeRefresh();
    mRedDot->SetActive(isFree);
    mRefreshButton->SetActive(isPaid);
    mRefreshButton->SetNumberText(std::to_string(list.RefreshCost));
    mRefreshButton->SetSpriteName(RewardSpec::GetPicByType(list.RefreshCostType, -1));
    mFreeRefreshButton->SetActive(!isPaid);
    mFreeRefreshButton->SetInteractable(isFree);
    if (isFree)
        return mFreeRefreshButton->SetButtonText(
            Format("{0}\n{1}/{2}", Lang::GetString("refresh_time_free"), list.FreeRefreshCount, list.FreeRefreshMax));
    // "Tomorrow", "Sold out"
    mFreeRefreshButton->SetButtonText(Lang::GetString(GoesOnTomorrow(*mActivity) ? 163213 : 161001));
}

void ActivityExchangeShopView::OnClickExchange(const Ref<ActivityExchangeShopItemModel>& row) {
    // "Do you want to exchange {0} for {1}? The plane...", "Do you want to exchange {0} for {1}?"
    const std::string question = ExchangeQuestion(row->TakesEquipment() ? "162376" : "162375", {{row, 1}});
    const auto exchange = [event = mActivity.Raw(), row] { event->SendExchangeCommand(*row); };
    UIManager::CreateConfirmAlert(question, {mActivity, exchange}, Lang::GetString("confirm"));
}

void ActivityExchangeShopView::OnClickRefresh() {
    const ActivityExchangeShopList& list = mActivity->List();
    const bool takesGold = list.RefreshCostType == EnumRewardType::R_GOLD;
    const bool canPay =
        takesGold ? HasGoldOrOffersShop(list.RefreshCost) : PreRecharge::HasVouchersOrOffersSome(list.RefreshCost);
    // The means are checked before the question, so he is never asked to confirm a refresh that he
    // can't pay for.
    if (!canPay) return;
    const char* question = takesGold ? "exchange_shop_refresh_by_gold" : "exchange_shop_refresh_by_point";
    UIManager::CreateConfirmAlert(Lang::GetString(question, list.RefreshCost),
                                  {mActivity, &ActivityExchangeShop::SendRefreshCommand}, Lang::GetString("confirm"));
}

void ActivityExchangeShopView::AskToExchangeAll() {
    const auto planned = mActivity->List().GetAllCanExchangeItems();
    if (planned.empty()) return ToastOf("not_enouth");
    const std::string question = QuestionForAll(mActivity->List(), planned);
    // The question goes along to ExchangeAll, which uses its text to tell whether he agreed to the
    // same plan.
    UIManager::CreateConfirmAndCancelAlert(question, {this, [this, question] { ExchangeAll(question); }});
}

void ActivityExchangeShopView::ExchangeAll(const std::string& question) {
    const ActivityExchangeShopList& list = mActivity->List();
    // The plan is made anew because the rows and what he holds may have changed while the question
    // was open. If he agreed to 3 exchanges and can now pay for only 2, the texts differ and he is
    // asked again.
    const auto plan = list.GetAllCanExchangeItems();
    if (QuestionForAll(list, plan) != question) return AskToExchangeAll();  // new rows have come meanwhile
    int64_t count = 0;
    for (const auto& row : plan) count += row.Num;
    // The daily limit applies to the sum over all rows: a plan of 3 and 4 with 5 left today is
    // refused as a whole, not cut down to 5.
    if (!list.HasDailyLimit || list.ExchangesLeft() >= count) return mActivity->SendExchangeAllCommand(plan);
    // Exactly 0 left means that today's exchanges are used up; with any other shortfall he is told
    // that this plan is too much.
    const char* refusal = list.ExchangesLeft() == 0 ? "exchange_max_tips" : "exchange_all_tips";
    UIManager::CreateConfirmAlert(Lang::GetString(refusal));
}

}  // namespace ExchangeShop
