#pragma once
// "Air Drop": gifts for logging in. A window opens after each login until he has claimed them; the page has them, too.

#include "activities/framework/GameActivity.h"

namespace LandingGifts {

class LandingGiftsModels : public SkinActivityInfoV2 {
public:
    ItemPresenterInfoList RewardInfo;  // can be claimed while the red dot is on
    void ParseFrom(const SFSObject& data) override;
};

class LandingGiftsActivity : public GameActivity<LandingGiftsModels> {
public:
    using GameActivity::GameActivity;

    void SendLandingGiftsRewardCmd(Callback<> callback = nullptr);

    std::string GetTipStr() override;
    void OnParseInitData(const SFSObject& data) override;

private:
    bool IsAutoPopup() const;
};

}  // namespace LandingGifts
