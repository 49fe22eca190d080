#pragma once
// "Halloween Chests": one board for the whole kingdom, and a new one after a while. Each player may open one chest
// of each board.

#include "activities/framework/GameActivity.h"
#include "engine/reactive/Subject.h"

namespace HalloweenWelfare {

// A chest, and who has taken it.
struct HalloweenWelfareActModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsClosed() const { return ItemId < 1; }

    int32_t RewardIndex = 0, Group = 0;  // its place on the board; its looks, from 0 to 2
    int32_t ItemId = 0, Num = 0;
    std::string Uid, Name, Abbr, Pic;
    int32_t PicVer = 0;
};

class HalloweenWelfareActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<HalloweenWelfareActModel> Chests;
    RefList<HalloweenWelfareActModel> TakenChests;  // also of past boards
    int32_t TotalCount = 0, AlreadyCount = 0;       // chests of the board, and open ones
    int32_t mLeftRecieveCount = 0;                  // chests that he may still open
    bool IsGetReward = false;                       // he has opened his chest of this board
    int64_t RefreshTimestamp = 0;                   // world seconds: the next board
    Subject<> BoardChanged;

    void SendHalloweenWelfareInfoCmd();
    void SendGetRewardCmd(int32_t rewardIndex);

    std::string GetTipStr() override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }

private:
    bool HearsBulbPush() const override { return false; }  // only the login's data light its dot
    void OnAddPushCommandHandler() override;
    void OnData(const SFSObject& reply);
    void OnHalloweenTop(const SFSObject& data);
};

}  // namespace HalloweenWelfare
