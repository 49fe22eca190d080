#pragma once
// Who another player is: his head, name and alliance, where he plays, his power, and when he was here. Rows of lists
// and cards have one.

#include "player/friends/SocialPlayerModel.h"
#include "ui/core/UIObject.h"

class SocialPlayerItem : public UIItem {
public:
    Callback<> OnHead;  // it is pressed
    void Show(const SocialPlayerModel& player, bool withPresence = true);

private:
    void OnBind(Binder& node) override;

    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mAllianceIcon;
    Ref<StyledText> mName, mPlace, mPower, mPresence;
};
