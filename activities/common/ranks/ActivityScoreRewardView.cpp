/*
 * Shows the stages of a score as a ladder, with a progress bar and a heading. Both Init methods
 * write the heading in their own way and end in ShowStages, which sets the bar and fills a row for
 * each stage, the last one on top. Needed scores are read through NeededScore wherever they are
 * compared, so that the reached marks, the warning color and the bar go by the same numbers.
 */
#include "activities/common/ranks/ActivityScoreRewardView.h"

#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/views/ActivityFinishView.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/style/Amounts.h"

namespace {

// The score is held as text. One that isn't a number counts as 0, so its stage is reached with any
// score from 0 up.
int64_t NeededScore(const RewardModel& stage) { return NumberOrZero<int64_t>(stage.Score); }

class ActivityScoreRewardItem : public UIItem {
public:
    void InitActivityScoreRewardItem(int32_t index, const Ref<RewardModel>& stage, int64_t score, bool iconVisible) {
        constexpr float cardSide = 80;
        constexpr size_t maxCards = 4;
        mScore->SetText(Separated(stage->Score));
        // Hidden until ShowCurrentScore, which has to come after this method, since it also
        // rewrites mScore.
        mCurrentScore->SetActive(false);
        mIcon->SetActive(iconVisible);
        mReached->SetActive(score >= NeededScore(*stage));

        // A copy, because an entry may be taken out below, while the dialog behind OnMore still
        // gets the stage's full list.
        ItemPresenterInfoList cards = stage->Rewards;
        // The rewards' worth in gold is listed, too, but has no card.
        std::erase_if(cards, [](const auto& each) { return each->RewardType == EnumRewardType::R_WORTH_GOLD; });
        mRewards->OnMore = [index, stage] {
            ActivityCommonRewardView::Open(Lang::GetString("activity_finish_reward"),
                                           Lang::GetString("activity_finish_subtitle", index, Separated(stage->Score)),
                                           EnumActivityRewardViewSize::Large, stage->Rewards);
        };
        mRewards->SetRewards(cards, cardSide, maxCards);
    }

    // With 300 points of 500 the two texts read "300" and "/500", and the first is marked as a
    // warning; from 500 on it isn't.
    void ShowCurrentScore(const RewardModel& stage, int64_t score) {
        mCurrentScore->SetActive(true);
        mCurrentScore->SetText(Format("{0:N0}", score));
        mCurrentScore->SetColorOverride(WarnIf(score < NeededScore(stage)));
        mScore->SetText("/" + Separated(stage.Score));
    }

private:
    void OnBind(Binder& node) override {
        node("Texts/Score/mIcon", mIcon);
        node("Texts/Score/mLblCurrent", mCurrentScore);
        node("Texts/Score/mLblScore", mScore);
        node("mReached", mReached)("mRewards", mRewards);
    }

    Ref<Node> mIcon, mReached;
    Ref<StyledText> mCurrentScore, mScore;
    Ref<RewardCardRow> mRewards;
};

}  // namespace

void ActivityScoreRewardView::OnBind(Binder& node) {
    node("Heading/mLblTitle", mTitle);
    node("Heading/mScoreIcon", mScoreIcon);
    node("Heading/mLblScore", mScore);
    node("Heading/mBtnDetail", mDetailButton, [this] { mDetailButtonCallback(); });
    node("Ladder/Bar/Area/mProgress", mProgress);
    node("Ladder/mStages", mStages);
}

void ActivityScoreRewardView::InitActivityScoreRewardView(const Stages& rewardModels, int64_t currentScore) {
    mTitle->SetText(Lang::GetString(Lang::ScoreBefore));
    // A score below 0 is shown as 0 here, but the ladder gets it unchanged.
    mScore->SetText(ResourcePresentSpec::GetFormattedResourceString(std::max<int64_t>(currentScore, 0)));
    ShowStages(rewardModels, currentScore, /*showsScoreInRows=*/false);
}

// The heading shows the total, while the bar, the reached marks and the rows go by the current
// score.
void ActivityScoreRewardView::InitCustomizeRewardView(const Stages& rewardModels, int64_t total, int64_t current,
                                                      const std::string& title, const std::string& iconName) {
    mTitle->SetText(title);
    mScore->SetText(Format("{0:N0}", total));
    mScoreIcon->SetSprite(SpriteCollectionManager::GetSprite(iconName));
    ShowStages(rewardModels, current, /*showsScoreInRows=*/true);
}

// Overwrites what the Init methods put into the heading, so it has to be called after them. The
// ladder stays as it is.
void ActivityScoreRewardView::SetTitleAndScore(const std::string& title, const std::string& score, bool scoreVisible) {
    mTitle->SetText(title);
    mScore->SetText(score);
    mScoreIcon->SetActive(scoreVisible);
}

void ActivityScoreRewardView::ShowStages(const Stages& stages, int64_t score, bool showsScoreInRows) {
    // The progress is the y of the second anchor: at 0.5 the bar takes the full width and half the
    // height of its area.
    mProgress->SetAnchors({0, 0}, {1, static_cast<float>(Progress(stages, score))});
    const Stages fromTop(stages.rbegin(), stages.rend());
    auto bind = [&](ActivityScoreRewardItem& row, const Ref<RewardModel>& stage, int index) {
        // Undoes the reversed order for the stage's number: of 5 stages, row 0 is stage 5 and row
        // 4 is stage 1.
        row.InitActivityScoreRewardItem(std::ssize(stages) - index, stage, score, ScoreVisible || showsScoreInRows);
        if (showsScoreInRows) row.ShowCurrentScore(*stage, score);
    };
    ShowItems<ActivityScoreRewardItem>(mStages, fromTop, bind);
}

// Takes the stages in their own order, not in the reversed one of the rows.
double ActivityScoreRewardView::Progress(const Stages& stages, int64_t score) {
    std::vector<int64_t> neededScores;
    for (const Ref<RewardModel>& stage : stages) neededScores.push_back(NeededScore(*stage));
    return ActivityFinishView::BarValue(score, neededScores);
}
