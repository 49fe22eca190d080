#pragma once
// Another player, in a row of a list or on a card: head, name and alliance, kingdom or level, power, and the last
// visit.

#include "player/friends/SocialPlayerModel.h"
#include "ui/core/UIObject.h"

class SocialPlayerItem : public UIItem {
public:
    Callback<> OnHead;  // the head was pressed
    void Show(const SocialPlayerModel& player, bool withPresence = true);

private:
    void OnBind(Binder& node) override;

    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mAllianceIcon;
    Ref<StyledText> mName, mPlace, mPower, mPresence;
};
