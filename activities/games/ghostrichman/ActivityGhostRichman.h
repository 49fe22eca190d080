#pragma once
// "Dice Board": throws take his piece around a ring of 19 cells and bring rewards and four kinds of materials. He swaps
// materials with other players, and exchanges them for rewards. Tasks bring more throws.

#include "activities/common/stores/ExchangeRow.h"
#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace GhostRichman {

class ActivityGhostRichmanMaterial : public ItemPresenterInfo {
public:
    static constexpr int32_t Kinds = 4;                       // their ids are 1 to 4
    ActivityGhostRichmanMaterial(int32_t id, int64_t count);  // id 0: one that he doesn't know yet
    static std::string GetName(int32_t id);
};

// How often he has done something, and how often he may.
struct Quota {
    int32_t Used = 0, Most = 0;
    int32_t Left() const { return std::max(Most - Used, 0); }
};

class ActivityGhostRichmanGameModel {
public:
    static constexpr int32_t CellCount = 19;  // the first is the start

    ActivityGhostRichmanGameModel();
    RefList<ActivityGhostRichmanMaterial> MaterialList;  // by their ids; the counts are what he has
    std::vector<Ref<ItemPresenterInfo>> Items;           // of the cells after the start
    int32_t MinStep = 0, MaxStep = 0;                    // of a throw
    int32_t TotalStep = 0;                               // since the event's beginning
    ReactiveProperty<int32_t> MoveCount;                 // throws that are left
    Quota SellRange, BuyRange, GroundingRange;           // offers made, offers accepted, own offers that are open

    Ptr<ActivityGhostRichmanMaterial> Material(int32_t id) const;
    void TakeBoard(const SFSObject& panel);
    void TakeStanding(const SFSObject& reply);  // all but the board
};

struct ActivityGhostRichmanSingleTaskModel : MissionModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsSwap() const;  // a swap of materials: it is done in a tab of this event
};

struct ActivityGhostRichmanSingleRewardModel : ExchangeOffer, ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    void SaveNeedTips() const;

    int32_t Id = 0;
};

struct ActivityGhostRichmanSingleExchangeModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Id, PlayerUid, PlayerName;
    int32_t PlayerPic = 0;
    Ref<ActivityGhostRichmanMaterial> FromMaterial, ToMaterial;  // what he gives, and what he wants
    bool IsSelf = false;
};

struct ActivityGhostRichmanSingleRecordModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    std::string GetShowDesc() const;

    // RecordType: what has happened; GetShowDesc has a text for each.
    int32_t RecordType = 0, Count = 0, MaterialId = 0;
    std::string ExchangeName;
    int64_t ExchangeTime = 0;  // milliseconds
};

// A list that is fetched page by page, as he scrolls to its end.
template <class MODEL>
struct PagedList {
    RefList<MODEL> Models;
    int64_t SeqId = 0;        // where the next page begins
    bool IsWhole = false;     // there is no next page
    bool IsUnderWay = false;  // a page was asked for
    Subject<> Changed;
};

enum PageTab : int32_t { BoardTab, OffersTab, RewardsTab };

class ActivityGhostRichman : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    ActivityGhostRichmanGameModel GameModel;
    RefList<ActivityGhostRichmanSingleTaskModel> Tasks;
    RefList<ActivityGhostRichmanSingleRewardModel> Rewards;
    PagedList<ActivityGhostRichmanSingleExchangeModel> Offers;
    PagedList<ActivityGhostRichmanSingleRecordModel> Records;
    std::vector<int32_t> MoveRecord;  // where he has stopped in this lap, as total steps

    ReactiveProperty<bool> OneTabTip, MoveTip, ThreeTabTip, TaskTip;  // red dots: board, start, rewards, tasks
    Subject<> BoardChanged, TasksChanged, RewardsChanged;
    Subject<int32_t, int32_t> Moved;  // from and to, as total steps
    Subject<int32_t> TabWanted;       // a PageTab

    void CmdGetPanel();
    void CmdJump();                     // a throw
    Ref<ItemPresenterInfo> TakeGain();  // what the next stop of his piece brings; none when there is nothing to show

    void CmdGetTaskPanel();
    void CmdFinishTask(const ActivityGhostRichmanSingleTaskModel& task);  // claims its throws
    void CmdGetRewardPanel();
    void CmdGetReward(int32_t id);                       // exchanges materials for it
    void CmdSellMaterial(int32_t fromId, int32_t toId);  // offers a swap
    // Accepts an offer, or takes back one of his own.
    void CmdBuyMaterial(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer);
    // isNew: the list begins anew; else its next page comes.
    void CmdGetExchangePanel(bool isNew);
    void CmdGetRecord(bool isNew);
    void RefreshRedPoint();

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::TellsAndClosesAll; }
    std::string GetTipStr() override;
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void RefreshPage() override { CmdGetTaskPanel(); }

private:
    void OnMoved(const SFSObject& reply);
    void OnTasks(const SFSObject& reply);
    void OnRewards(const SFSObject& reply);
    void TakeStanding(const SFSObject& reply);
    template <class MODEL>
    void AskPage(PagedList<MODEL>& list, const char* command, const char* listKey, bool isNew);
    template <class MODEL>
    void OnPage(PagedList<MODEL>& list, const char* listKey, const SFSObject& reply);
    void LoadMoveRecord();
    void AddMoveRecord(int32_t totalSteps);
    void ClearMoveRecord();

    std::vector<Ref<ItemPresenterInfo>> mGains;  // that his piece hasn't reached yet
};

}  // namespace GhostRichman
