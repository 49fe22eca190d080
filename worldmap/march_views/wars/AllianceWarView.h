/*
 * Declares two screens that share no state: one holds a list that is replaced as a whole and
 * shrinks with time, the other a list that only grows, page by page.
 */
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
    // True if a war was removed, so that the caller knows whether to redraw.
    bool DropWarsThatAreOver();
    void ShowWars();

    RefList<MassMarchTeamModel> mWars;
    Ref<TableView> mTable;
    Ref<Node> mNoWarText;
};

class AllianceWarResultView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RequestNextPage();
    void AddPage(const std::vector<AllianceFightInfo>& page);

    std::vector<AllianceFightInfo> mFights;
    // Start of the next page. It is larger than the number of battles once a page came back short.
    int32_t mNextIndex = 0;
    Ref<TableView> mTable;
    Ref<Node> mBusyIndicator, mTip;
};
