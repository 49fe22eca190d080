#pragma once
// Chests in the areas, and the reward box that is filled with five flags.

#include "battle/campaign/ZoneContainer.h"
#include "engine/core/Callback.h"
#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"

struct RTSChestData {
    int32_t Status = 0;  // 1: it was opened
    int32_t ChestId = -1;
    SFSArray ArrRewards;  // nothing shows them before it is opened
};

class RTSChestContainer : public ZoneContainer {
public:
    void Parse(const SFSArray& chests);
    const RTSChestData* TryGetChestDataById(int32_t chestId) const { return mChests.Find(chestId); }
    // He gets the reward even if the caller is gone. The callback gets true if there was one.
    void SendGetChestReward(int32_t chestId, Callback<bool> onAnswer);
    void ClearOnLeave() override;

private:
    OrderedMap<int32_t, RTSChestData> mChests;
};

struct RTSBoxData {
    static constexpr int32_t First = 1, Second = 2;  // two boxes take turns

    int32_t Stage = 0;        // which of the two boxes it is
    int32_t Count = 0;        // flags that he has
    int32_t RewardCount = 0;  // rewards that he may still choose
    int64_t NextTime = 0;     // until then it is closed, in seconds
    SFSArray Rewards;
    bool CanReward = false;  // it has all flags, so it can be opened
    bool IsWaiting() const;
    void Parse(const SFSObject& box);
};

class RTSBoxContainer : public ZoneContainer {
public:
    static constexpr int32_t RTS_BOX_FLAG_NUM = 5;
    RTSBoxData BoxData;
    void SendGetBoxReward(int32_t index, Callback<> onReward);  // from 0
    void SendBoxClearCD();
};
