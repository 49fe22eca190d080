#pragma once
// The buffs that he can buy for the ladder.

#include "ui/bars/UIActionBarBaseView.h"

namespace Ladder {

class LadderCompetitionActivity;

class TenLevelBuffView : public UIActionBarBaseView {
public:
    TenLevelBuffView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<LadderCompetitionActivity> mActivity;
    Ref<TableView> mRows;
};

}  // namespace Ladder
