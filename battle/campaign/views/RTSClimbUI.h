#pragma once
// What lies at the edges of the campaign's map: the box of flags, the ways to heroes, records and first wins, and events.

#include "ui/core/UIObject.h"

// The ways to the campaign's events and to the first purchase, also on the map of the first days and in the room of the short
// campaign.
class RTSEventEntries : public UIItem {
private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshNotify();
    void RefreshFirstRecharge();
    void ShowFirstRechargeAni();

    Ref<Node> mActivityNode, mRedPoint, FirstRechargerge;
};

class RTSClimbUI : public UIItem {
public:
    RTSClimbUI() { SetAsset("rts"); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshBoxView();
    void OnClick_BtnBoxView();

    bool mIsReportOpen = false;  // and needs the room
    Ref<Node> mLayerRewardBox, m_layerFlag, m_layerTime, mSprRefreshCD, m_layerAni, m_btnReward;
    Ref<Node> mHeroNode, mResBattleNode, m_resBattleRed, m_btnFirstWin;
    Ref<CountdownLabel> m_lblTime;
    RefList<AdvancedImage> mSprFlag;
    Ref<RTSEventEntries> mStackPanelUI;
};

// Who has attacked his resource levels. A row leads to the place.
class ClimbResBattleRecordView : public UIItem {
public:
    ClimbResBattleRecordView() { SetAsset("rts"); }

private:
    void OnBind(Binder& node) override;
    void OnShow() override;
    void CallBackBattleRecord(const class SFSObject& reply);

    Ref<TableView> m_layerContent;
    Ref<Node> m_lblDesc;
};
