#pragma once
// What the towers earn over time, whether he plays or is away. The server pays it; the client shows it when it is due.

#include "app/KelBaseSystem.h"
#include "config/types/ResourceType.h"
#include "engine/core/OrderedMap.h"
#include "engine/math/Vector.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

class TDSystem;

// What a stage pays for each interval.
struct TDHangUpConfigInfo {
    int64_t LastGetTime = 0;                           // up to when it has paid: a moment, in seconds
    int32_t DropRewardInterval = 0;                    // how long that takes, in seconds
    ItemPresenterInfoList ConfigRewards, UserRewards;  // of one interval, and of the last payout

    void ParseFrom(const SFSObject& data);
    ItemPresenterInfoList PayUntilNow();  // what the whole intervals since the last payout bring; none if none is over
};

struct TDHangUpInfoModel : Counted {
    bool ShowAlert = false;
    int64_t HangUpMaxTime = 0, HangUpTime = 0;  // seconds: the most that is paid for, and how long he was away
    ItemPresenterInfoList Rewards;
    OrderedMap<int32_t, std::vector<TDHangUpConfigInfo>> HangUpConfigDic;  // by stage

    void ParseFrom(const SFSObject& data);

private:
    void ReadRewards(const SFSArray& records);
    void ReadStages(const SFSArray& stages);
};

class TDHangUpDataProvider : public KelSystemController<TDSystem> {
public:
    using KelSystemController::KelSystemController;

    const Ref<TDHangUpInfoModel> HangUpInfoModel = Make<TDHangUpInfoModel>();

    void ParseHangUpInfo(const SFSObject& reply);
    // The server's number, plus what it hasn't booked yet.
    int64_t GetResourcesByType(EnumWorldResourceType type) const;
    void SyncResources(EnumWorldResourceType type);       // sets his resource to that number
    RefList<ItemPresenterInfo> GetOnLineHangUpRewards();  // what has become due since the last call
    // After the animation, which begins `delayTime` milliseconds later, the reward is added (addRes), or the resource
    // is set to the server's number. Items are added at once, and only if a kill has brought them: others are in the
    // bag already.
    void HandleOnLineReward(Ptr<ItemPresenterInfo> reward, const Vector3& position, int32_t delayTime, bool addRes);
    void GainCoin(EnumWorldResourceType type, int64_t amount, const Vector3& position, int32_t delayTime, bool addRes);

private:
    void OnCoinArrived(EnumWorldResourceType type, int64_t amount, bool addRes);

    SFSObject mResources = nullptr;  // the server's numbers, if its last reply had them
    int32_t mReplyCount = 0;         // so far; each reply contains everything that he had earned before it
};
