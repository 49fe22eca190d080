#pragma once
// The ladder of a scored event: its stages with their rewards, the highest on top, beside a bar that rises with the
// score. It is as high as its stages need, and stands in a page that scrolls.

#include "activities/framework/RankRewardModels.h"
#include "ui/core/UIObject.h"

class ActivityScoreRewardView : public UIItem {
public:
    using Stages = RefList<RewardModel>;

    bool ScoreVisible = true;  // the icon at each stage; set it before the stages are shown

    void InitActivityScoreRewardView(const Stages& rewardModels, int64_t currentScore);
    // Each stage says "current/needed"; the heading has the total.
    void InitCustomizeRewardView(const Stages& rewardModels, int64_t total, int64_t current, const std::string& title,
                                 const std::string& iconName);
    void SetTitleAndScore(const std::string& title, const std::string& score, bool scoreVisible);  // its icon
    void SetDetailButtonVisible(bool isShow) { mDetailButton->SetActive(isShow); }
    void SetDetailButtonCallback(Callback<> callback) { mDetailButtonCallback = std::move(callback); }

    static double Progress(const Stages& stages, int64_t score);  // each stage has an equal share of the bar

private:
    void OnBind(Binder& node) override;
    void ShowStages(const Stages& stages, int64_t score, bool showsScoreInRows);

    Ref<StyledText> mTitle, mScore;
    Ref<AdvancedImage> mScoreIcon;
    Ref<Node> mDetailButton, mProgress, mStages;
    Callback<> mDetailButtonCallback;
};
