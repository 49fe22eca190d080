#pragma once
// A building of the toy soldiers' headquarters: the alliances that have declared war on it, and the button to do so.

#include "net/data/SFSObject.h"
#include "ui/alerts/UIAlertBody.h"

namespace ToySoldierHq {

class ActivityToySoldierHq;

class ActivityToySoldierHqBuildingDetailDlg : public UIAlertBody {
public:
    ActivityToySoldierHqBuildingDetailDlg();
    void SetData(int32_t index, const SFSArray& alliances);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    bool CheckCanDeclareWar() const;  // tells him why not
    void OnClickDeclareWar();

    const Ref<ActivityToySoldierHq> mActivity;
    int32_t mBuildingId = -1;  // from 1
    Ref<StyledText> mBuildingName, mBuildingLevel;
    Ref<StyledButton> mDeclareWarButton;
    Ref<Node> mNoAlliance;
    Ref<TableView> mAlliances;
};

}  // namespace ToySoldierHq
