#include "progression/purchases/views/GoldExchangeBlackBoxView.h"

#include "activities/framework/ActivityTypes.h"
#include "engine/reactive/MessageBroker.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"

void GoldExchangeBlackBoxView::OnBind(Binder& node) {
    node("Panel/Title/txt_Title", mTxtTitle)("Panel/Poster/mIAPBGImage", mIAPBGImage)("Panel/Poster/Badge", mBadge);
    node("Panel/Poster/Texts/m_IAPText", mIAPText)("Panel/Poster/Texts/mResourceText", mResourceText);
    node("Panel/Poster/mNodeTime", mNodeTime)("Panel/Poster/mNodeTime/m_timeLabel", mTimeLabel);
    node("Panel/Poster/mArrowLeft", mArrowLeft, [this] { ShowDataByIndex(mCurrentIndex - 1); });
    node("Panel/Poster/mArrowRight", mArrowRight, [this] { ShowDataByIndex(mCurrentIndex + 1); });
    node("Panel/Content/GoldNum", mGoldNum)("Panel/Content/GoldNum/m_getGoldNumText", mGetGoldNumText);
    node("Panel/Content/mTableView", mTableView)("Panel/m_BuyNode", mBuyNode);
}

void GoldExchangeBlackBoxView::OnInitializeComponent() {
    mBuyNode->OnBuy = {this, &GoldExchangeBlackBoxView::OnBuy};
    mBuyNode->IsInPopup = true;
    Systems().IAP()->PurchaseHandler.OnPurchaseListener.AddListener({this, &GoldExchangeBlackBoxView::CloseAlert});
    const auto onEvent = [this](EnumActivityEventType type) {  // that the season has ended, and so have its prices
        if (type == EnumActivityEventType::kEventPointDiscountSeason) CloseAlert();
    };
    MessageBroker::Receive<EnumActivityEventType>({this, onEvent}).AddTo(Disposables());
}

void GoldExchangeBlackBoxView::SetData(const RefList<GoldExchangeItem>& packs) {
    mDataList.insert(mDataList.end(), packs.begin(), packs.end());
    ShowDataByIndex(0);
}

void GoldExchangeBlackBoxView::ShowDataByIndex(int32_t index) {
    const auto count = static_cast<int32_t>(mDataList.size());
    if (index < 0 || index >= count) return;
    mCurrentIndex = index;
    mArrowLeft->SetActive(index > 0);
    mArrowRight->SetActive(index < count - 1);

    GoldExchangeItem& pack = *(mCurIapItem = mDataList[index]);
    mIAPBGImage->SetHotImageId("");  // so that a failed download is tried again
    mIAPBGImage->SetHotImageId(pack.PopupImg.PosterName);
    mTxtTitle->SetText(pack.IapName.Name);
    mIAPText->SetText(pack.IapName.Subname);
    const std::string praise = GoldExchangeAdvancedCellHelper::GetResourceDescription(pack);
    mResourceText->SetText(praise);
    mResourceText->SetActive(!praise.empty());
    mGoldNum->SetActive(pack.GoldDoller > 0);
    mGetGoldNumText->SetText(NumberText(pack.GoldDoller, "N0"));
    ShowRows<GoldExchangeItemInfoCell>(mTableView, pack.ItemList());
    mBadge->SetPack(pack);
    mBuyNode->SetPack(mCurIapItem);
    CountSaleDown(mNodeTime, mTimeLabel, pack);
}

void GoldExchangeBlackBoxView::OnBuy() {
    if (BuyClickAction) return BuyClickAction();
    if (IAPShopHandler::HandleGetFreeExchange(mCurIapItem)) return CloseAlert();
    IAPShopHandler::PaymentRequest(mCurIapItem, {mBuyNode, &PackBuyArea::Refresh});
}
