#pragma once
// Lists the members who have troops in the player's city. He can send them home.

#include "ui/bars/UIActionBarBaseView.h"

struct YuanJunModel;

class YuanJunDetailView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void UpdateDetailView(const Ref<YuanJunModel>& model);
    void ShowList(const Ref<YuanJunModel>& model);

    Ref<StyledText> mCountText;
    Ref<Node> mEmptyHint;
    Ref<TableView> mTroops;
};
