#pragma once
// "Great Sale": an icon with a countdown, a poster, and badges on the shop's packs. It sends no requests.

#include "activities/framework/GameActivity.h"

namespace BlackFriday {

class BlackFridayActivity : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    std::string Title() const;

    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnAllSystemInitEnd() override;
    void OnExitState(EnumActivityState state) override;  // removes the badges

private:
    void ShowIcon();

    bool mHasPoster = true;
    std::string mDiscountIconName;  // of the badge
};

}  // namespace BlackFriday
