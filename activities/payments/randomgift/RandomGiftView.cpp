/*
 * Lists the packs of the price machine and lets him draw a new price or buy. The page requests the
 * packs, and each PacksChanged rebuilds the rows from PackIds. The cells share the activity's
 * Drawing: the cell whose pack id it holds turns its spinner, and the others keep their price and
 * buy button. A confirmed draw goes to SendChangePrice, and its result comes back to the cells
 * through Drawing.
 */
#include "activities/payments/randomgift/RandomGiftView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/randomgift/RandomGiftActivity.h"
#include "city/items/views/ItemPriceButton.h"
#include "engine/anim/Tween.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"

namespace RandomGifts {

namespace {

// "US$4.99" as the machine's wheels show it: 4.99
std::string DigitsOf(const std::string& price) {
    std::string digits;
    for (char each : price)
        if (std::string_view("0123456789.,").find(each) != std::string_view::npos) digits += each;
    // Any separator counts as cents: "$5" becomes "5.00", while "1,200" stays as it is. "12000"
    // has five characters and gets no ".00", and a price without digits stays empty.
    const bool hasCents = digits.find_first_of(".,") != std::string::npos;
    const bool hasRoom = digits.size() <= 4;  // on the wheels
    return !digits.empty() && !hasCents && hasRoom ? digits + ".00" : digits;
}

class RandomGiftCell : public UIItem {
public:
    RandomGiftCell() : mActivity(GetActivity<RandomGiftActivity>()) {}

    void Binding(const Ref<GoldExchangeItem>& pack) {
        constexpr size_t maxRows = 3;
        mPack = pack;
        // Clears what the cell showed for an earlier pack. Otherwise ShowDrawing would take the
        // change of pack for the end of a draw and let the price fall.
        mIsDrawing = false;
        mTitle->SetText(pack->IapName.Name);
        mGold->SetText(Format("{0:N0}", pack->GoldDoller));
        ItemPresenterInfoList contents = pack->ItemList();
        // Without the minimum, a pack with two items would be padded to three rows with an empty
        // entry.
        contents.resize(std::min(contents.size(), maxRows));
        ShowItems<GoldExchangeItemInfoCell>(mContents, contents);
        mTimeLeft->Until(pack->End);
        mLimit->SetText(pack->LimitTimes > 0 ? Lang::GetString("limit_time", pack->LimitTimes)
                                             : Lang::GetString("random_gift_shouqing"));  // "Sold out"
        mDrawButton->SetPrice({.ItemId = mActivity->CostItemId, .Count = mActivity->CostItemCount});
        // Comes last, because ShowDrawing reads mPack and mIsDrawing. Spinner, price and buy
        // button are set only there.
        mActivity->Drawing.Subscribe({this, &RandomGiftCell::ShowDrawing}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("Top/m_titleLabel", mTitle)("Top/m_timeLabel", mTimeLeft);
        node("Top/m_getGoldNumText", mGold);
        node("Middle/Machine/m_getRandomNumLbl", mPrice)("Middle/Machine/mAniGan", mSpinner);
        node("Middle/Machine/m_hotdesText1", mLimit)("Middle/m_listNode", mContents);
        node("Bottom/m_touchMoreNode1",
             [this] { GoldExchangeMoreListView::Open()->ShowIAPListView(mPack, /*isShowLimitTime=*/true); });
        node("Bottom/mSprStartBtn", mDrawButton, &RandomGiftCell::OnClickStart)("Bottom/m_costBtn", mBuyButton);
    }
    void OnInitializeComponent() override {
        mBuyButton->SetUp(*mActivity);
        // Taken before any fall moves the digits. DropPrice aims at this stored place, so a fall
        // that is cut short can't shift it for the next one.
        mDigitsPlace = mPrice->GetNode()->AnchoredPosition();
    }

    // While the wheels turn, he can't buy at the old price.
    void ShowDrawing(const std::string& packId) {
        // The old state tells whether this cell's own draw has just ended. If Drawing goes from
        // this pack's id to "", the price falls in; the other cells go from false to false and
        // only refresh. A second "" after a late answer also just updates the text.
        const bool wasDrawing = std::exchange(mIsDrawing, packId == mPack->Id);
        // The turn loops endlessly, so it has to be killed here, before another starts or the
        // spinner is hidden.
        if (mTurning) mTurning->Kill();
        mSpinner->SetActive(mIsDrawing);
        mPrice->SetActive(!mIsDrawing);
        mBuyButton->SetActive(!mIsDrawing);
        if (mIsDrawing) return TurnSpinner();
        // The pack may already hold the new price while the wheels still turn; it is read only
        // now, when they have stopped.
        mPrice->SetText(DigitsOf(mPack->DisplayDollarDiscount()));
        mBuyButton->Show({.PackId = mPack->Id, .ProductId = mPack->DiscountProductID, .Left = mPack->LimitTimes});
        if (wasDrawing) DropPrice();
    }

    void TurnSpinner() {
        constexpr double secondsForATurn = 0.6;
        mSpinner->SetRotation(Quaternion());
        // One full turn takes 0.6 seconds. Linear easing keeps the speed even where one loop joins
        // the next.
        mTurning = Tween::TurnBy(mSpinner, {0, 0, -360}, secondsForATurn);
        mTurning->SetEase(Ease::Linear)->SetLoops(Tween::Endless);
    }

    // The new price falls into its place from above.
    void DropPrice() {
        constexpr double secondsOfFall = 0.6;
        constexpr float height = 60;
        const Ptr<Node> digits = mPrice->GetNode();
        digits->SetAnchoredPosition(mDigitsPlace + Vector2{0, height});
        Tween::MoveAnchored(digits, mDigitsPlace, secondsOfFall);
    }

    // A draw for any pack blocks this button, as the activity handles one at a time.
    // SendChangePrice checks Drawing again, because a draw may have begun while the alert was
    // open.
    void OnClickStart() {
        if (!mActivity->Drawing.Value().empty())
            return void(UIManager::CreateConfirmAlert(Lang::GetString(Lang::WaitAMoment)));
        if (!mDrawButton->CheckPrice()) return;
        // The alert may outlast this cell's binding, so it copies the pack's id and is tied to the
        // activity, not to the cell.
        UIManager::CreateConfirmAlert(
            Lang::GetString("random_gift_second_confirm"),
            {mActivity, [event = mActivity.Raw(), id = mPack->Id] { event->SendChangePrice(id); }});
    }

    const Ref<RandomGiftActivity> mActivity;
    Ref<GoldExchangeItem> mPack;
    bool mIsDrawing = false;
    Vector2 mDigitsPlace;
    Ref<StyledText> mTitle, mGold, mPrice, mLimit;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mSpinner, mContents;
    Ref<ItemPriceButton> mDrawButton;
    Ref<PackButton> mBuyButton;
    // Null until this cell first turns its spinner.
    Ref<Tween> mTurning;
};

}  // namespace

RandomGiftView::RandomGiftView() : mActivity(GetActivity<RandomGiftActivity>()) {}

void RandomGiftView::OnBind(Binder& node) { node("mNodeTime", mTime)("mTableView", mPacks); }

void RandomGiftView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mActivity->PacksChanged.Subscribe({this, &RandomGiftView::ShowPacks}).AddTo(Disposables());
    // Drawn prices are stored in the catalogue's packs. When these are replaced, a new request
    // lets OnPacks enter the prices again.
    Systems()
        .IAP()
        ->DataProvider.AllReplaced.Subscribe({mActivity, &RandomGiftActivity::SendGetData})
        .AddTo(Disposables());
    mActivity->SendGetData();
}

// Keeps the order of PackIds and leaves out ids that the catalogue doesn't know, so a cell gets no
// null pack.
void RandomGiftView::ShowPacks() {
    RefList<GoldExchangeItem> packs;
    for (const std::string& id : mActivity->PackIds)
        if (const Ref<GoldExchangeItem> pack = Systems().IAP()->DataProvider.GetGoldExchangeItem(id))
            packs.push_back(pack);
    ShowRows<RandomGiftCell>(mPacks, packs);
}

}  // namespace RandomGifts
