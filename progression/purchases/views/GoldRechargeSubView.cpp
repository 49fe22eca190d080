/*
 * Shows the shop's gold packs as rows under a poster that follows the festival and the language.
 * On initialization the view picks the poster, subscribes to purchases and to changes of the shop
 * data, and fills the list; both signals run ShowPacks, which asks the data provider for the packs
 * anew. Each row fills itself from its pack in Binding and passes a press, with that pack, to
 * OnClickBuy. There the limit for Japan is checked before payment is requested.
 */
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
    Callback<Ref<GoldExchangeItem>> OnClickBuy;

    void Binding(const Ref<GoldExchangeItem>& item) {
        // Stored for the buy button, which hands over the pack that the row holds when it is
        // pressed.
        mPack = item;
        mBonusNote->SetActive(item->HasBuyGoldBuff());  // "Bonus gold is active"; it shows no time
        mGold->SetText(NumberText(item->GetBaseGold(), "N0"));
        // The extra gold is shown apart from the base amount and not added to it: an extra of 200
        // appears as +200 beside the base. With no extra the whole bonus part is hidden, so the
        // text set below is not seen.
        const int32_t extra = item->GetExtraAddGold();
        mBonus->SetActive(extra > 0);
        mBonusText->SetText("+" + NumberText(extra, "N0"));
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(IAPIconSpce::GetGoldIcon(item->Dollar)));
        mBuyButton->SetButtonText(item->DisplayDollarDiscount());
        // Called for every pack, also those without an offer, because it hides the marks as well
        // as showing them.
        ShowOffer(item->Type);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprGoldIcon", mIcon)("Texts/Gold/m_goldNum", mGold)("Texts/Gold/Bonus", mBonus);
        node("Texts/Gold/Bonus/mLblGoldAddNum", mBonusText)("Texts/m_desText", mOfferText);
        node("Texts/mX3LeftTimeNode", mBonusNote)("m_nodeSale", mSale)("m_nodeSale/m_saleText2", mSaleText);
        node("mSprStamp2", mDailyStamp)("mSprStamp3", mFirstStamp);
        node("mBtnRecharge", mBuyButton, [this] { OnClickBuy(mPack); });
    }
    void OnInitializeComponent() override {
        // The stamps' pictures depend on the kind of offer and not on the pack, so they are set
        // once. After that ShowOffer only turns them on or off.
        mDailyStamp->SetHotImageId(IAPIconSpce::GetStampIcon(EnumIconStamp::Limited));
        mFirstStamp->SetHotImageId(IAPIconSpce::GetStampIcon(EnumIconStamp::ONLY_ONCE));
    }

    void ShowOffer(EnumIapType type) {
        // A pack has one type, so at most one of these is true and the two stamps never show
        // together.
        const bool isFirst = type == EnumIapType::GoldFirst, isDaily = type == EnumIapType::GoldDailyLimit;
        // Each part is set to on or off explicitly, so a row that is bound again to an ordinary
        // pack loses the marks of the one before.
        mOfferText->SetActive(isFirst || isDaily);
        mSale->SetActive(isFirst || isDaily);
        mDailyStamp->SetActive(isDaily);
        mFirstStamp->SetActive(isFirst);
        // For an ordinary pack the texts are hidden by now, so they need not be set.
        if (!isFirst && !isDaily) return;
        // "Only the first time you buy it", "Limited offer"
        mOfferText->SetText(Lang::GetString(isFirst ? 101237 : 101238));
        mSaleText->SetText(Lang::GetString(101224));  // "SALE"
    }

    Ref<GoldExchangeItem> mPack;
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mGold, mBonusText, mOfferText, mSaleText;
    Ref<StyledButton> mBuyButton;
    Ref<UIHotImage> mDailyStamp, mFirstStamp;
    Ref<Node> mBonus, mBonusNote, mSale;
};

// The shop's poster: that of the present festival, or else the plain one. In Chinese it is the one with Chinese words,
// if there is any.
std::string PosterName() {
    const bool isFestive = Systems().Activity()->GetActivitySkinController().Gold;
    // A festival may have no entry for the gold poster. The null is then treated as if there were
    // no festival.
    const auto skin = isFestive ? ActivitySkinController::GetSceneSkinConfig("gold") : nullptr;
    // The Chinese name is the chosen one with a suffix, so the plain poster gives
    // "poster_gold_cn". A festival's poster is looked up in the same way.
    const std::string name = skin ? std::string(skin->Poster) : "poster_gold", chinese = name + "_cn";
    const Ref<IUIHotImageBiz> pictures = ControlBizRegister::HotImageBiz();
    // The Chinese picture is used only if the language is Simplified Chinese, the picture service
    // is there and it knows the name. If one of these fails, the name without the suffix is used.
    return LocalizationService::Instance().IsSimpleChinese() && pictures && pictures->Exists(chinese) ? chinese : name;
}

}  // namespace

void GoldRechargeSubView::OnBind(Binder& node) {
    node("Poster/mSprPoster", mPoster)("Poster/mSprPosterLang", mPosterWords)("mNodeTableView", mPacks);
}

void GoldRechargeSubView::OnInitializeComponent() {
    // The layer with the words is shown for Simplified Chinese alone, whichever poster is chosen.
    mPosterWords->SetActive(LocalizationService::Instance().IsSimpleChinese());
    mPoster->SetHotImageId(PosterName());
    const IAPSystem& shop = *Systems().IAP();
    // A purchase can change which packs are on offer or what they give, so the list is built again
    // after one.
    shop.PurchaseHandler.OnPurchaseListener.AddListener({this, &GoldRechargeSubView::ShowPacks});
    shop.DataProvider.OnDataChanagedListener.Subscribe({this, &GoldRechargeSubView::ShowPacks}).AddTo(Disposables());
    // The listeners report only later changes, so the first filling has to be done here.
    ShowPacks();
}

void GoldRechargeSubView::ShowPacks() {
    ShowRows<GoldRechargeCell>(mPacks, Systems().IAP()->DataProvider.GeneralRecommandGoldIapList(),
                               [](GoldRechargeCell& row, const Ref<GoldExchangeItem>& item) {
                                   // Set without an object, as the handler uses nothing of this
                                   // view: the pack comes as its argument and the player from Me.
                                   row.OnClickBuy = &GoldRechargeSubView::OnClickBuy;
                                   row.Binding(item);
                               });
}

// In Japan there is a limit on the gold that a player may hold.
void GoldRechargeSubView::OnClickBuy(const Ref<GoldExchangeItem>& item) {
    const CurrentPlayerModel& player = Me();
    // Both conditions must hold to block the purchase. On the Japanese channel, a positive result
    // for the pack's gold brings up an alert that names the player's maximum, and no payment is
    // requested; on other channels the limit is not asked for at all.
    if (PublishHelper::IsJapanChannel() && player.GetOutLimitGold(item->GoldDoller) > 0)
        UIManager::CreateConfirmAlert(Format(JapanLanguage::japan41, player.JapanMaxGoldNumber));
    else
        IAPShopHandler::PaymentRequest(item);
}
