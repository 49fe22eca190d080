#include "airforce/equipviews/shop/LotteryViews.h"

#include <set>

#include "airforce/equipviews/EquipViewParts.h"
#include "engine/anim/Tween.h"
#include "engine/core/Random.h"
#include "ui/items/SimpleCard.h"

// ---- the pool ----

void AirforceMultiLotteryRewardView::OnBind(Binder& node) { node("TableView", mGrid); }

void AirforceMultiLotteryRewardView::Open(const Ref<PoolRewardViewInterface>& provider,
                                          const ItemPresenterInfoList& cards, EProviderType type,
                                          const std::string& title) {
    const auto view = UIManager::CreateActionBarView<AirforceMultiLotteryRewardView>();
    view->ActionProvider->SetType(type, *view)->SetTitle(title);
    view->mCBActionControl = provider;
    view->mGrid->OnClickAction = {provider, &PoolRewardViewInterface::OnClickItemCell};
    view->mGrid->SetCards(cards);
}

// ---- the reel ----

ItemPresenterInfoList GetAniItemPool(const ItemPresenterInfoList& pool, const Ref<ItemPresenterInfo>& reward) {
    constexpr size_t enough = 50;
    if (pool.empty()) return {};
    ItemPresenterInfoList reel, lesser, purples, oranges;
    std::set<int32_t> colors;
    for (const auto& card : pool) {
        if (colors.insert(card->Color()).second) reel.push_back(card);
        const EnumApEquipQuality quality{card->Color()};
        (quality == EnumApEquipQuality::Orange   ? oranges
         : quality == EnumApEquipQuality::Purple ? purples
                                                 : lesser)
            .push_back(card);
    }
    for (ItemPresenterInfoList* cards : {&reel, &purples, &oranges}) Random::Shuffle(*cards);
    if (lesser.empty()) lesser = pool;

    const auto anyLesser = [&] { return lesser[Random::Range(0, static_cast<int32_t>(lesser.size()))]; };
    const auto addLesser = [&](int32_t count) {
        for (int32_t i = 0; i < count; ++i) reel.push_back(anyLesser());
    };
    const auto takeOneOf = [&](ItemPresenterInfoList& cards) {
        if (cards.empty()) return anyLesser();
        const Ref<ItemPresenterInfo> card = cards.back();
        cards.pop_back();
        return card;
    };
    const auto insert = [&](ItemPresenterInfoList& from, ptrdiff_t block, int32_t first, int32_t below) {
        reel.insert(reel.begin() + block + Random::Range(first, below), takeOneOf(from));
    };

    addLesser(5 - static_cast<int32_t>(reel.size()));
    // Spreads the best cards: a block for each orange one, with two purple ones.
    for (const size_t intro = reel.size(); !oranges.empty() && reel.size() - intro < enough;) {
        const ptrdiff_t block = std::ssize(reel);
        addLesser(7);
        insert(oranges, block, 0, 7);
        insert(purples, block, 0, 5);
        insert(purples, block, 5, 9);
    }
    if (reel.size() >= enough) purples.clear();
    while (!purples.empty()) {
        const ptrdiff_t block = std::ssize(reel);
        addLesser(4);
        insert(purples, block, 0, 5);
    }
    reel.push_back(reward);
    addLesser(4);
    return reel;
}

void AfEquipLotteryAniView::Open(const ItemPresenterInfoList& cards, const Ref<ItemPresenterInfo>& reward) {
    const auto body = OpenAlert<AfEquipLotteryAniView>();
    body->Alert()->SetClickBGClose(false);
    body->mRewardInfo = reward;
    body->RunAnimation(cards);
}

void AfEquipLotteryAniView::OnBind(Binder& node) {
    node("Box/LotteryView", mLotteryView)("Box/LotteryView/LotteryContent", mLotteryContent);
    node("BtnSkip", &AfEquipLotteryAniView::FinishedAnimation);
}

// The reel stops with the window's middle at a random point of the reward.
void AfEquipLotteryAniView::RunAnimation(const ItemPresenterInfoList& cards) {
    constexpr int32_t pitch = 120, margin = 20, speed = 600;
    ShowItems<QualityIconCell>(mLotteryContent, cards,
                               [](QualityIconCell& cell, const Ref<ItemPresenterInfo>& card, int index) {
                                   cell.SetData(card->Icon(), card->ColorStr());
                                   cell.Root()->SetAnchors({0, 0.5f}, {0, 0.5f});
                                   cell.SetPosition({static_cast<float>(index * pitch + pitch / 2), 0});
                               });
    const int32_t rest = Random::Range(margin, pitch - margin) + pitch * (static_cast<int32_t>(cards.size()) - 5);
    const float distance = static_cast<float>(rest) - mLotteryView->Size().x / 2;
    Tween::MoveAnchoredAxis(mLotteryContent, 0, -distance,
                            std::max(0, static_cast<int32_t>(distance) / speed))  // whole seconds
        ->SetEase(Ease::OutExpo)
        ->OnComplete({this, &AfEquipLotteryAniView::FinishedAnimation});
}

void AfEquipLotteryAniView::FinishedAnimation() {
    const Ref<ItemPresenterInfo> reward = mRewardInfo;
    Tween::KillAll(mLotteryContent);
    CloseAlert();
    ItemViews::Items().ShowGetRewardListAlert({reward});
}
