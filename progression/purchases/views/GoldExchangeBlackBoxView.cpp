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
    node("Panel/Title/txt_Title", txt_Title)("Panel/Poster/mIAPBGImage", mIAPBGImage)("Panel/Poster/Badge", mBadge);
    node("Panel/Poster/Texts/m_IAPText", m_IAPText)("Panel/Poster/Texts/mResourceText", mResourceText);
    node("Panel/Poster/mNodeTime", mNodeTime)("Panel/Poster/mNodeTime/m_timeLabel", m_timeLabel);
    node("Panel/Poster/mArrowLeft", mArrowLeft, [this] { ShowDataByIndex(mCurrentIndex - 1); });
    node("Panel/Poster/mArrowRight", mArrowRight, [this] { ShowDataByIndex(mCurrentIndex + 1); });
    node("Panel/Content/GoldNum", GoldNum)("Panel/Content/GoldNum/m_getGoldNumText", m_getGoldNumText);
    node("Panel/Content/mTableView", mTableView)("Panel/m_BuyNode", m_BuyNode);
}

void GoldExchangeBlackBoxView::OnInitializeComponent() {
    m_BuyNode->OnBuy = {this, &GoldExchangeBlackBoxView::OnBuy};
    m_BuyNode->IsInPopup = true;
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
    txt_Title->SetText(pack.IapName.Name);
    m_IAPText->SetText(pack.IapName.Subname);
    const std::string praise = GoldExchangeAdvancedCellHelper::GetResourceDescription(pack);
    mResourceText->SetText(praise);
    mResourceText->SetActive(!praise.empty());
    GoldNum->SetActive(pack.GoldDoller > 0);
    m_getGoldNumText->SetText(NumberText(pack.GoldDoller, "N0"));
    ShowRows<GoldExchangeItemInfoCell>(mTableView, pack.ItemList());
    mBadge->SetPack(pack);
    m_BuyNode->SetPack(mCurIapItem);
    CountSaleDown(mNodeTime, m_timeLabel, pack);
}

void GoldExchangeBlackBoxView::OnBuy() {
    if (BuyClickAction) return BuyClickAction();
    if (IAPShopHandler::HandleGetFreeExchange(mCurIapItem)) return CloseAlert();
    IAPShopHandler::PaymentRequest(mCurIapItem, {m_BuyNode, &PackBuyArea::Refresh});
}
