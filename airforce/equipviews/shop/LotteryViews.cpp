/*
 * Shows the cards of a lottery's pool in a grid, and plays the reel that runs along a row of cards
 * and stops at a prize. The prize is known before the reel starts; the other cards are only there
 * for show. GetAniItemPool puts it fifth from the end, and RunAnimation counts back from the end
 * to find it, so the row given to Open has to be built that way. The end of the movement and the
 * skip button both lead to FinishedAnimation, which shows the prize.
 */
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
    // The view keeps its own reference to the provider, whose method handles the clicks on the
    // cards.
    view->mProvider = provider;
    view->mGrid->OnClickAction = {provider, &PoolRewardViewInterface::OnClickItemCell};
    view->mGrid->SetCards(cards);
}

// ---- the reel ----

namespace {

// Fills the window to the right of the prize. The builder of the row and the reckoning of the stop
// must share this number.
constexpr int32_t CardsAfterReward = 4;

// The orange and purple cards of the pool come once each, spread among lesser ones, which may come again.
class LotteryReel {
public:
    ItemPresenterInfoList Cards;

    // The pool mustn't be empty. The first card of each colour goes to the start of the reel and
    // also into its list by quality, and lesser cards fill the start up to five: three colours get
    // two more, and with five or more colours none are added.
    explicit LotteryReel(const ItemPresenterInfoList& pool) {
        constexpr int32_t leastAtStart = 5;
        std::set<int32_t> colors;
        for (const auto& card : pool) {
            if (colors.insert(card->Color()).second) Cards.push_back(card);
            CardsAs(EnumApEquipQuality{card->Color()}).push_back(card);
        }
        for (ItemPresenterInfoList* cards : {&Cards, &mPurples, &mOranges}) Random::Shuffle(*cards);
        // A pool of only orange and purple cards has no lesser ones, so any card may fill the
        // gaps; otherwise AnyLesser would pick from an empty list.
        if (mLesser.empty()) mLesser = pool;
        AddLesser(leastAtStart - static_cast<int32_t>(Cards.size()));
    }

    void AddLesser(int32_t count) {
        for (int32_t i = 0; i < count; ++i) Cards.push_back(AnyLesser());
    }

    // A block of ten for each orange card, with two purple ones, then blocks of five for the other purple ones.
    void AddBest() {
        constexpr size_t enough = 50;
        // From 5 cards at the start, the limit is 55, so at most five orange blocks fit and a
        // sixth orange card is left out. With two orange cards the reel has 25 cards, and the
        // purple blocks follow.
        const size_t enoughWithOranges = Cards.size() + enough;
        while (!mOranges.empty() && Cards.size() < enoughWithOranges) {
            const ptrdiff_t block = std::ssize(Cards);
            // Seven lesser cards and three insertions make ten. The list grows between the
            // insertions, from 7 to 8 to 9, so each range stays within the block.
            AddLesser(7);
            InsertOneOf(mOranges, block, 0, 7);
            InsertOneOf(mPurples, block, 0, 5);
            InsertOneOf(mPurples, block, 5, 9);
        }
        if (Cards.size() >= enough) return;
        // The length was checked once above, not in this loop: every purple card that is left adds
        // five cards.
        while (!mPurples.empty()) {
            const ptrdiff_t block = std::ssize(Cards);
            AddLesser(4);
            InsertOneOf(mPurples, block, 0, 5);
        }
    }

private:
    ItemPresenterInfoList& CardsAs(EnumApEquipQuality quality) {
        if (quality == EnumApEquipQuality::Orange) return mOranges;
        return quality == EnumApEquipQuality::Purple ? mPurples : mLesser;
    }

    Ref<ItemPresenterInfo> AnyLesser() const { return mLesser[Random::Range(0, static_cast<int32_t>(mLesser.size()))]; }

    // At a random place of the block, from `first` to before `below`.
    void InsertOneOf(ItemPresenterInfoList& cards, ptrdiff_t block, int32_t first, int32_t below) {
        const ptrdiff_t place = block + Random::Range(first, below);
        // With no better card left, a lesser one takes the place, so the block keeps its full
        // length.
        const Ref<ItemPresenterInfo> card = cards.empty() ? AnyLesser() : cards.back();
        if (!cards.empty()) cards.pop_back();
        Cards.insert(Cards.begin() + place, card);
    }

    ItemPresenterInfoList mLesser, mPurples, mOranges;
};

}  // namespace

ItemPresenterInfoList GetAniItemPool(const ItemPresenterInfoList& pool, const Ref<ItemPresenterInfo>& reward) {
    if (pool.empty()) return {};
    LotteryReel reel(pool);
    reel.AddBest();
    // The prize goes in after the rest has been mixed, so its place from the end is fixed.
    reel.Cards.push_back(reward);
    reel.AddLesser(CardsAfterReward);
    return reel.Cards;
}

void AfEquipLotteryAniView::Open(const ItemPresenterInfoList& cards, const Ref<ItemPresenterInfo>& reward) {
    const auto body = OpenAlert<AfEquipLotteryAniView>();
    // A click beside the alert would close it without FinishedAnimation, and the prize would never
    // be shown.
    body->Alert()->SetClickBGClose(false);
    // Set before the animation, whose end reads it.
    body->mReward = reward;
    body->RunAnimation(cards);
}

void AfEquipLotteryAniView::OnBind(Binder& node) {
    node("Box/LotteryView", mReelWindow)("Box/LotteryView/LotteryContent", mReelCards);
    node("BtnSkip", &AfEquipLotteryAniView::FinishedAnimation);
}

// The reel stops with the window's middle at a random point of the reward.
void AfEquipLotteryAniView::RunAnimation(const ItemPresenterInfoList& cards) {
    // Card i covers the units from i * 120 to i * 120 + 120, with its middle at + 60.
    constexpr int32_t pitch = 120, margin = 20;  // of a card
    constexpr int32_t unitsPerSecond = 600;
    ShowItems<QualityIconCell>(mReelCards, cards,
                               [](QualityIconCell& cell, const Ref<ItemPresenterInfo>& card, int index) {
                                   cell.SetData(card->Icon(), card->ColorStr());
                                   cell.Root()->SetAnchors({0, 0.5f}, {0, 0.5f});
                                   cell.SetPosition({static_cast<float>(index * pitch + pitch / 2), 0});
                               });
    // With 60 cards the prize has index 55, so the stop lies from 6620 to 6699, at least 20 units
    // from the card's edges. In a window 600 wide the row moves 6320 to 6399 units, which takes 10
    // seconds. Without cards the index is -5 and the distance negative, and the limit below makes
    // the time 0.
    const int32_t rewardIndex = static_cast<int32_t>(cards.size()) - 1 - CardsAfterReward;
    const int32_t stopPosition = Random::Range(margin, pitch - margin) + pitch * rewardIndex;
    const float distance = static_cast<float>(stopPosition) - mReelWindow->Size().x / 2;
    Tween::MoveAnchoredAxis(mReelCards, 0, -distance,
                            std::max(0, static_cast<int32_t>(distance) / unitsPerSecond))  // whole seconds
        ->SetEase(Ease::OutExpo)
        ->OnComplete({this, &AfEquipLotteryAniView::FinishedAnimation});
}

void AfEquipLotteryAniView::FinishedAnimation() {
    // Copied because the alert is closed before the prize is shown. Killing the movement first
    // keeps a skipped reel from ending later and showing the prize a second time.
    const Ref<ItemPresenterInfo> reward = mReward;
    Tween::KillAll(mReelCards);
    CloseAlert();
    ItemViews::Items().ShowGetRewardListAlert({reward});
}
