#pragma once
// "Videos for Rewards": the server counts the videos and gives the rewards. The player's answer about personalized
// advertising is stored on his device.

#include <array>

#include "activities/framework/GameActivity.h"
#include "activities/tasks/rewardad/RewardAds.h"

namespace RewardAds {

class RewardAdvertisement : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    bool IsEuropeanUnion = false;                    // he must be asked first
    std::array<Offer, 4> Offers;                     // by type
    int32_t MinSpeedUpTime = 0, MaxSpeedUpTime = 0;  // minutes that a video saves in a queue

    Command AdRequest(const std::string& command, EnumAdType adType, const std::string& uid);
    void UpdateData(const SFSObject& data);
    void Watch(EnumAdType adType, const std::string& uid, Callback<> onPaid);

private:
    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override { UpdateData(element); }
    static void TakeHeroDraw(const SFSObject& draw);
    void OnWatched();

    Callback<> mClaim;  // the reward of the video that plays
};

}  // namespace RewardAds
