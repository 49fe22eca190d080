/*
 * Offers the ways to pay for a pack as rows and hands the chosen one to the callback given to
 * Open. Open stores the purchase before it calls ShowWays, which reads the pack from it, fills the
 * rows and selects the first way. A click on a row goes through Select, which moves the mark and
 * changes the button. The OK button builds the ways again and confirms only if their prices are
 * still those on display.
 */
#include "progression/purchases/views/PaymentChooseView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/ui/PressMemory.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace {

constexpr float cardSize = 88;
constexpr size_t maxCards = 5;

class PaymentChooseCell : public UIItem {
public:
    Callback<> OnSelect;

    void Show(const PaymentInfo& payment, bool isSelected) {
        if (!payment.Icon.empty()) mIcon->SetSprite(SpriteCollectionManager::GetSprite(payment.Icon));
        mIcon->SetActive(!payment.Icon.empty());
        mPrice->SetText(payment.PriceInfo);
        mDescription->SetText(payment.Desc);
        // This only tells the player; the row can still be selected.
        mNotEnough->SetActive(!payment.IsEnough);
        mNotEnough->SetText(Lang::GetString("not_enouth"));
        mSelectedMark->SetActive(isSelected);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprIcon", mIcon)("Texts/mLblSubTitle", mPrice)("Texts/mLblSubDesc", mDescription);
        node("Texts/mLblSubDesc2", mNotEnough)("mSprSelected", mSelectedMark);
        // OnSelect is looked up at the click, not here, so a row that is filled again calls the
        // handler set last.
        node("", [this] { OnSelect(); });
    }

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mPrice, mDescription, mNotEnough;
    Ref<Node> mSelectedMark;
};

}  // namespace

Ref<PaymentChooseView> PaymentChooseView::Open(const PackPurchase& purchase, const RefList<PaymentInfo>& ways,
                                               Callback<Ref<PaymentInfo>> onPaymentConfirm) {
    const Ref<PaymentChooseView> body = OpenAlert<PaymentChooseView>();
    body->mPurchase = purchase;
    body->mOnPaymentConfirm = std::move(onPaymentConfirm);
    body->ShowWays(ways);
    return body;
}

const std::string& PaymentChooseView::PackId() const { return mPurchase.Item->Id; }

void PaymentChooseView::OnBind(Binder& node) {
    node("Panel/Title/txt_Title", mTitle)("Panel/mLblPack", mPackName)("Panel/mContents", mContents);
    node("Panel/Content", mWayRows);
    node("Panel/Bottom/mBtnOK", mOkButton, &PaymentChooseView::OnClickOk);
}

void PaymentChooseView::ShowWays(const RefList<PaymentInfo>& ways) {
    mWays = ways;
    mTitle->SetText(Lang::GetString("payment_choose_title"));
    const ItemPresenterInfoList contents = mPurchase.Item->Contents(mPurchase.Multiple);
    mPackName->SetText(mPurchase.Item->IapName.Name);
    mContents->SetActive(!contents.empty());
    mContents->SetRewards(contents, cardSize, maxCards);
    ShowRows<PaymentChooseCell>(mWayRows, ways, [this](PaymentChooseCell& row, const Ref<PaymentInfo>& payment) {
        // mSelected is read each time a row is filled, which is how a refresh of the rows moves
        // the mark.
        row.Show(*payment, payment == mSelected);
        row.OnSelect = {this, [this, payment] { Select(payment); }};
    });
    // There must be at least one way, as the first is selected without a check.
    Select(ways.front());
}

// The choice has to be stored before the refresh, because the rows compare themselves with it.
void PaymentChooseView::Select(const Ref<PaymentInfo>& payment) {
    mSelected = payment;
    mWayRows->RefreshDisplay();
    mOkButton->SetButtonText(Lang::GetString(payment->PayWay == EnumPayChannel::Virturl_ToyPoints ? "pay_by_vouchercoin"
                                                                                                  : "TradingLine_Buy"));
}

void PaymentChooseView::OnClickOk() {
    RefList<PaymentInfo> ways;
    for (const Ref<PaymentInfo>& payment : mWays)
        ways.push_back(PaymentInfo::CreatePaymentWay(payment->PayWay, payment->ExchangeItem));
    // Compares the price texts one by one in the same order. If a row showed 4.99 and the way
    // built now says 9.99, the lists differ and nothing is confirmed.
    const bool isSame = std::ranges::equal(ways, mWays, {}, &PaymentInfo::PriceInfo, &PaymentInfo::PriceInfo);
    CloseAlert();
    if (isSame) return mOnPaymentConfirm(mSelected);
    // A discount has ended while he was looking: he sees the new prices first.
    const auto chosen = std::ranges::find(ways, mSelected->PayWay, &PaymentInfo::PayWay);
    // Open selects the first way, so the player's own choice is selected again afterwards. It is
    // looked up by PayWay because the new list holds new objects.
    Open(mPurchase, ways, mOnPaymentConfirm)->Select(*chosen);
}
