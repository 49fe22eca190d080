#pragma once
// The end of a battle: sends the result to the server and shows it to the player.

#include "battle/flow/result/BattleReward.h"
#include "engine/core/SafeAction.h"

class RTSBattleLayer;
class RTSFightResultCmd;

class RTSBattleOver : public Counted {
public:
    int32_t LevelId = 0;  // for the result windows; never set
    bool IsWin = false;
    bool IsSendBattleResult = false;  // the result has been sent
    SafeAction<> OnBattleOver;        // the result is ready, and is sent next

    void SetBattleLayer(RTSBattleLayer* layer);
    void HandleBattleOver(bool gaveUp);  // a second call does nothing
    void EndWithoutResult() { mIsSettled = true; }
    bool IsSettled() const { return mIsSettled; }  // it has ended, also if its result waits for a story
    void HandleRecieve(const SFSObject& reply, bool showResultView);
    void ShowRtsBattleResultView(const std::vector<BattleResultRewardModel>& rewards, const SFSObject& reply);
    void HandleError(const std::string& errorCode);

    void Clear();  // IsWin stays

private:
    Ref<RTSFightResultCmd> MakeResult(bool gaveUp) const;
    bool AddResultOfKind(RTSFightResultCmd& result, bool gaveUp) const;
    void Send(const Ref<RTSFightResultCmd>& command);
    bool IsInAnotherBattle() const;

    RTSBattleLayer* mBattleLayer = nullptr;
    bool mIsSettled = false;
};
