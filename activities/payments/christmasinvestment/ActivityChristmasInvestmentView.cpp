/*
 * Draws the calendar page, its day cells and the window that makes up for missed days, all from
 * the activity's shared PanelData. The page subscribes to PanelChanged before it requests the
 * panel, and each notice binds the rows, buttons and countdown anew. A tap on a cell or on the
 * window's button sends a claim through the activity but marks no day as claimed itself; the new
 * state shows when PanelChanged fires again. Claims that cost vouchers pass CheckVouchers first.
 */
#include "activities/payments/christmasinvestment/ActivityChristmasInvestmentView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/christmasinvestment/ActivityChristmasInvestment.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/controls/IconType.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/items/ItemCards.h"

namespace ChristmasInvestment {

// ---- a day ----

namespace {

class ActivityChristmasInvestmentItem : public UIItem {
public:
    ActivityChristmasInvestmentItem() : mActivity(GetActivity<ActivityChristmasInvestment>()) {}

    // The card shows only the first reward of the day; ShowRewards gives access to the rest. A day
    // without rewards hides its card and returns early, because Rewards[0] would not exist.
    void Binding(const Ref<ActivityChristmasInvestmentItemData>& data) {
        constexpr Vector2 cardSize{80, 80};
        using Day = ActivityChristmasInvestmentItemData;
        mDay = data;
        mDate->SetText(data->Date);
        mClaimedMark->SetActive(data->Status == Day::Collected);
        mTodayMark->SetActive(data->Status == Day::Today);
        mMissedMark->SetActive(data->Status == Day::Missed);
        mItem->SetActive(!data->Rewards.empty());
        if (data->Rewards.empty()) return;
        mItem->SetContext(data->Rewards[0]);
        mItem->SetContextScaleSize(cardSize);
        mItem->SetGray(data->Status == Day::Collected);
        // The card must not take the click for itself, as a tap on the cell may mean a claim.
        // ShowRewards triggers the card's own click when it is wanted.
        mItem->Presenter()->SetClickActive(false);
    }

private:
    void OnBind(Binder& node) override {
        node("Item", mItem)("Date", mDate)("Tag", mClaimedMark)("Today", mTodayMark)("Pre", mMissedMark);
    }

    // A long press shows the rewards whatever the day's status, even to a player without the
    // privilege. The ordinary tap arrives through onPressCancel and goes to OnClickItem.
    void OnInitializeComponent() override {
        const Ptr<UGUIEventLongPress> press = UGUIEvents::GetLongPress(Root());
        const auto onPress = [this](PointerEvent*, bool begins) {
            if (begins) ShowRewards();
        };
        press->onPress = {this, onPress};
        press->onPressCancel = {this, &ActivityChristmasInvestmentItem::OnClickItem};
    }

    // The privilege is checked before the status, so without it each tap ends in the notice. With
    // it, today's door is claimed at once, a missed one asks for confirmation first, and claimed
    // or later ones only show what they hold.
    void OnClickItem() {
        // "Buy the calendar first, and this door is yours."
        if (!mActivity->PanelData->IsVip)
            return UIManager::CreateToast(mActivity->Info.GetLangString("christmas_investment_6"));
        switch (mDay->Status) {
            case ActivityChristmasInvestmentItemData::Collected:
            case ActivityChristmasInvestmentItemData::Later: return ShowRewards();
            case ActivityChristmasInvestmentItemData::Today: return mActivity->CmdGetTodayReward(mDay->ConfigId);
            case ActivityChristmasInvestmentItemData::Missed: return OfferMissedDay();
            default: return;
        }
    }

    void ShowRewards() {
        // A single reward opens its item's own details, several open a list, and none does
        // nothing. The card has its context here, since Binding sets it whenever there are
        // rewards.
        if (mDay->Rewards.size() == 1) return mItem->Presenter()->TriggerDefaultClick();
        if (!mDay->Rewards.empty())
            ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "", EnumActivityRewardViewSize::Small,
                                           mDay->Rewards);
    }

    void OfferMissedDay() {
        const int32_t price = mActivity->PanelData->OutdatedPrice;
        // The id and the price are copied, so the answer applies to the day and price in the
        // question even if the cell is bound to another day meanwhile. The callback belongs to the
        // activity rather than to the cell for the same reason.
        const auto open = [event = mActivity.Raw(), day = mDay->ConfigId, price] {
            if (event->CheckVouchers(price)) event->CmdGetMendReward(day);
        };
        // "You have missed this day. Open its door for {0} {0:voucher|vouchers}?"
        UIManager::CreateConfirmAlert(Format(mActivity->Info.GetLangString("christmas_investment_7"), price),
                                      {mActivity, open});
    }

    const Ref<ActivityChristmasInvestment> mActivity;
    // The day bound last, which taps and presses act on.
    Ref<ActivityChristmasInvestmentItemData> mDay;
    Ref<ItemCardWithNumber> mItem;
    Ref<StyledText> mDate;
    Ref<Node> mClaimedMark, mTodayMark, mMissedMark;
};

}  // namespace

// ---- the page ----

ActivityChristmasInvestmentView::ActivityChristmasInvestmentView()
    : mActivity(GetActivity<ActivityChristmasInvestment>()) {}

void ActivityChristmasInvestmentView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mRefresh", mRefreshTimeLeft)("mDays", mDays);
    node("Top/mPost", mPoster)("Top/PostDesc", mDescription)("Top/Buttons/mBtnBuy", mBuyButton);
    node("Top/Buttons/mPostBtn", mMissedDaysButton, [] { OpenAlert<ActivityChristmasInvestmentMentDialog>(); });
}

void ActivityChristmasInvestmentView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mBuyButton->SetUp(*mActivity);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    // "A present behind each door: one..."
    mDescription->SetText(mActivity->Info.GetLangString("christmas_investment_3"));
    mMissedDaysButton->SetButtonText(mActivity->Info.GetLangString("christmas_investment_4"));  // "Open missed doors"
    // Both buttons stay hidden until RefreshView knows whether he has the privilege.
    mMissedDaysButton->SetActive(false);
    mBuyButton->SetActive(false);
    mActivity->PanelChanged.Subscribe({this, &ActivityChristmasInvestmentView::RefreshView}).AddTo(Disposables());
    // A panel from an earlier visit is drawn at once, so the page isn't empty while the new one is
    // on its way.
    if (mActivity->HasPanelData) RefreshView();
    mActivity->CmdGetPanelData();
}

// The two buttons exclude each other: the pack is offered without the privilege, the missed days
// only with it and only if there are some.
void ActivityChristmasInvestmentView::RefreshView() {
    const ActivityChristmasInvestmentPanelData& panel = *mActivity->PanelData;
    mBuyButton->SetActive(!panel.IsVip);
    if (!panel.IsVip) mBuyButton->Show({.PackId = panel.VipIap});
    mMissedDaysButton->SetActive(panel.IsVip && panel.OutdateCount() > 0);
    ShowRows<ActivityChristmasInvestmentItem>(mDays, panel.Items);
    // This must follow ShowRows, as the index refers to the rows just shown.
    ScrollToPastDay();
    AskForNextMs(*mRefreshTimeLeft, panel.NextRefreshTime, *mActivity,
                 {mActivity, &ActivityChristmasInvestment::CmdGetPanelData});
}

// Scrolls to the last missed day, or else to the last one that he has claimed.
void ActivityChristmasInvestmentView::ScrollToPastDay() {
    const ActivityChristmasInvestmentPanelData& panel = *mActivity->PanelData;
    if (!panel.IsVip) return mDays->ScrollToCellIndex(0);
    // -1 means that no day was missed, while 0 lets a calendar with nothing claimed start at its
    // first row. For Collected, Missed, Collected, Today the loop ends with missed = 1 and
    // collected = 2, and the page scrolls to row 1.
    int32_t missed = -1, collected = 0;
    for (int32_t i = 0; i < std::ssize(panel.Items); ++i) {
        if (panel.Items[i]->Status == ActivityChristmasInvestmentItemData::Missed) missed = i;
        if (panel.Items[i]->Status == ActivityChristmasInvestmentItemData::Collected) collected = i;
    }
    mDays->ScrollToCellIndex(missed < 0 ? collected : missed);
}

// ---- all missed days at once ----

ActivityChristmasInvestmentMentDialog::ActivityChristmasInvestmentMentDialog()
    : mActivity(GetActivity<ActivityChristmasInvestment>()) {}

void ActivityChristmasInvestmentMentDialog::OnBind(Binder& node) {
    node("AlertViewContentTemplate1/m_tipTxt", mTip);
    node("AlertViewContentTemplate1/m_resNode/Viewport/Content/mRewards", mRewards);
    node("AlertViewContentTemplate1/m_btnOk", mConfirmButton, &ActivityChristmasInvestmentMentDialog::OnClickGet);
}

// PanelChanged redraws the window while it is open, so its price and rewards follow the panel. The
// direct call fills it the first time.
void ActivityChristmasInvestmentMentDialog::OnInitializeComponent() {
    // "Open missed doors"
    mConfirmButton->SetButtonLabelString(mActivity->Info.GetLangString("christmas_investment_4"));
    mConfirmButton->SetSpriteName(IconSpriteName(IconType::VoucherCoins));
    mActivity->PanelChanged.Subscribe({this, &ActivityChristmasInvestmentMentDialog::ShowMissed}).AddTo(Disposables());
    ShowMissed();
}

// At midnight there may be one more.
void ActivityChristmasInvestmentMentDialog::ShowMissed() {
    constexpr float cardSide = 80;
    const ActivityChristmasInvestmentPanelData& panel = *mActivity->PanelData;
    // Two missed days at 20 vouchers each make 40. The same number goes into the text and onto the
    // button.
    const int32_t price = panel.PriceOfAll();
    // "All that you have missed, for {0} {0:voucher|vouchers}:"
    mTip->SetText(Format(mActivity->Info.GetLangString("christmas_investment_5"), price));
    mConfirmButton->SetNumberText(std::to_string(price));
    // ToyPoints are the vouchers he holds; the price gets the warning colour if they don't cover
    // it.
    mConfirmButton->SetNumberTextColorOverride(WarnIf(Me().ToyPoints.Value() < price));
    // The days' rewards are strung together in calendar order without adding up equal items, so an
    // item given on two days is in the list twice.
    ItemPresenterInfoList rewards;
    for (const auto& day : panel.Items)
        if (day->Status == ActivityChristmasInvestmentItemData::Missed)
            rewards.insert(rewards.end(), day->Rewards.begin(), day->Rewards.end());
    mRewards->SetRewards(rewards, cardSide);
}

void ActivityChristmasInvestmentMentDialog::OnClickGet() {
    // The price is worked out anew from the current panel, not taken from the label. Without an id
    // the claim covers all missed days. The window closes even if the vouchers fall short and
    // nothing was sent.
    if (mActivity->CheckVouchers(mActivity->PanelData->PriceOfAll())) mActivity->CmdGetMendReward();
    CloseAlert();
}

}  // namespace ChristmasInvestment
