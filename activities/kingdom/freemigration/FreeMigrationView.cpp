/*
 * Lets the player choose a kingdom, shows what the move costs beside what he owns, and asks him to
 * confirm. The list comes with the panel request, and each choice requests a price of its own.
 * mChosenServer and mPricedServer tell whether the price in Info belongs to the choice; only when
 * they are equal does the button go on to the move.
 */
#include "activities/kingdom/freemigration/FreeMigrationView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/freemigration/FreeMigrationActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/views/ItemPriceButton.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace FreeMigration {

class FreeMigrationServerCell : public UIItem {
public:
    // Stays unset in the cell of his own kingdom, whose button is hidden.
    Callback<> OnSelect;

    void ShowServer(int32_t server, bool isSelected) {
        Show(server, /*isOwn=*/false);
        mSelectedMark->SetActive(isSelected);
    }
    void SetSelfServer() { Show(User().SelfServerId, /*isOwn=*/true); }

private:
    void OnBind(Binder& node) override {
        node("BgImage/Own", mOwnGround)("ServerNumberText", mServer)("MyServerImage", mOwnMark);
        node("Select", mSelectedMark)("ClickButton", mButton, [this] { OnSelect(); });
    }

    void Show(int32_t server, bool isOwn) {
        mOwnGround->SetActive(isOwn);
        mOwnMark->SetActive(isOwn);
        mButton->SetActive(!isOwn);
        mServer->SetText(ServerSpec::Label(server));
    }

    Ref<StyledText> mServer;
    Ref<Node> mOwnGround, mOwnMark, mSelectedMark, mButton;
};

FreeMigrationView::FreeMigrationView() : mActivity(GetActivity<FreeMigrationActivity>()) {}

void FreeMigrationView::OnBind(Binder& node) {
    node("TimeNode", mTime)("Top/Self", mSelf);
    node("Content/TableView", mServers)("Content/Left", mLeftButton)("Content/Right", mRightButton);
    node("Widget/ItemText", mPrice)("Widget/ItemIcon", mPriceIcon);
    node("BtnConfirm", &FreeMigrationView::OnClickConfirm);
}

void FreeMigrationView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTime->BtnTipOverride({this, [this] { GameHelpSpec::ShowSingleFAQByPublicId(mActivity->Info.FaQ_Id); }});
    mPrice->SetText(Lang::GetString(166211) + "?");  // "Needed / yours: "
    mSelf->SetSelfServer();
    mActivity->SendPanelCmd({this, &FreeMigrationView::RefreshView});
}

void FreeMigrationView::RefreshView() {
    constexpr size_t serversInView = 4;
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(mActivity->Info.ItemId);
    if (!item) return;
    // The new value is ignored, as ShowPrice reads both numbers afresh. Each call of RefreshView
    // adds another pair of subscriptions, which last as long as the view's Disposables; at present
    // it runs once, after the panel's reply.
    const auto onChanged = [this](int64_t) { ShowPrice(); };
    item->Count.Subscribe({this, onChanged}).AddTo(Disposables());
    mActivity->Info.ItemNum.Subscribe({this, onChanged}).AddTo(Disposables());
    mPriceIcon->SetHotImageId(item->Icon());

    const std::vector<int32_t>& servers = mActivity->Info.ServerList;
    const bool canScroll = servers.size() > serversInView;
    mLeftButton->SetActive(canScroll);
    mRightButton->SetActive(canScroll);
    ShowRows<FreeMigrationServerCell>(mServers, servers, [this](FreeMigrationServerCell& cell, int32_t server) {
        cell.ShowServer(server, server == mChosenServer);
        cell.OnSelect = {this, [this, server] { ChooseServer(server); }};
    });
}

void FreeMigrationView::ShowPrice() {
    const int64_t needed = mActivity->Info.ItemNum.Value();
    const int64_t owned = Bag().GetItemCount(mActivity->Info.ItemId);
    // With no kingdom priced and ItemNum 0 it shows "?". A price of 3 with 2 owned gives a red
    // 3/2, and a free move a green 0/2.
    const bool isPriceKnown = mPricedServer >= 0 || needed != 0;  // 0 is a price, too, once the kingdom's has come
    const std::string numbers =
        isPriceKnown ? Format("<color={0}>{1}</color>/{2}", owned < needed ? "red" : "green", needed, owned) : "?";
    mPrice->SetText(Lang::GetString(166211) + numbers);  // "Needed / yours: "
}

void FreeMigrationView::ChooseServer(int32_t server) {
    // A second tap while a request is under way sends nothing. After a failed one the count is
    // back at 0 and mPricedServer still -1, so another tap asks again.
    const bool isAsked = server == mChosenServer && mActivity->RequestsUnderWay.Value() > 0;
    mChosenServer = server;
    mServers->RefreshDisplay();
    if (server == mPricedServer || isAsked) return;
    // Reset before ItemNum, whose change redraws the price: in the other order the old kingdom
    // would seem to cost 0.
    mPricedServer = -1;
    mActivity->Info.ItemNum.SetValue(0);
    const auto onPrice = [this, server] {
        mPricedServer = server;
        // Needed for a price of 0: when the reply sets ItemNum, mPricedServer is still -1, so the
        // text is still "?" until it is drawn again here.
        ShowPrice();
    };
    mActivity->SendCalculateCmd(server, {this, onPrice});
}

void FreeMigrationView::OnClickConfirm() {
    if (mChosenServer < 0) return ToastOf(166210);  // "Choose a kingdom first."
    // Only requests the price. He has to press again once it is there, so he never confirms an
    // unknown one.
    if (mPricedServer != mChosenServer) return ChooseServer(mChosenServer);
    const FreeMigrationModel& info = mActivity->Info;
    const ItemPrice price{.ItemId = info.ItemId,
                          .Count = info.ItemNum.Value(),
                          .Packs = PackOffers::Those(EnumIAPItemType::ActivityItem, std::vector{info.ItemId})};
    // Ends here if he has too few permits; he is offered packs with them instead.
    if (!price.IsHeldOrOffer()) return;
    UIManager::CreateConfirmAlert(
        Lang::GetString(166215, price.Count),  // "Move for good for {0} Moving Permits? On that..."
        {mActivity, [event = mActivity.Raw(), server = mChosenServer] { event->Migrate(server); }});
}

}  // namespace FreeMigration
