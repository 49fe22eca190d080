#include "activities/common/ranks/ActivityScoreRewardView.h"

#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"
#include "ui/style/Amounts.h"

namespace {

int64_t NeededScore(const RewardModel& stage) { return NumberOrZero<int64_t>(stage.Score); }

class ActivityScoreRewardItem : public UIItem {
public:
    void InitActivityScoreRewardItem(int32_t index, const Ref<RewardModel>& stage, bool iconVisible) {
        constexpr float cardSide = 80;
        constexpr size_t mostCards = 4;
        mLblScore->SetText(Separated(stage->Score));
        mLblCurrent->SetActive(false);
        mIcon->SetActive(iconVisible);

        ItemPresenterInfoList cards = stage->Rewards;
        // The worth in gold is no card.
        std::erase_if(cards, [](const auto& each) { return each->RewardType == EnumRewardType::R_WORTH_GOLD; });
        mRewards->OnMore = [index, stage] {
            ActivityCommonRewardView::Open(Lang::GetString("activity_finish_reward"),
                                           Lang::GetString("activity_finish_subtitle", index, Separated(stage->Score)),
                                           EnumActivityRewardViewSize::Large, stage->Rewards);
        };
        mRewards->SetRewards(cards, cardSide, mostCards);
    }

    void ShowCurrentScore(const RewardModel& stage, int64_t score) {
        mLblCurrent->SetActive(true);
        mLblCurrent->SetText(Format("{0:N0}", score));
        mLblCurrent->SetColorOverride(WarnIf(score < NeededScore(stage)));
        mLblScore->SetText("/" + Separated(stage.Score));
    }

private:
    void OnBind(Binder& node) override {
        node("Texts/Score/mIcon", mIcon);
        node("Texts/Score/mLblCurrent", mLblCurrent);
        node("Texts/Score/mLblScore", mLblScore);
        node("mRewards", mRewards);
    }

    Ref<Node> mIcon;
    Ref<StyledText> mLblCurrent, mLblScore;
    Ref<RewardCardRow> mRewards;
};

}  // namespace

void ActivityScoreRewardView::OnBind(Binder& node) {
    node("Heading/mLblTitle", mLblTitle);
    node("Heading/mScoreIcon", mScoreIcon);
    node("Heading/mLblScore", mLblScore);
    node("Heading/mBtnDetail", mBtnDetail, [this] { mDetailButtonCallback(); });
    node("Ladder/Bar/Area/mProgress", mProgress);
    node("Ladder/mStages", mStages);
}

void ActivityScoreRewardView::InitActivityScoreRewardView(const Stages& rewardModels, int64_t currentScore) {
    mLblTitle->SetText(Lang::GetString(Lang::ScoreBefore));
    mLblScore->SetText(ResourcePresentSpec::GetFormattedResourceString(std::max<int64_t>(currentScore, 0)));
    ShowStages(rewardModels, currentScore, /*showsScoreInRows=*/false);
}

void ActivityScoreRewardView::InitCustomizeRewardView(const Stages& rewardModels, int64_t total, int64_t current,
                                                      const std::string& title, const std::string& iconName) {
    mLblTitle->SetText(title);
    mLblScore->SetText(Format("{0:N0}", total));
    mScoreIcon->SetSprite(SpriteCollectionManager::GetSprite(iconName));
    ShowStages(rewardModels, current, /*showsScoreInRows=*/true);
}

void ActivityScoreRewardView::SetTitleAndScore(const std::string& title, const std::string& score, bool scoreVisible) {
    mLblTitle->SetText(title);
    mLblScore->SetText(score);
    mScoreIcon->SetActive(scoreVisible);
}

void ActivityScoreRewardView::ShowStages(const Stages& stages, int64_t score, bool showsScoreInRows) {
    mProgress->SetAnchors({0, 0}, {1, static_cast<float>(Progress(stages, score))});
    const Stages fromTop(stages.rbegin(), stages.rend());
    auto bind = [&](ActivityScoreRewardItem& row, const Ref<RewardModel>& stage, int index) {
        row.InitActivityScoreRewardItem(std::ssize(stages) - index, stage, ScoreVisible || showsScoreInRows);
        if (showsScoreInRows) row.ShowCurrentScore(*stage, score);
    };
    ShowItems<ActivityScoreRewardItem>(mStages, fromTop, bind);
}

double ActivityScoreRewardView::Progress(const Stages& stages, int64_t score) {
    std::vector<BarFill::Point> points{{0, 0}};
    for (const Ref<RewardModel>& stage : stages)
        points.push_back(
            {static_cast<double>(NeededScore(*stage)), static_cast<double>(points.size()) / stages.size()});
    return BarFill::Between(static_cast<double>(score), points);
}
