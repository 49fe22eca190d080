#pragma once
// A button to the player's buffs, for the pages of events. It shows the time left of his shield, or otherwise the
// world's buffs in turn.

#include "ui/main/IMainUIProperty.h"

class Image;
class TweenSequence;

class UIBuffItem : public MainEntryItem {
public:
    UIBuffItem();

    bool VisibleCondition() const override;
    void RefreshCell();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnPress() override;
    void ShowWorldBuffs();
    void ShowIcon();
    std::string TakeBuffIcon();
    void Pulse();
    void ShowNextBuff();

    Ref<Image> mIcon;
    Ref<Node> mGlow, mTitle, mTime;
    Ref<CountdownLabel> mTimeLeft;
    Ref<TweenSequence> mPulsing;
    int64_t mShieldEnd = 0;  // in world time
    int32_t mBuffIndex = 0;  // of the one that is shown next
};
