#pragma once
// The player's result in a scored event. The event fills a record, and opens the window in its turn:
//
//   AddPop({this, [summary] { ActivityFinishView::Open(summary); }});

#include "activities/framework/RankRewardModels.h"
#include "ui/alerts/UIAlertBody.h"

struct ActivityFinishData {
    ActivityFinishData() = default;
    explicit ActivityFinishData(const SFSObject& data) {
        if (data) data.Take("phase", Phase).Take("user_score", Score);
    }

    int64_t Score = 0;
    std::vector<int32_t> Phase;  // the stages that the server counts as reached, from 1
};

struct ActivityFinishViewAdapter {
    ActivityFinishData Data;
    std::string Title;
    RefList<RewardModel> Rewards;  // the stages
    Callback<> JumpCallback;       // to the event's page
};

class ActivityFinishView : public UIAlertBody {
public:
    static void Open(const ActivityFinishViewAdapter& adapter);
    static void OpenWithoutBar(const ActivityFinishViewAdapter& adapter);  // only the rewards of the first stage

    // How much of the bar a score fills, when the marks stand at equal steps and the last at its end.
    static double BarValue(int64_t score, const std::vector<int64_t>& thresholds);

private:
    void OnBind(Binder& node) override;
    void ShowRewards(const ActivityFinishViewAdapter& adapter, const ItemPresenterInfoList& rewards);
    void ShowBar(const ActivityFinishViewAdapter& adapter, int32_t highestPhase);
    void ShowMark(size_t index, size_t markCount, int64_t threshold);

    Ref<StyledText> mTitle, mSubtitle;
    Ref<Node> mBarPart;
    Ref<Slider> mBar;
    RefList<StyledText> mMarks;
    Ref<TableView> mRewards;
    Callback<> mJump;
};
