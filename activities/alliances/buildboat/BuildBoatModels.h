#pragma once
// What the server sends about the building of the alliance's boat.

#include <map>

#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

namespace BuildBoat {

enum class EnumBuildBoatAllianceRwdState { CantReceive = 0, CanReceive = 1, Received = 2 };
// PreView: he has yet to choose the great prize. CanReset: he has won it, and may begin a new round.
enum class EnumBuildBoatLotteryState { PreView = 0, Lottery = 1, CanReset = 2 };

struct BuildBoatTaskModel {
    int32_t TaskId = -1;   // below 0: he has none
    int32_t TaskType = 0;  // an ActivitySevendayTrainGotoType
    std::string TaskName;  // a key
    int32_t CurProgress = 0, Target = 0;
    int32_t CurHelpCount = 0;
    int32_t HelpTarget = 0;  // this number of helps completes it, too
    int32_t Diffculty = 0, AllianceScore = 0;
    bool Requested = false;  // he has asked for help
    ItemPresenterInfoList TaskRwd;

    void ParseFrom(const SFSObject& data);
    bool IsThere() const { return TaskId >= 0; }
    bool IsHelped() const { return CurHelpCount >= HelpTarget; }
    bool CanClaim() const { return IsThere() && (CurProgress >= Target || IsHelped()); }
};

struct BuildBoatHelpPlayerModel {
    std::string Uid, Name;
    int32_t PicVer = 0;
    std::string Pic;

    void ParseFrom(const SFSObject& data) {
        data.Take("uid", Uid).Take("name", Name).Take("picVer", PicVer).Take("pic", Pic);
    }
};

struct BuildBoatHelpModel {
    std::string Uid, Name;
    int32_t HelpMax = 0;
    std::vector<BuildBoatHelpPlayerModel> HelpPlayers;

    void ParseFrom(const SFSObject& data);
    bool WasHelpedBy(const std::string& uid) const;
};

// A kind of prize, or an opened card.
struct BuildBoatLotteryItemModel {
    int32_t ID = -1, Pos = 0;    // Pos: the card's place
    int32_t Total = 0, Got = 0;  // how many there are in this round, and how many he has drawn
    ItemPresenterInfoList Rwd;

    void ParseFrom(const SFSObject& data);
    bool IsLeft() const { return Got < Total; }
};

struct BuildBoatLotteryModel {
    static constexpr int32_t ItemCount = 25;

    std::vector<BuildBoatLotteryItemModel> LotteryPoolList, BigRwdPoolList;
    std::map<int32_t, BuildBoatLotteryItemModel> GotRwd;  // the opened cards, by their places
    ItemPresenterInfoList WantedBigRwd, GotBigRwd;        // of this round
    int32_t SelectBigRwdId = -1;                          // chosen here; the server doesn't know it yet
    int32_t LotteryConsumeId = 0, LotteryConsume = 1;     // the item that a card costs, and how many
    int32_t ResetPoolFlag = 0;                            // cards that must be open before a new round

    void ParseFrom(const SFSObject& data);
    EnumBuildBoatLotteryState LotteryState() const;
    bool HasItems() const;
    ItemPresenterInfoList ShownBigRwd() const;  // also while the server doesn't know of his choice yet
    // By place; an empty entry is a closed card. Before he chooses the great prize: all possible prizes.
    std::vector<ItemPresenterInfoList> Cards() const;

    void SetLotteryBigRwd(int32_t id);
    void TakeCard(int32_t pos, const ItemPresenterInfoList& rewards, bool isHigh, int32_t id);
    void Reset();

private:
    const BuildBoatLotteryItemModel* BigRwd(int32_t id) const;
    std::vector<ItemPresenterInfoList> PossiblePrizes() const;  // the great one first
};

struct BuildBoatDataProvider {
    BuildBoatTaskModel Task;
    bool ReceivedAllianceTaskRwd = false;
    int64_t AllianceTaskScore = 0, AllianceTaskTarget = 1;
    int32_t ScoreItemId = 0;  // what tasks bring, and cards cost; 0: not known yet
    ItemPresenterInfoList AllianceRwd;
    // Tasks that he has done, and replaced by others; each with its limit.
    int32_t TaskCount = 0, TaskLimit = 0, RefreshTaskCount = 0, RefreshTaskLimit = 0;
    int32_t RequestHelpCount = 0, RequestHelpLimit = 0;
    int64_t RwdTime = 0;  // tasks end then; rewards can still be claimed. World seconds
    std::vector<BuildBoatHelpModel> HelpList;
    BuildBoatLotteryModel Lottery;

    void RefreshTaskViewData(const SFSObject& reply);
    bool CanRefreshTask() const { return TaskCount < TaskLimit && RefreshTaskCount < RefreshTaskLimit; }
    bool CanOpenCard() const;
    EnumBuildBoatAllianceRwdState AllianceTaskState() const;
};

}  // namespace BuildBoat
