#include "progression/purchases/views/GoldRechargeSubView.h"

#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/EventTables.h"
#include "login/legal/JapanLanguage.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPConvertSpec.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "ui/ViewParts.h"
#include "ui/controls/ControlBizRegister.h"

namespace {

class GoldRechargeCell : public UIItem {
public:
    Callback<Ref<GoldExchangeItem>> OnBuyClicked;

    void Binding(const Ref<GoldExchangeItem>& item) {
        mData = item;
        mX3LeftTimeNode->SetActive(item->HasBuyGoldBuff());  // "Bonus gold is active"; it shows no time
        mGoldNum->SetText(NumberText(item->GetBaseGold(), "N0"));
        const int32_t extra = item->GetExtraAddGold();
        mBonus->SetActive(extra > 0);
        mLblGoldAddNum->SetText("+" + NumberText(extra, "N0"));
        mSprGoldIcon->SetSprite(SpriteCollectionManager::GetSprite(IAPIconSpce::GetGoldIcon(item->Dollar)));
        mBtnRecharge->SetButtonText(item->DisplayDollar());
        ShowOffer(item->Type);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprGoldIcon", mSprGoldIcon)("Texts/Gold/m_goldNum", mGoldNum)("Texts/Gold/Bonus", mBonus);
        node("Texts/Gold/Bonus/mLblGoldAddNum", mLblGoldAddNum)("Texts/m_desText", mDesText);
        node("Texts/mX3LeftTimeNode", mX3LeftTimeNode)("m_nodeSale", mNodeSale)("m_nodeSale/m_saleText2", mSaleText);
        node("mSprStamp2", mDailyStamp)("mSprStamp3", mFirstStamp);
        node("mBtnRecharge", mBtnRecharge, [this] { OnBuyClicked(mData); });
    }
    void OnInitializeComponent() override {
        mDailyStamp->SetHotImageId(IAPIconSpce::GetStampIcon(EnumIconStamp::Limited));
        mFirstStamp->SetHotImageId(IAPIconSpce::GetStampIcon(EnumIconStamp::ONLY_ONCE));
    }

    void ShowOffer(EnumIapType type) {
        const bool isFirst = type == EnumIapType::GoldFirst, isDaily = type == EnumIapType::GoldDailyLimit;
        mDesText->SetActive(isFirst || isDaily);
        mNodeSale->SetActive(isFirst || isDaily);
        mDailyStamp->SetActive(isDaily);
        mFirstStamp->SetActive(isFirst);
        if (!isFirst && !isDaily) return;
        // "Only the first time you buy it", "Limited offer"
        mDesText->SetText(Lang::GetString(isFirst ? 101237 : 101238));
        mSaleText->SetText(Lang::GetString(101224));  // "SALE"
    }

    Ref<GoldExchangeItem> mData;
    Ref<AdvancedImage> mSprGoldIcon;
    Ref<StyledText> mGoldNum, mLblGoldAddNum, mDesText, mSaleText;
    Ref<StyledButton> mBtnRecharge;
    Ref<UIHotImage> mDailyStamp, mFirstStamp;
    Ref<Node> mBonus, mX3LeftTimeNode, mNodeSale;
};

// The shop's poster: that of the present festival, or else the plain one. In Chinese it is the one with Chinese words,
// if there is any.
std::string PosterName() {
    const bool isFestive = Systems().Activity()->GetActivitySkinController().Gold;
    const auto skin = isFestive ? ActivitySkinController::GetSceneSkinConfig("gold") : nullptr;
    const std::string name = skin ? std::string(skin->Poster) : "poster_gold", chinese = name + "_cn";
    const Ref<IUIHotImageBiz> pictures = ControlBizRegister::HotImageBiz();
    return LocalizationService::Instance().IsSimpleChinese() && pictures && pictures->Exists(chinese) ? chinese : name;
}

}  // namespace

void GoldRechargeSubView::OnBind(Binder& node) {
    node("Poster/mSprPoster", mSprPoster)("Poster/mSprPosterLang", mSprPosterLang)("mNodeTableView", mNodeTableView);
}

void GoldRechargeSubView::OnInitializeComponent() {
    mSprPosterLang->SetActive(LocalizationService::Instance().IsSimpleChinese());
    mSprPoster->SetHotImageId(PosterName());
    const IAPSystem& shop = *Systems().IAP();
    shop.PurchaseHandler.OnPurchaseListener.AddListener({this, &GoldRechargeSubView::InitView});
    shop.DataProvider.OnDataChanagedListener.Subscribe({this, &GoldRechargeSubView::InitView}).AddTo(Disposables());
    InitView();
}

void GoldRechargeSubView::InitView() {
    ShowRows<GoldRechargeCell>(mNodeTableView, Systems().IAP()->DataProvider.GeneralRecommandGoldIapList(),
                               [](GoldRechargeCell& row, const Ref<GoldExchangeItem>& item) {
                                   row.OnBuyClicked = &GoldRechargeSubView::OnBuyClicked;
                                   row.Binding(item);
                               });
}

// In Japan there is a limit on the gold that a player may hold.
void GoldRechargeSubView::OnBuyClicked(const Ref<GoldExchangeItem>& item) {
    const CurrentPlayerModel& player = Me();
    if (PublishHelper::IsJapanChannel() && player.GetOutLimitGold(item->GoldDoller) > 0)
        UIManager::CreateConfirmAlert(Format(JapanLanguage::japan41, player.JapanMaxGoldNumber));
    else
        IAPShopHandler::PaymentRequest(item);
}
