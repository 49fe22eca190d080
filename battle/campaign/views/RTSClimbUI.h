#pragma once
// The controls at the edges of the campaign's map: the box of flags, buttons for heroes, records and first wins, and
// events.

#include "ui/core/UIObject.h"

// The buttons for the campaign's events and for the first purchase, also used on the first days' map and in the short
// campaign.
class RTSEventEntries : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowRedPoint();
    void RefreshFirstRecharge();
    void PlayFirstRecharge();

    Ref<Node> mEventsButton, mRedDot, mFirstRechargeButton;
};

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

// A list of attacks on his resource levels. A tap on a row closes it and shows the place.
class ClimbResBattleRecordView : public UIItem {
    void OnBind(Binder& node) override;
    void OnShow() override;
    void OnRecords(const class SFSObject& reply);

    Ref<TableView> mRecords;
    Ref<Node> mText;
};
