#pragma once
// The controls at the edges of the campaign's map: the box of flags, buttons for heroes, records and first wins, and
// events.

#include "ui/core/UIObject.h"

class RTSEventEntries;

class RTSClimbUI : public UIItem {
public:
    static void ClickDebug();  // shows developers what the server has told last; no button calls it yet

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnBoxOffered(bool isOffered);
    void OnReportToggled(const struct RTSRefreshTimeVisibleMessage& message);
    void ShowBox();
    void OnBox();

    bool mIsBoxOffered = false, mIsReportOpen = false;  // the open report needs the box's space
    Ref<Node> mRewardBox, mFlagsPart, mWaitPart, mCanSkipWaitMark, mReadyGlow, mClaimButton;
    Ref<Node> mHeroesButton, mRecordsButton, mRecordsRedDot, mFirstWinButton;
    Ref<CountdownLabel> mTime;
    RefList<AdvancedImage> mFlags;
    Ref<RTSEventEntries> mEvents;
};
