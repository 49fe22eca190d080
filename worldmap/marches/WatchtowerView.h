#pragma once
// The list of marches that are on their way to the player.

#include "engine/core/Unbuilt.h"
#include "ui/bars/UIActionBarBaseView.h"

struct EnemyInfoDetailData;

class WatchtowerView : public UIActionBarBaseView {
public:
    WatchtowerView() { SetAsset("watchtowerview"); }

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SetWatchingInfo();

    Ref<TableView> m_infolist;
    Ref<Node> m_msgLabel;
};

struct EnemyInfoDetailView {
    static void Open(const EnemyInfoDetailData& detail) { Unbuilt(); }
};
