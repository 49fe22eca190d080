#pragma once
// The page of the smiley treasure: the fight, the tasks and ranks, and the auctions.

#include "activities/alliances/smileytreasure/SmileyTreasureActivity.h"
#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"
#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;

namespace SmileyTreasure {

class SmileyTreasureMainView : public UIItem {
public:
    SmileyTreasureMainView();

private:
    // The tabs below that of the tasks, and below that of the auctions.
    enum TaskPageTab { TaskList, Ranking };
    enum AuctionPageTab { AllianceAuction, KingdomAuction };

    static constexpr int32_t firstPause = 5;  // seconds

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void ShowSecondTab(int32_t tab);
    void RefreshView();
    void ShowRanks(const SFSObject& reply);
    void RefreshBulb();
    void WatchPhase();

    const Ref<SmileyTreasureActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mFirstTab, mSecondTab;
    Ref<Node> mContent;
    Ref<ActivityTaskList> mTasks;
    ReactiveCollection<Ref<PlayerRankRewardModel>> mRanks;
    // Once a phase is over: the seconds until the page asks for the next one, and the pause after that.
    int32_t mSecondsToAsk = 0, mPause = firstPause;
};

}  // namespace SmileyTreasure
