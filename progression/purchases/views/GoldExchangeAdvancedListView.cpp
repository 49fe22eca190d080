#include "progression/purchases/views/GoldExchangeAdvancedListView.h"

#include "activities/framework/ActivityTypes.h"
#include "activities/framework/views/MainShowActivityPanel.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/ui/layout/Layout.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/views/HeroCardMiddle.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"

namespace {

Ref<HeroCardInfo> HeroOn(GoldExchangeItem& pack) {
    if (!pack.PopupImg.IsHeroGift()) return nullptr;
    for (const Ref<ItemPresenterInfo>& reward : pack.ItemList()) {
        if (reward->Category == EnumItemPresenterCategory::Hero) return Cast<HeroCardInfo>(reward);
        if (reward->Category == EnumItemPresenterCategory::HeroPiece)
            return Make<HeroCardInfo>(HeroSpec::GetHeroSpecIdByPieceId(reward->Id), EnumHeroDataSource::HeroPiece);
    }
    return nullptr;
}

class GoldExchangeAdvancedCell : public UIItem {
public:
    static constexpr float Height = 660;
    Callback<Ref<GoldExchangeItem>> OnBuyClicked;

    void Show(const Ref<GoldExchangeItem>& pack, float scale) {
        constexpr size_t shownThings = 4;
        mData = pack;
        Root()->SetLocalScale({scale, scale, 1});
        mPoster->SetHotImageId("");  // a push may have given the same name another picture
        mPoster->SetHotImageId(pack->PopupImg.PosterName);
        mTitleLabel->SetText(pack->IapName.Name);
        // As in IsSoldOutToday: without a former price the limit doesn't hold.
        const bool isLimited = !pack->FormerPrice().empty() && pack->ShopDayBoughtLimit > 0;
        mIAPText->SetText(isLimited
                              ? Lang::GetString("shopday_pack",
                                                std::max(pack->ShopDayBoughtLimit - pack->ShopDayBoughtCount, 0.0),
                                                pack->ShopDayBoughtLimit)
                              : pack->IapName.Subname);
        const std::string praise = GoldExchangeAdvancedCellHelper::GetResourceDescription(*pack);
        mResourceText->SetText(praise);
        mResourceText->SetActive(!praise.empty());
        mGoldNum->SetActive(pack->GoldDoller > 0);
        mGetGoldNumText->SetText(NumberText(pack->GoldDoller, "N0"));
        ItemPresenterInfoList things = pack->ItemList();
        things.resize(std::min(things.size(), shownThings));
        ShowItems<GoldExchangeItemInfoCell>(mListView, things);
        mBadge->SetPack(*pack);
        CountSaleDown(mNodeTime, mTimeLabel, *pack);
        mBuyNode->SetPack(pack);
        ShowHero(HeroOn(*pack));
    }

private:
    void OnBind(Binder& node) override {
        node("BG/mIAPImageStandard", mPoster)("BG/mHeroNode", mHeroNode)("BG/Badge", mBadge);
        node("BG/Texts/m_titleLabel", mTitleLabel)("BG/Texts/m_IAPText", mIAPText);
        node("BG/Texts/mResourceText", mResourceText);
        node("BG/mNodeTime", mNodeTime)("BG/mNodeTime/m_timeLabel", mTimeLabel);
        node("m_listNode/GoldNum", mGoldNum)("m_listNode/GoldNum/m_getGoldNumText", mGetGoldNumText);
        node("m_listNode/m_listView", mListView);
        node("Bottom/m_showMoreBtn", &GoldExchangeAdvancedCell::OnMore);
        node("Bottom/m_BuyNode", mBuyNode)("BG/DiscountIconNode", mDiscountIcon);
    }
    void OnInitializeComponent() override {
        mBuyNode->OnBuy = {this, [this] { OnBuyClicked(mData); }};
        mDiscountIcon->SetType(DiscountIcon::DiscountIconType::enIap);
    }
    // The window of its contents has no button for the discount season, and sells at the price that the pack has.
    void OnMore() {
        if (mData->Type == EnumIapType::Trigger && IAPActivityDataAffectHandler::DiscountSeasonActOpen())
            GoldExchangeAdvancedCellHelper::TakeSeasonPrice(*mData);
        GoldExchangeMoreListView::Open()->ShowIAPListView(mData, /*isShowLimitTime=*/true);
    }
    void ShowHero(const Ref<HeroCardInfo>& hero) {
        mHeroNode->SetActive(hero != nullptr);
        if (!hero) return;
        if (!mPosterHeroCard) {
            mPosterHeroCard = AddSubitemToNode<HeroCardMiddle>(mHeroNode);
            mPosterHeroCard->SetClickedListener(
                [](Ptr<HeroCardInfo> card, EnumHeroCardMiddleStyle) { Systems().Hero()->ShowHeroInfoView(card); });
        }
        mPosterHeroCard->SetData(hero);
    }

    Ref<GoldExchangeItem> mData;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mTitleLabel, mIAPText, mResourceText, mGetGoldNumText;
    Ref<Node> mHeroNode, mGoldNum, mListView, mNodeTime;
    Ref<CountdownLabel> mTimeLabel;
    Ref<PackBadge> mBadge;
    Ref<PackBuyArea> mBuyNode;
    Ref<DiscountIcon> mDiscountIcon;
    Ref<HeroCardMiddle> mPosterHeroCard;
};

}  // namespace

void GoldExchangeAdvancedListView::OnBind(Binder& node) { node("mTable", mTableView)("txtTips", mTxtTips); }

void GoldExchangeAdvancedListView::OnInitializeComponent() {
    const auto onEvent = [this](EnumActivityEventType) { mTableView->RefreshDisplay(); };  // prices may have changed
    MessageBroker::Receive<EnumActivityEventType>({this, onEvent}).AddTo(Disposables());
}

// A cell is never higher than what is seen of the list.
float GoldExchangeAdvancedListView::GetScale() const {
    const float height = mTableView->getViewportSize().y;
    return height > 0 ? std::min(height / GoldExchangeAdvancedCell::Height, 1.0f) : 1;
}

void GoldExchangeAdvancedListView::SetDatalist(const RefList<GoldExchangeItem>& packs) {
    mTxtTips->SetActive(packs.empty());
    Layout::Rebuild(Container()->Root());  // a new page has no height yet
    const float scale = GetScale();
    RowList rows;
    for (const Ref<GoldExchangeItem>& pack : packs)
        rows.Add<GoldExchangeAdvancedCell>([this, pack, scale](GoldExchangeAdvancedCell& cell) {
                cell.OnBuyClicked = {this, &GoldExchangeAdvancedListView::OnGoldExchangeBuyClicked};
                cell.Show(pack, scale);
            })
            .Height(GoldExchangeAdvancedCell::Height * scale);
    ShowRows(mTableView, rows);
}

void GoldExchangeAdvancedListView::ResetListPosition() { mTableView->ResetScroll(); }

void GoldExchangeAdvancedListView::OnGoldExchangeBuyClicked(const Ref<GoldExchangeItem>& pack) {
    if (IAPShopHandler::HandleGetFreeExchange(pack) || pack->IsSoldOutToday()) return;
    const auto onPayment = [this](EnumPaymentCallbackType type) {
        if (type == EnumPaymentCallbackType::UseDiscountItem) mTableView->RefreshDisplay();
    };
    IAPShopHandler::PaymentRequest(pack, {this, onPayment});
}
