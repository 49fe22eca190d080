#pragma once
// The way to the player's buffs, for the view of an event. It counts his shield down, or else shows the world's buffs in
// turn.

#include "ui/main/IMainUIProperty.h"

class Image;
class TweenSequence;

class UIBuffItem : public MainEntryItem {
public:
    UIBuffItem();
    ~UIBuffItem() override;

    bool VisibleCondition() const override;
    void RefreshCell();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnPress() override;
    void ProcessBuff();
    void SetBuffSpr();
    void PlayAni();
    void CheckBuff();

    Ref<Image> _mSprBuff;
    Ref<Node> _mNodeAni, _mLblBuff, _mLayerBuffCD;
    Ref<CountdownLabel> _mLblBuffCD;
    Ref<TweenSequence> mTween;
    int64_t mSelfProtectEndTime = 0;
    int32_t mBuffIndex = 0;  // of the one that is shown next
};
