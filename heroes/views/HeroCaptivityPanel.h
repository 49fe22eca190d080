#pragma once
// The hero's captivity. Shows one of three cases: captured, held by the player, or dead.

#include "heroes/core/HeroCardInfo.h"
#include "ui/core/UIObject.h"

class HeroCaptivityPanel : public UIItem {
public:
    void ShowHero(const HeroCardInfo& hero);

private:
    void OnBind(Binder& node) override;
    void JumpThere();
    void Explain();

    Ref<HeroCapture> mCapture;
    bool mIsDead = false;
    Ref<StyledText> mPlayer, mPlace;
    Ref<CountdownLabel> mFirstTime, mSecondTime;
    Ref<Node> mHelpButton, mWayOut;
};
