/*
 * Places marks along a bar and fills it by what is done. ShowMarks works out a position for each
 * mark and uses it twice, to seat the mark and as a point of the fill, so that the bar and the
 * marks agree. A mark with an icon gets a box, one without shows its text alone.
 */
#include "activities/common/rewards/RewardBar.h"

#include "progression/quests/views/DailyQuestViewIIRewardItem.h"
#include "ui/ViewParts.h"

namespace {

class RewardBarItem : public UIItem {
public:
    void ShowMark(const RewardBarMark& mark, int64_t done, double position, float scale) {
        const std::string text = mark.Text.empty() ? std::to_string(mark.Goal) : mark.Text;
        const bool hasBox = !mark.Icon.empty();
        // Both anchors share one x, so the mark stands at that share of the width, however wide
        // the bar is.
        Root()->SetAnchors({static_cast<float>(position), 0}, {static_cast<float>(position), 0});
        mSeat->SetLocalScale({scale, scale, 1});
        mPoints->GetNode()->SetLocalScale({scale, scale, 1});
        mDot->SetActive(mark.IsReached(done));
        mLight->SetActive(mark.CanClaim(done));
        mPoints->SetText(text);
        mPoints->SetActive(!hasBox);
        mSeat->SetActive(hasBox);
        if (hasBox) mBox->ShowView({text, mark.Icon, mark.CanClaim(done), mark.OnClick, mark.IsClaimed, mark.Amount});
    }

    void PlayPointChangeAnim() { mBox->PlayPointChangeAnim(); }

private:
    void OnBind(Binder& node) override {
        node("mSeat", mSeat)("mSeat/mBox", mBox)("mSeat/mSprLight", mLight);
        node("mLblPoint", mPoints)("mSprDotBg/mSprDot", mDot);
    }

    Ref<DailyQuestViewIIRewardItem> mBox;
    Ref<StyledText> mPoints;
    Ref<Node> mSeat, mDot, mLight;
};

}  // namespace

void RewardBar::OnBind(Binder& node) { node("mProgress", mProgress)("mMarks", mMarks); }

void RewardBar::ShowMarks(int64_t done, const std::vector<RewardBarMark>& marks, std::optional<double> fill) {
    constexpr float marksOfFullSize = 6;  // more of them are shown smaller
    // 8 marks are scaled to 6/8 = 0.75, while 3 stay at 1. The inner maximum avoids a division by
    // zero without marks.
    const float scale = std::min(1.0f, marksOfFullSize / std::max<float>(marks.size(), 1));
    std::vector<BarFill::Point> points{{0, 0}};
    ShowItems<RewardBarItem>(mMarks, marks, [&](RewardBarItem& item, const RewardBarMark& mark, int index) {
        // Of 4 marks without a place of their own, the first stands at 0.25 and the last at 1.
        const double position = mark.At.value_or((index + 1.0) / marks.size());
        item.ShowMark(mark, done, position, scale);
        points.push_back({static_cast<double>(mark.Goal), position});
    });
    // Comes after ShowItems, whose callback collects the points.
    mProgress->SetValue(fill.value_or(BarFill::Between(static_cast<double>(done), points)));
}

void RewardBar::PlayPointChangeAnim() {
    for (const Ref<RewardBarItem>& item : ItemsOf<RewardBarItem>(mMarks)) item->PlayPointChangeAnim();
}
