#include "activities/payments/randomgift/RandomGiftView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/randomgift/RandomGiftActivity.h"
#include "city/items/views/ItemPriceButton.h"
#include "engine/anim/Tween.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"

namespace RandomGifts {

namespace {

// "US$4.99" as the machine's wheels show it: 4.99
std::string DigitsOf(const std::string& price) {
    std::string digits;
    for (char each : price)
        if (std::string_view("0123456789.,").find(each) != std::string_view::npos) digits += each;
    const bool hasCents = digits.find_first_of(".,") != std::string::npos;
    const bool hasRoom = digits.size() <= 4;  // on the wheels
    return !digits.empty() && !hasCents && hasRoom ? digits + ".00" : digits;
}

class RandomGiftCell : public UIItem {
public:
    RandomGiftCell() : mActivity(GetActivity<RandomGiftActivity>()) {}

    void Binding(const Ref<GoldExchangeItem>& pack) {
        mGoldExchangeItem = pack;
        mIsDrawing = false;
        mTitleLabel->SetText(pack->IapName.Name);
        mGetGoldNumText->SetText(Format("{0:N0}", pack->GoldDoller));
        ItemPresenterInfoList contents = pack->ItemList();
        constexpr size_t mostRows = 3;
        contents.resize(std::min(contents.size(), mostRows));
        ShowItems<GoldExchangeItemInfoCell>(mListNode, contents);
        mTimeLabel->Until(pack->End);
        mLblLimit->SetText(pack->LimitTimes > 0 ? Lang::GetString("limit_time", pack->LimitTimes)
                                                : Lang::GetString("random_gift_shouqing"));  // "Sold out"
        mSprStartBtn->SetPrice({.ItemId = mActivity->CostItemId, .Count = mActivity->CostItemCount});
        mActivity->Drawing.Subscribe({this, &RandomGiftCell::ShowDrawing}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("Top/m_titleLabel", mTitleLabel)("Top/m_timeLabel", mTimeLabel);
        node("Top/m_getGoldNumText", mGetGoldNumText);
        node("Middle/Machine/m_getRandomNumLbl", mPrice)("Middle/Machine/mAniGan", mSpinner);
        node("Middle/Machine/m_hotdesText1", mLblLimit)("Middle/m_listNode", mListNode);
        node("Bottom/m_touchMoreNode1", [this] {
            GoldExchangeMoreListView::Open()->ShowIAPListView(mGoldExchangeItem, /*isShowLimitTime=*/true);
        });
        node("Bottom/mSprStartBtn", mSprStartBtn, &RandomGiftCell::OnClickStart)("Bottom/m_costBtn", mCostBtn);
    }
    void OnInitializeComponent() override {
        mCostBtn->SetUp(*mActivity);
        mDigitsPlace = mPrice->GetNode()->AnchoredPosition();
    }

    // While the wheels turn, he can't buy at the old price.
    void ShowDrawing(const std::string& packId) {
        const bool wasDrawing = std::exchange(mIsDrawing, packId == mGoldExchangeItem->Id);
        if (mTurning) mTurning->Kill();
        mSpinner->SetActive(mIsDrawing);
        mPrice->SetActive(!mIsDrawing);
        mCostBtn->SetActive(!mIsDrawing);
        if (mIsDrawing) return Turn();
        mPrice->SetText(DigitsOf(mGoldExchangeItem->DisplayDollarDiscount()));
        mCostBtn->Show({.PackId = mGoldExchangeItem->Id,
                        .ProductId = mGoldExchangeItem->DiscountProductID,
                        .Left = mGoldExchangeItem->LimitTimes});
        if (wasDrawing) DropPrice();
    }

    void Turn() {
        mSpinner->SetRotation(Quaternion());
        mTurning = Tween::TurnBy(mSpinner, {0, 0, -360}, 0.6);
        mTurning->SetEase(Ease::Linear)->SetLoops(Tween::Endless);
    }

    void DropPrice() {
        const Ptr<Node> digits = mPrice->GetNode();
        digits->SetAnchoredPosition(mDigitsPlace + Vector2{0, 60});
        Tween::MoveAnchored(digits, mDigitsPlace, 0.6);
    }

    void OnClickStart() {
        if (!mActivity->Drawing.Value().empty())
            return void(UIManager::CreateConfirmAlert(Lang::GetString(Lang::WaitAMoment)));
        if (!mSprStartBtn->CheckPrice()) return;
        UIManager::CreateConfirmAlert(
            Lang::GetString("random_gift_second_confirm"),
            {mActivity, [event = mActivity.Raw(), id = mGoldExchangeItem->Id] { event->SendChangePrice(id); }});
    }

    const Ref<RandomGiftActivity> mActivity;
    Ref<GoldExchangeItem> mGoldExchangeItem;
    bool mIsDrawing = false;
    Vector2 mDigitsPlace;
    Ref<StyledText> mTitleLabel, mGetGoldNumText, mPrice, mLblLimit;
    Ref<CountdownLabel> mTimeLabel;
    Ref<Node> mSpinner, mListNode;
    Ref<ItemPriceButton> mSprStartBtn;
    Ref<PackButton> mCostBtn;
    Ref<Tween> mTurning;
};

}  // namespace

RandomGiftView::RandomGiftView() : mActivity(GetActivity<RandomGiftActivity>()) {}

void RandomGiftView::OnBind(Binder& node) { node("mNodeTime", mNodeTime)("mTableView", mTableView); }

void RandomGiftView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    mActivity->PacksChanged.Subscribe({this, &RandomGiftView::ShowPacks}).AddTo(Disposables());
    mActivity->SendGetData();
}

void RandomGiftView::ShowPacks() {
    RefList<GoldExchangeItem> packs;
    for (const std::string& id : mActivity->PackIds)
        if (const Ref<GoldExchangeItem> pack = Systems().IAP()->DataProvider.GetGoldExchangeItem(id))
            packs.push_back(pack);
    ShowRows<RandomGiftCell>(mTableView, packs);
}

}  // namespace RandomGifts
