#pragma once
// The wars that the player's alliance is in, and the battles that it has fought.

#include "ui/bars/UIActionBarBaseView.h"
#include "worldmap/march_views/wars/WorldMapAllianceWarViewController.h"

class MassMarchTeamModel;

class AllianceWarView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SetWars(const RefList<MassMarchTeamModel>& wars);
    bool DropWarsThatAreOver();
    void ShowWars();

    RefList<MassMarchTeamModel> mCurAllianceWarTeams;
    Ref<TableView> mInfoList;
    Ref<Node> mTxtNoWarDesc;
};

class AllianceWarResultView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowResultView();  // its next page
    void AddPage(const std::vector<AllianceFightInfo>& page);

    std::vector<AllianceFightInfo> mCurDataList;
    int32_t mBeginIndex = 0;
    Ref<TableView> mInfoList;
    Ref<Node> mBusyIndicator, mTip;
};
