/*
 * Builds the result window from an adapter: the rewards of the reached stages in a list and, if
 * wanted, a bar with a mark for each stage. Both ways to open it first create the window and then
 * fill it, as the nodes must exist by then. The marks stand at equal steps whatever their
 * thresholds are, so the score is turned into a bar value segment by segment.
 */
#include "activities/framework/views/ActivityFinishView.h"

#include "foundation/utils/extensions/TypeExtension.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"

namespace {

constexpr size_t maxMarks = 10;

class ActivityFinishRewardCell : public UIItem {
public:
    void Binding(const Ref<ItemPresenterInfo>& reward, int index) {
        constexpr float cardSide = 60;
        // Rows alternate between two looks: index 0 shows the first, index 1 the second. Both are
        // set each time, so a cell bound again at another index shows just one.
        mStyles[0]->SetActive(index % 2 == 0);
        mStyles[1]->SetActive(index % 2 != 0);
        mCard->SetContext(reward, EnumPresenterStyle::RewardIconOnlyStyle);
        mCard->SetContextScaleSize({cardSide, cardSide});
        // The card's own number is off because mCount shows the amount beside it.
        mCard->SetNumberVisible(false);
        mName->SetText(reward->Name());
        mCount->SetText(Format("{0:N0}", reward->Count.Value()));
    }

private:
    void OnBind(Binder& node) override {
        node("Style{0}", mStyles, 2);
        node("mIconNode", mCardParent);
        node("mLblName", mName);
        node("mLblCount", mCount);
    }
    void OnInitializeComponent() override { mCard = AddSubitemToNode<ItemCardWithNumber>(mCardParent); }

    RefList<Node> mStyles;
    Ref<Node> mCardParent;
    Ref<ItemCardWithNumber> mCard;
    Ref<StyledText> mName, mCount;
};

}  // namespace

void ActivityFinishView::Open(const ActivityFinishViewAdapter& adapter) {
    ItemPresenterInfoList rewards;
    int32_t highestPhase = 0;
    for (int32_t phase : adapter.Data.Phase) {
        // Stages count from 1, so with three of them a 0 or a 4 is skipped. That keeps the index
        // below in range, and such a number can't become the highest stage either.
        if (phase < 1 || phase > std::ssize(adapter.Rewards)) continue;
        std::ranges::copy(adapter.Rewards[phase - 1]->Rewards, std::back_inserter(rewards));
        // The stages needn't come in order: 1, 3, 2 gives 3. With none reached it stays 0.
        highestPhase = std::max(highestPhase, phase);
    }
    // What a stage is worth in gold is told only without the bar: here the rewards of several may stand together.
    std::erase_if(rewards, [](const auto& reward) { return reward->RewardType == EnumRewardType::R_WORTH_GOLD; });
    const Ref<ActivityFinishView> view = OpenAlert<ActivityFinishView>();
    view->ShowRewards(adapter, rewards);
    view->ShowBar(adapter, highestPhase);
}

void ActivityFinishView::OpenWithoutBar(const ActivityFinishViewAdapter& adapter) {
    const Ref<ActivityFinishView> view = OpenAlert<ActivityFinishView>();
    // Data.Phase isn't consulted here, and an adapter without stages gives an empty list.
    view->ShowRewards(adapter, adapter.Rewards.empty() ? ItemPresenterInfoList() : adapter.Rewards[0]->Rewards);
    view->mBarPart->SetActive(false);
}

void ActivityFinishView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle);
    node("mBarNode", mBarPart);
    node("mBarNode/mLblSubTitle", mSubtitle);
    node("mBarNode/Ladder/mBar", mBar);
    node("mBarNode/Ladder/mBar/Mark{0}/Text", mMarks, maxMarks);
    node("mTable", mRewards);
    node("Bottom/mBtnJump", [this] {
        mJump();
        CloseAlert();
    });
}

void ActivityFinishView::ShowRewards(const ActivityFinishViewAdapter& adapter, const ItemPresenterInfoList& rewards) {
    mJump = adapter.JumpCallback;
    mTitle->SetText(adapter.Title);
    ShowRows<ActivityFinishRewardCell>(mRewards, rewards);
}

void ActivityFinishView::ShowBar(const ActivityFinishViewAdapter& adapter, int32_t highestPhase) {
    // Stages after the tenth get neither a mark nor a threshold, so the bar is full at the tenth's
    // score. Their rewards are still listed if reached.
    const size_t markCount = std::min(adapter.Rewards.size(), maxMarks);
    std::vector<int64_t> thresholds;
    for (size_t i = 0; i < markCount; ++i) {
        thresholds.push_back(TypeExtension::ToLong(adapter.Rewards[i]->Score));
        ShowMark(i, markCount, thresholds[i]);
    }
    // "You reached the third stage!"; there is none beyond the tenth.
    mSubtitle->SetText(Lang::Find(Format("activity_finish_title{0}", highestPhase)));
    mBar->SetValue(BarValue(adapter.Data.Score, thresholds));
}

void ActivityFinishView::ShowMark(size_t index, size_t markCount, int64_t threshold) {
    // mMarks holds the texts inside the marks; what has to be moved and shown is the mark around
    // each.
    const Ptr<Node> mark = mMarks[index]->GetNode()->Parent();
    // Of four marks the first stands at 0.25 of the width and the last at 1. Both anchors share
    // this point, and the zero offset below puts the mark right on it.
    const Vector2 place{static_cast<float>(index + 1) / markCount, 0.5f};
    mark->SetAnchors(place, place);
    mark->SetAnchoredPosition({});
    mark->SetActive(true);
    mMarks[index]->SetText(std::to_string(threshold));
}

// With thresholds 100, 300 and 600, a score of 200 has reached one. It is 100 into a segment of
// 200; if Share makes that a half, the bar shows (1 + 0.5) / 3 = 0.5.
double ActivityFinishView::BarValue(int64_t score, const std::vector<int64_t>& thresholds) {
    if (thresholds.empty()) return 0;
    size_t reached = 0;
    // Keeps the last threshold that the score meets, so they are expected in ascending order.
    for (size_t i = 0; i < thresholds.size(); ++i)
        if (score >= thresholds[i]) reached = i + 1;
    // Must come before the next line, which would otherwise read past the last threshold.
    if (reached == thresholds.size()) return 1;
    const double from = reached == 0 ? 0 : thresholds[reached - 1], to = thresholds[reached];
    return (reached + BarFill::Share(score - from, to - from)) / thresholds.size();
}
