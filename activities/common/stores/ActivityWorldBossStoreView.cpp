/*
 * Shows the store as one flat list, in which each row of the model becomes a heading with lines of
 * two goods below it. SetData keeps the model and subscribes to its coins and to Changed: new
 * coins only alter the number at the top, while Changed rebuilds the list through ShowGoods. A
 * press on unlocked goods that he can pay goes to the item system. The callback `ask` travels from
 * SetData through the lines to each cell, which runs it once something is bought.
 */
#include "activities/common/stores/ActivityWorldBossStoreView.h"

#include <ranges>

#include "activities/framework/ActivityTypes.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemSystem.h"
#include "city/items/views/ItemStoreBuy.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/IconInfo.h"

namespace {

// The boss is the only case that is tested: every other event type gets the service center's coin
// and texts.
bool IsOfWorldBoss(const IActivityStoreModel& model) {
    return model.ActivityType == EnumActivityEventType::kEventTypeWorldBoss;
}
IconType CoinOf(const IActivityStoreModel& model) {
    return IsOfWorldBoss(model) ? IconType::WorldBossCoin : IconType::ServiceCenterCoin;
}

class ActivityWorldBossStoreViewCellNode : public StoreGoodsCell {
public:
    void Binding(const Ref<ActivityStoreCommonItemModel>& goods, Callback<> ask) {
        mModel = goods;
        mAsk = std::move(ask);
        StoreGoodsCell::Binding(goods, StoreCoin::OfType(CoinOf(*goods)), /*buy=*/nullptr);
    }

private:
    // Unlike other events' stores, these sell through the item store, which sends the purchase itself.
    void OnClickCell() override {
        const IconType coin = CoinOf(*mModel);
        const bool isLimited = mModel->HasLimit();
        // The lock is tested before the coins, so that locked goods tell about their lock even
        // when he also has too few. Coins equal to the price are enough.
        if (!mModel->IsUnlock) return mModel->OnPressLocked();
        // "You don't have enough Boss Debris.", "You don't have enough Service Coins."
        if (IconInfo::GetIconValueByType(coin) < mModel->CurrentPrice)
            return ToastOf(IsOfWorldBoss(*mModel) ? 2000365 : 162480);
        // The text and the highest count come from the same limit: with 3 left, both say 3.
        // Without a limit the text is empty and the count is NoLimit.
        Systems().Item()->ShowItemCoCoinBuy(
            mModel->ItemPresenterInfo, mModel->CurrentPrice, coin, mItemCard->Root()->Position(),
            [ask = mAsk](bool isBought) {
                // Nothing is taken off the limit here. It changes when the next reply is parsed,
                // so an abandoned purchase leaves the page as it was.
                if (isBought) ask();
            },
            isLimited ? Lang::GetString("buy_limit_count", mModel->MaxBuyCount) : "",
            isLimited ? mModel->MaxBuyCount : ItemStoreBuy::NoLimit,
            ParseNumber<int32_t>(mModel->ConfigId).value_or(-1));  // -1: the item's own id
    }

    Ref<ActivityStoreCommonItemModel> mModel;
    Callback<> mAsk;
};

// Two of them side by side.
class ActivityWorldBossStoreLine : public UIItem {
public:
    void Show(const RefList<ActivityStoreCommonItemModel>& goods, const Callback<>& ask) {
        ShowItems<ActivityWorldBossStoreViewCellNode>(
            mGoods, goods, [&](auto& cell, const Ref<ActivityStoreCommonItemModel>& each) { cell.Binding(each, ask); });
    }

private:
    void OnBind(Binder& node) override { node("Goods", mGoods); }

    Ref<Node> mGoods;
};

void AddLines(RowList& rows, const RefList<ActivityStoreCommonItemModel>& goods, const Callback<>& ask) {
    constexpr size_t goodsPerLine = 2;
    // Five goods give lines of 2, 2 and 1, as `take` stops at the end of the list. A row without
    // goods adds no line, only its heading remains.
    for (size_t first = 0; first < goods.size(); first += goodsPerLine) {
        RefList<ActivityStoreCommonItemModel> line;
        std::ranges::copy(goods | std::views::drop(first) | std::views::take(goodsPerLine), std::back_inserter(line));
        // `line` and `ask` are captured by value, because ShowGoods shows the rows after this
        // function has returned and `line` is gone.
        rows.Add<ActivityWorldBossStoreLine>([line, ask](ActivityWorldBossStoreLine& item) { item.Show(line, ask); });
    }
}

// The heading of a row: what opens it.
class ActivityWorldBossStoreViewCell : public UIItem {
public:
    void Show(const ActivityStoreCommonCellModel& row, int32_t number, int64_t progress) {
        // This is the reverse of the test that sets IsUnlock on the goods, so that heading and
        // goods agree. Progress equal to the need opens the row.
        const bool isLocked = progress < row.UnlockPoint;
        mSubtitle->SetText(TitleOf(row, number));
        const bool saysPoints = isLocked && !IsOfWorldBoss(row);  // the boss's title says its level
        mPointsPart->SetActive(saysPoints);
        mPoints->SetText(Lang::GetString("New_accrual_recharg20",  // "{0}/{1}"
                                         ResourcePresentSpec::GetFormattedResourceString(progress),
                                         ResourcePresentSpec::GetFormattedResourceString(row.UnlockPoint)));
    }

private:
    static std::string TitleOf(const ActivityStoreCommonCellModel& row, int32_t number) {
        // Only the service center uses the number. The boss's rows go by the level they need, and
        // one that needs 0 gets a plain title, as there is no level to name.
        if (!IsOfWorldBoss(row)) return Lang::GetString(162444, number);  // "Shelf {0}"
        if (row.UnlockPoint == 0) return Lang::GetString(162599);         // "Rewards"
        return Lang::GetString(2000366, row.UnlockPoint);                 // "Boss level {0} or higher"
    }

    void OnBind(Binder& node) override {
        node("mLblSubTitle", mSubtitle)("PointDesc", mPointsPart)("PointDesc/PointText", mPoints);
    }

    Ref<StyledText> mSubtitle, mPoints;
    Ref<Node> mPointsPart;
};

}  // namespace

void ActivityWorldBossStoreView::OnBind(Binder& node) {
    node("mParent/CostTypeSprite", mCoinIcon)("mParent/mLblNum", mCoinCount)("mListView", mRows);
    // "Each blow against the boss brings debris. The higher the boss's..."
    node("mParent/DetailButton", mDetailButton, [] { GameHelpSpec::ShowHelpTips(Lang::GetString(2000362)); });
}

void ActivityWorldBossStoreView::SetData(const Ref<ActivityStoreBaseViewModel>& model, Callback<> ask) {
    mModel = model;
    mAsk = std::move(ask);
    mCoinIcon->SetSprite(SpriteCollectionManager::GetSprite(IconSpriteName(CoinOf(*model))));
    mDetailButton->SetActive(IsOfWorldBoss(*model));
    // The listeners are serial: a second SetData replaces the first one's subscriptions, so that
    // the page doesn't follow two models at once.
    mCoinListener =
        model->CoCoin.Subscribe({this, [this](int64_t coins) { mCoinCount->SetText(Format("{0:N0}", coins)); }});
    mChangeListener = model->Changed.Subscribe({this, &ActivityWorldBossStoreView::ShowGoods});
    // Changed tells only of later replies, so what the model already holds must be drawn here.
    // mModel and mAsk have to be set by now, as ShowGoods uses both.
    ShowGoods();
}

void ActivityWorldBossStoreView::ShowGoods() {
    RowList rows;
    int32_t number = 1;
    for (const Ref<ActivityStoreCommonCellModel>& row : mModel->StoreInfos) {
        // The heading keeps the progress of this moment. That is enough, since new progress
        // arrives with Changed, which builds all headings anew.
        rows.Add<ActivityWorldBossStoreViewCell>(
            [row, number, progress = mModel->HavsUnlockPoint](ActivityWorldBossStoreViewCell& heading) {
                heading.Show(*row, number, progress);
            });
        AddLines(rows, row->Rewards, mAsk);
        ++number;
    }
    ShowRows(mRows, rows);
}
