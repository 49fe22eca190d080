#pragma once
// "Halloween Collection": three tabs of pieces. Each piece is a task that scores, and the score brings rewards. It has
// a building in the city in place of a page among the events.

#include <set>

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"
#include "engine/reactive/Subject.h"

namespace HalloweenCollection {

struct HalloweenCollectionTaskModel : GoalTaskModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Pos = 0;  // its place in the tab, and its row in the tab's table
    int32_t Score = 0;
};

struct HalloweenCollectionRewardModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool CanGetReward(int32_t score) const { return !GetReward && score >= NeedScore; }

    int32_t Id = 0, NeedScore = 0;
    bool GetReward = false;  // taken
    ItemPresenterInfoList Rewards;
};

struct HalloweenCollectionTabModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    Ptr<HalloweenCollectionTaskModel> FirstNewPiece() const;  // complete, and not shown to him yet

    int32_t Id = 0, Score = 0;
    std::string TabDes, Des;  // its name on the tab, and the text on its page
    RefList<HalloweenCollectionTaskModel> TaskList;
    RefList<HalloweenCollectionRewardModel> RewardList;  // the last one is the great one
};

class HalloweenCollectionActivityData : public DefaultSkinActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;

    // Whether a bubble floats over the building, as it also does for the red dot. Only the login's data and his
    // claims change this.
    bool DisplayBubble = false;
};

class HalloweenCollectionActivity : public GameActivity<HalloweenCollectionActivityData> {
public:
    using GameActivity::GameActivity;

    RefList<HalloweenCollectionTabModel> TabList;
    Subject<> PanelChanged, RewardTaken;

    void SendHalloweenCollectionPanelCmd();
    void SendHalloweenCollectionScoreRewardCmd(int32_t tab, int32_t id);  // a tab from 0
    Ptr<HalloweenCollectionTabModel> GetTab(int32_t index) const;         // null for one that isn't there
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override {
        element.Take("display", Info.DisplayBubble);
    }
    void MarkAsSeen(const HalloweenCollectionTaskModel& piece) { mUnseenPieces.erase(piece.Id); }

private:
    void KeepUnseenPiecesNew(const HalloweenCollectionTabModel& tab);
    bool HasRewardToTake() const;

    // The server counts the first new piece of each tab as seen once it has sent the page's data. He may open that tab
    // only the next time.
    std::set<int32_t> mUnseenPieces;
};

bool DisplayBubble();

}  // namespace HalloweenCollection
