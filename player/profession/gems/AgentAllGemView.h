/*
 * Declares the page that lists the player's gems, refilled on resume and on gem messages, with a
 * hint when there are none.
 */
#pragma once
// All his gems, the best first.

#include "player/profession/gems/AgentGemInfo.h"
#include "ui/bars/UIActionBarBaseView.h"

class AgentAllGemView : public UIActionBarBaseView {
public:
    static void Open();
    void OnResume() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void UpdateTableView();

    Ref<TableView> mGems;
    Ref<Node> mEmptyHint;
};
