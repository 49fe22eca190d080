/*
 * Shows the membership page: the player's card, and buttons to the shop, the packs, the present
 * and the effects. All it displays comes from the event's Info, and the page keeps no copy. On
 * opening it subscribes to the event's changes, draws the card from what is already known, and
 * then requests fresh panel data. Later changes go through OnPanelChanged, which either redraws
 * the card or, once the event is over, tells the player so. The end of the countdown takes a
 * similar path through OnMembershipOver.
 */
#include "activities/payments/members/ActivityVipView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/members/ActivityVip.h"
#include "activities/payments/members/ActivityVipAlerts.h"
#include "activities/payments/members/ActivityVipShopView.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"

namespace Members {

ActivityVipView::ActivityVipView() : mActivity(GetActivity<ActivityVip>()) {}

void ActivityVipView::Open() { UIManager::CreateActionBarView<ActivityVipView>(); }

void ActivityVipView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(mActivity->Info.Name));
}

void ActivityVipView::OnBind(Binder& node) {
    // A tap on the card does nothing unless he is a member and IsShowDiamond holds. ShowCard shows
    // the growth line under the same condition, so the two must change together.
    node("mTimer", mTime)("VipState", mCard, [this] {
        if (mActivity->Info.IsActivityVip() && mActivity->Info.IsShowDiamond()) OpenAlert<ActivityVipStatusView>();
    });
    node("VipState/Texts/mTitle", mTitle)("VipState/Texts/mState", mState)("VipState/Texts/Growth", mGrowthPart);
    node("VipState/Texts/Growth/mCurGrowth", mGrowth);
    node("VipState/mActivationNode", mActivationPart)("VipState/mActivationNode/mActivationBtn", mBuyButton);
    node("Welfare/mStoreBtn", [] { ActivityVipShopView::Open(); });
    node("Welfare/mDiscountBtn", &ActivityVipView::OpenPacks);
    node("Welfare/mWelfareBtn", [] { OpenAlert<ActivityVipWelfareView>(); });
    node("Welfare/mWelfareBtn/mWelfarePoint", mWelfareRedDot);
    node("Welfare/mBuffBtn", [] { OpenAlert<ActivityVipBuffView>(); });
}

void ActivityVipView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity, mActivity->IsOver() ? Lang::GetString("blog_event_end_text") : "");
    mBuyButton->SetUp(*mActivity, {mActivity, [event = mActivity.Raw()](const PackOffer&) { event->GoBuyVip(); }});
    mActivity->PanelChanged.Subscribe({this, &ActivityVipView::OnPanelChanged}).AddTo(Disposables());
    // Points have a subscription of their own, so a change in them updates the growth line and the
    // title without a full ShowCard.
    mActivity->Info.VipPoint.Subscribe({this, &ActivityVipView::ShowRank}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &ActivityVip::CmdGetPanelData}).AddTo(Disposables());
    ShowCard();
    mActivity->CmdGetPanelData();
}

void ActivityVipView::OnPanelChanged() {
    if (mActivity->IsOver()) return TellThatItIsOver();
    ShowCard();
}

// ---- his card ----

void ActivityVipView::ShowCard() {
    const ActivityVipInfo& info = mActivity->Info;
    const bool isMember = info.IsActivityVip();
    mActivationPart->SetActive(!isMember);
    mGrowthPart->SetActive(isMember && info.IsShowDiamond());
    mWelfareRedDot->SetActive(mActivity->HasWelfare);
    // Needed even if the points are unchanged: the title and the picture also depend on the
    // membership, which may have changed with the panel data.
    ShowRank(info.VipPoint.Value());
    if (isMember) {
        // The time left replaces {0}. When it runs out, OnMembershipOver is called.
        mState->Pattern = Lang::GetString("Huiyuan_6");  // "Member for {0}"
        mState->UntilMs(info.VipEndTime.Value(), {this, &ActivityVipView::OnMembershipOver});
    } else {
        // "This offer: {0} {0:day|days}"
        mState->SetText(Lang::GetString("Huiyuan_8", info.Day));
        // A member needs no offer here, as the button sits in mActivationPart, which was hidden
        // above.
        mBuyButton->Show({.PackId = info.VipExchangeId});
    }
}

void ActivityVipView::ShowRank(int32_t points) {
    const ActivityVipInfo& info = mActivity->Info;
    const bool isDiamond = info.IsDiamondVip();
    const char* usualTitle = info.IsActivityVip() ? "Zuanshihuiyuan_1" : "Huiyuan_2";  // "Member", "Membership"
    mTitle->SetText(Lang::GetString(isDiamond ? "Zuanshihuiyuan_2" : usualTitle));     // "Diamond Member"
    mCard->SetHotImageId(isDiamond ? "activity_vvip_bg" : "activity_vip_bg");
    // With 1200 points and a threshold of 5000 this reads "1,200/5,000".
    mGrowth->SetText(Format("{0:N0}/{1:N0}", points, info.GetCfgDiamondPoint()));
}

// The end of the countdown doesn't alter the card itself. The new state has to come with the panel
// data, and that is requested only while the event still runs.
void ActivityVipView::OnMembershipOver() {
    if (mActivity->IsOver()) return TellThatItIsOver();
    mActivity->CmdGetPanelData();
}

void ActivityVipView::TellThatItIsOver() {
    // std::exchange sets the flag and returns its old value, so the first call goes on and later
    // ones stop here. Without it, a panel change and the end of the countdown could each open an
    // alert.
    if (std::exchange(mHasToldEnd, true)) return;
    UIManager::CreateCustomConfirmAlert(Lang::GetString("blog_event_end_text"), [] {
        UIManager::BackToUIMain();
    })->SetClickBGClose(false);
}

// ---- the packs for members ----

// Two of the three kinds also pop up among the limited offers (IAPDataProvider), hence their names.
void ActivityVipView::OpenPacks() {
    using enum EnumIAPResType;
    const ActivityVipInfo& info = mActivity->Info;
    RefList<GoldExchangeItem> packs;
    // The order here is the order of the packs in the window: those for diamond members come
    // first, and are left out for the others.
    for (EnumIAPResType type : {MemeberExchangeDiamondPopUp, MemeberExchangePopUp, MemberExchange}) {
        if (type == MemeberExchangeDiamondPopUp && !info.IsDiamondVip()) continue;
        const RefList<GoldExchangeItem> found = Systems().IAP()->DataProvider.GetIapList(type);
        packs.insert(packs.end(), found.begin(), found.end());
    }
    // Stays empty for a member. For anyone else it carries the way to buy the membership into the
    // window.
    Callback<> becomeMember;
    if (!info.IsActivityVip()) becomeMember = {mActivity, [event = mActivity.Raw()] { event->GoBuyVip(); }};
    Systems().IAP()->ShowIAPMemberBoxView(packs, becomeMember);
}

}  // namespace Members
