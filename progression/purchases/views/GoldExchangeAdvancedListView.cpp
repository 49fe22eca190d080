/*
 * Builds a scrolling list of large pack cells and sends their buy presses on to payment.
 * SetDatalist measures the viewport, derives one scale from it and gives each pack a row with a
 * matching height; the cell then fills itself from the pack in Show. A press travels from the buy
 * area through the cell's callback to OnClickBuy, which deals with free and sold-out packs before
 * it asks for payment. Activity events and used discount items redraw the rows that are there,
 * without building a new list.
 */
#include "progression/purchases/views/GoldExchangeAdvancedListView.h"

#include "activities/framework/ActivityTypes.h"
#include "activities/framework/views/MainShowActivityPanel.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/ui/layout/Layout.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/views/HeroCardMiddle.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"

namespace {

Ref<HeroCardInfo> HeroOn(GoldExchangeItem& pack) {
    // The hero is shown only if the pack's popup image is marked as a hero gift, even when the
    // rewards hold a hero.
    if (!pack.PopupImg.IsHeroGift()) return nullptr;
    // The first hero or hero piece in list order decides. A hero's reward entry already is the
    // card's data, while a piece is first mapped to the hero it belongs to.
    for (const Ref<ItemPresenterInfo>& reward : pack.ItemList()) {
        if (reward->Category == EnumItemPresenterCategory::Hero) return Cast<HeroCardInfo>(reward);
        if (reward->Category == EnumItemPresenterCategory::HeroPiece)
            return Make<HeroCardInfo>(HeroSpec::GetHeroSpecIdByPieceId(reward->Id), EnumHeroDataSource::HeroPiece);
    }
    return nullptr;
}

std::string SubtitleOf(const GoldExchangeItem& pack) {
    if (!pack.IsLimitedForAll()) return pack.IapName.Subname;
    // Clamped at zero: with a limit of 5 and 3 bought, 2 are left, and a count above the limit
    // still shows 0 rather than a negative number.
    const double left = std::max(pack.ShopDayBoughtLimit - pack.ShopDayBoughtCount, 0.0);
    return Lang::GetString("shopday_pack", left, pack.ShopDayBoughtLimit);
}

class GoldExchangeAdvancedCell : public UIItem {
public:
    static constexpr float Height = 660;  // with all lines
    Callback<Ref<GoldExchangeItem>> OnBuyClicked;

    static float HeightOf(GoldExchangeItem& pack) {
        constexpr float lineHeight = 60;
        // Gold takes a line of its own on top of at most four rewards, so a full cell has five
        // lines. A pack with gold and two rewards has three lines and gets 660 - 60 * 2 = 540. The
        // count must follow the same rules as Show, or the row leaves a gap or cuts off lines.
        const size_t lines = std::min(pack.ItemList().size(), maxRewards) + (pack.GoldDoller > 0 ? 1 : 0);
        return Height - lineHeight * static_cast<float>(maxRewards + 1 - lines);
    }

    void Show(const Ref<GoldExchangeItem>& pack, float scale) {
        mPack = pack;
        Root()->SetLocalScale({scale, scale, 1});
        ShowPoster(mPoster, *pack);
        mTitle->SetText(pack->IapName.Name);
        mSubtitle->SetText(SubtitleOf(*pack));
        ShowHighlight(mHighlight, *pack);
        mGoldPart->SetActive(pack->GoldDoller > 0);
        mGoldText->SetText(NumberText(pack->GoldDoller, "N0"));
        ItemPresenterInfoList rewards = pack->ItemList();
        // Rewards past the fourth are left out here, because HeightOf reserves no room for them.
        // The button for more opens the view with the whole contents.
        rewards.resize(std::min(rewards.size(), maxRewards));
        ShowItems<GoldExchangeItemInfoCell>(mContents, rewards);
        mBadge->SetPack(*pack);
        CountSaleDown(mTimePart, mTimeLeft, *pack);
        mBuyArea->SetPack(pack);
        ShowHero(HeroOn(*pack));
    }

private:
    static constexpr size_t maxRewards = 4;

    void OnBind(Binder& node) override {
        node("BG/mIAPImageStandard", mPoster)("BG/mHeroNode", mHeroPlace)("BG/Badge", mBadge);
        node("BG/Texts/m_titleLabel", mTitle)("BG/Texts/m_IAPText", mSubtitle);
        node("BG/Texts/mResourceText", mHighlight);
        node("BG/mNodeTime", mTimePart)("BG/mNodeTime/m_timeLabel", mTimeLeft);
        node("m_listNode/GoldNum", mGoldPart)("m_listNode/GoldNum/m_getGoldNumText", mGoldText);
        node("m_listNode/m_listView", mContents);
        node("Bottom/m_showMoreBtn",
             [this] { GoldExchangeMoreListView::Open()->ShowIAPListView(mPack, /*isShowLimitTime=*/true); });
        node("Bottom/m_BuyNode", mBuyArea)("BG/DiscountIconNode", mDiscountIcon);
    }
    void OnInitializeComponent() override {
        // The pack is read when the button is pressed, not now, as none has been set yet. This way
        // one binding serves whichever pack Show stored last.
        mBuyArea->OnBuy = {this, [this] { OnBuyClicked(mPack); }};
        mDiscountIcon->SetType(DiscountIcon::DiscountIconType::enIap);
    }
    void ShowHero(const Ref<HeroCardInfo>& hero) {
        mHeroPlace->SetActive(hero != nullptr);
        if (!hero) return;
        // The card is made for the first pack that has a hero and used again after that. Its click
        // listener takes the card's data as an argument, so it need not be set anew for each hero.
        if (!mHeroCard) {
            mHeroCard = AddSubitemToNode<HeroCardMiddle>(mHeroPlace);
            mHeroCard->SetClickedListener(
                [](Ptr<HeroCardInfo> card, EnumHeroCardMiddleStyle) { Systems().Hero()->ShowHeroInfoView(card); });
        }
        mHeroCard->SetData(hero);
    }

    Ref<GoldExchangeItem> mPack;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mTitle, mSubtitle, mHighlight, mGoldText;
    Ref<Node> mHeroPlace, mGoldPart, mContents, mTimePart;
    Ref<CountdownLabel> mTimeLeft;
    Ref<PackBadge> mBadge;
    Ref<PackBuyArea> mBuyArea;
    Ref<DiscountIcon> mDiscountIcon;
    Ref<HeroCardMiddle> mHeroCard;
};

}  // namespace

void GoldExchangeAdvancedListView::OnBind(Binder& node) { node("mTable", mPacks)("txtTips", mEmptyHint); }

void GoldExchangeAdvancedListView::OnInitializeComponent() {
    // The type of the event is ignored: any activity event redraws the rows.
    const auto onEvent = [this](EnumActivityEventType) { mPacks->RefreshDisplay(); };  // prices may have changed
    MessageBroker::Receive<EnumActivityEventType>({this, onEvent}).AddTo(Disposables());
}

// A cell is never higher than what is seen of the list.
float GoldExchangeAdvancedListView::GetScale() const {
    const float height = mPacks->getViewportSize().y;
    // With 330 visible the scale is 330 / 660 = 0.5, and with 900 it stays 1, so cells shrink but
    // never grow. A height of zero means there is nothing to measure, and full size keeps the
    // cells from vanishing.
    return height > 0 ? std::min(height / GoldExchangeAdvancedCell::Height, 1.0f) : 1;
}

void GoldExchangeAdvancedListView::SetDatalist(const RefList<GoldExchangeItem>& packs) {
    mEmptyHint->SetActive(packs.empty());
    Layout::Rebuild(Container()->Root());  // a new page has no height yet
    // Taken once for all rows. The same factor goes to the cell's root and to the row's height, so
    // a cell of 540 at a scale of 0.5 fills a row of 270.
    const float scale = GetScale();
    RowList rows;
    for (const Ref<GoldExchangeItem>& pack : packs)
        rows.Add<GoldExchangeAdvancedCell>([this, pack, scale](GoldExchangeAdvancedCell& cell) {
                cell.OnBuyClicked = {this, &GoldExchangeAdvancedListView::OnClickBuy};
                cell.Show(pack, scale);
            })
            .Height(GoldExchangeAdvancedCell::HeightOf(*pack) * scale);
    ShowRows(mPacks, rows);
}

void GoldExchangeAdvancedListView::ResetListPosition() { mPacks->ResetScroll(); }

void GoldExchangeAdvancedListView::OnClickBuy(const Ref<GoldExchangeItem>& pack) {
    // The free claim comes first, and when it handles the pack no payment follows. A pack that is
    // sold out for today ends here too, without a request.
    if (IAPShopHandler::HandleGetFreeExchange(pack) || pack->IsSoldOutToday()) return;
    const auto onPayment = [this](EnumPaymentCallbackType type) {
        // Using a discount item changes what the cells should show, so the rows are redrawn; other
        // results of the payment leave them alone.
        if (type == EnumPaymentCallbackType::UseDiscountItem) mPacks->RefreshDisplay();
    };
    IAPShopHandler::PaymentRequest(pack, {this, onPayment});
}
