/*
 * Builds the event's page, with tabs for the book, the market and, if the server has named an item
 * for the exchange, the store. At most one of the three panels is active at a time. The panels for
 * the book and the store request their data whenever they appear and draw when the activity
 * announces it, through RefreshData or StoreChanged; the market's panel is handed the activity's
 * market instead.
 */
#include "activities/games/newyearsticker/NewYearStickerView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/MarketDialogs.h"
#include "activities/common/stores/PlayerMarketPanel.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/newyearsticker/NewYearStickerActivity.h"
#include "activities/games/newyearsticker/NewYearStickerRecipeView.h"
#include "city/items/ItemModel.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"

namespace NewYearStickers {

namespace {

class StickerBookHorCell : public UIItem {
public:
    void Binding(const ItemPresenterInfoList& stickers) { ShowItems<MarketThingCell>(Root(), stickers); }
    // Squeezes the row to no height at once and not after the delay, so rows that wait for their
    // turn don't show early. Older tweens are stopped first, as they would go on changing the same
    // scale.
    void PlayAnimation(double delaySeconds) {
        constexpr double openSeconds = 0.2;
        Tween::KillAll(Root());
        Root()->SetLocalScale({1, 0, 1});
        Tween::Scale(Root(), Vector3::One, openSeconds)->SetDelay(delaySeconds);
    }
};

}  // namespace

// Shows the stickers in rows, and below them the button to the patterns. OnShow sends the request,
// and its answer comes back through RefreshData to ShowStickers.
class NewYearStickerBookPanel : public UIItem {
    void OnBind(Binder& node) override {
        node("LblDes", mDescription)("TableView", mStickers)("Bottom", mBottom)("Bottom/Button/RedPoint", mRedDot);
        node("Bottom/Button", [] { NewYearStickerRecipeView::Open(); });
    }

    void OnInitializeComponent() override {
        // Hidden until the first data arrive, because the red dot has no number to show before
        // that.
        mBottom->SetActive(false);
        mDescription->SetText(mActivity->Info.GetLangString("new_year_sticker_des"));
        mActivity->RefreshData.Subscribe({this, &NewYearStickerBookPanel::ShowStickers}).AddTo(Disposables());
    }
    void OnShow() override { mActivity->SendStickersBbookInfoCommand(); }

    void ShowStickers() {
        constexpr size_t perRow = NewYearStickerActivity::ITEM_COUNT;
        std::vector<ItemPresenterInfoList> rows;
        // Starts a new row when there is none yet or the last one is full: 25 stickers make five
        // rows, and seven would make one of five and one of two.
        for (const Ref<NewYearStickerInfo>& sticker : mActivity->Stickers) {
            if (rows.empty() || rows.back().size() == perRow) rows.emplace_back();
            rows.back().push_back(sticker);
        }
        ShowRows<StickerBookHorCell>(mStickers, rows);
        mBottom->SetActive(true);
        mRedDot->SetDigital(mActivity->RecipeRedPoint());
        // Not at once: the bottom, which has just been shown, takes room from the list, and the list learns its new
        // size only in the next frame.
        if (IsVisible()) Timer::NextFrame({this, &NewYearStickerBookPanel::PlayAnimation}).AddTo(Disposables());
    }

    // One row after the other.
    void PlayAnimation() {
        constexpr double secondsPerRow = 0.1;
        // Ends at the first row for which there is no cell. The first row opens at once and the
        // fourth after 0.3 seconds; as a row takes 0.2 seconds, two are opening at a time.
        for (int row = 0; const Ptr<StickerBookHorCell> cell = RowAt<StickerBookHorCell>(mStickers, row); ++row)
            cell->PlayAnimation(row * secondsPerRow);
    }

    const Ref<NewYearStickerActivity> mActivity = GetActivity<NewYearStickerActivity>();
    Ref<StyledText> mDescription;
    Ref<TableView> mStickers;
    Ref<Node> mBottom;
    Ref<UIRedPointDigital> mRedDot;
};

// Lists the goods and, above them, how many coins he has. Buying goes through the activity, and
// StoreChanged brings the panel up to date.
class NewYearStickerStorePanel : public UIItem {
    void OnBind(Binder& node) override {
        node("mCoinNode/mCoinIcon", mCoinIcon)("mCoinNode/mCoinCount", mCoinCount)("mNormalStore", mGoods);
    }
    void OnInitializeComponent() override {
        mActivity->StoreChanged.Subscribe({this, &NewYearStickerStorePanel::RefreshView}).AddTo(Disposables());
    }
    void OnShow() override { mActivity->CmdGetPanelData(); }

    void RefreshView() {
        const Ptr<ItemInfo> coin = mActivity->ExchangeItem();
        if (!coin) return;
        mCoinIcon->SetHotImageId(coin->Icon());
        // Keeps the name by value, since it runs again long after RefreshView has returned, each
        // time the count changes.
        const auto showCount = [this, name = coin->Name()](int64_t count) {
            mCoinCount->SetText(Lang::GetString(105672, name, count));  // "{0}: {1:N0}"
        };
        // RefreshView runs on every StoreChanged. Without this, each run would add one more
        // subscription to the count and leave the older ones working on the same label.
        WhileBound().Clear();
        coin->Count.Subscribe({this, showCount}).AddTo(WhileBound());
        ShowRows<StoreGoodsCell>(mGoods, mActivity->StoreModels, [this](StoreGoodsCell& cell, const auto& goods) {
            cell.Binding(goods, StoreCoin::OfItem(goods->CoinId), {this, &NewYearStickerStorePanel::OnBuy});
        });
    }

    // The cast holds because the rows are made from StoreModels, whose elements have this type.
    // The cell's callback is passed on unchanged, so the cell learns how the purchase ended.
    void OnBuy(const Ref<StoreGoods>& goods, int32_t count, const Callback<bool>& onDone) {
        mActivity->CmdBuy(*Cast<ActivityChristmasStoreCellModel>(goods), count, onDone);
    }

    const Ref<NewYearStickerActivity> mActivity = GetActivity<NewYearStickerActivity>();
    Ref<UIHotImage> mCoinIcon;
    Ref<StyledText> mCoinCount;
    Ref<TableView> mGoods;
};

NewYearStickerView::NewYearStickerView() : mActivity(GetActivity<NewYearStickerActivity>()) {}

void NewYearStickerView::OnBind(Binder& node) {
    node("NodeCommonTime", mTime)("TopTab", mTabs)("Book", mBook)("Trade", mTrade)("Store", mStore);
}

void NewYearStickerView::OnInitializeComponent() {
    // The order must be that of the enum Tab, as OnTabChanged compares the bare index. The store
    // comes last, so leaving it out doesn't move the other two.
    std::vector<std::string> tabs = {Lang::GetString("new_year_sticker_book"), Lang::GetString(166295)};  // "Trade"
    if (mActivity->NewFunction()) tabs.push_back(Lang::GetString("shengdanshangdian_3"));                 // "Store"
    mTabs->InitTabs(tabs);
    mTabs->onTabChanged.AddListener({this, &NewYearStickerView::OnTabChanged});
    mTime->SetGameActivity(mActivity);
}

// What he has seen or done elsewhere may have changed the open tab, which asks for its data whenever it appears.
void NewYearStickerView::OnReset() {
    // No tab has this index, so the first call hides all three panels. Only then does the second
    // call make the selected one appear again, which sends its request; a panel that simply stayed
    // active would not ask.
    constexpr int32_t none = -1;
    OnTabChanged(none);
    OnTabChanged(mTabs->SelectedIndex());
}

void NewYearStickerView::OnTabChanged(int32_t index) {
    mBook->SetActive(index == BookTab);
    mTrade->SetActive(index == TradeTab);
    mStore->SetActive(index == StoreTab);
    if (index == TradeTab) mTrade->Show(mActivity->Market);
}

}  // namespace NewYearStickers
