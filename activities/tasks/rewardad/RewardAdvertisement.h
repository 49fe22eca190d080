#pragma once
// "Videos for Rewards". The server counts them and pays; what the player has agreed to is kept on his device.

#include <array>

#include "activities/framework/GameActivity.h"
#include "activities/tasks/rewardad/RewardAds.h"

namespace RewardAds {

class RewardAdvertisement : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    bool IsEuropeanUnion = false;  // he is asked first
    std::array<Offer, 4> Offers;   // by their types
    int32_t MinSpeedUpTime = 0, MaxSpeedUpTime = 0;

    Command AdRequest(const std::string& command, EnumAdType adType, const std::string& uid);
    void UpdateData(const SFSObject& data);

private:
    void OnParseActivityInfoData(const SFSObject& data) override;
    static void TakeHeroDraw(const SFSObject& draw);
};

}  // namespace RewardAds
