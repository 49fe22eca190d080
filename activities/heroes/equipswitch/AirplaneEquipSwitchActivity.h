#pragma once
// "Equipment Exchange": two pieces of plane equipment of one quality take over each other's strengthening.

#include "activities/common/stores/SwitchPlaces.h"

class AirplaneEquipInfo;

namespace EquipSwitch {

class AirplaneEquipSwitchActivity : public SwitchActivity {
public:
    using SwitchActivity::SwitchActivity;

    void SendGetInfoCommand() override;
    void SendSwitchCommand(bool isPerfect, const AirplaneEquipInfo& first, const AirplaneEquipInfo& second);

    // What may lie beside the other piece, or beside none: spare ones of its quality.
    RefList<AirplaneEquipInfo> Candidates(Ptr<AirplaneEquipInfo> other) const;

    bool CanShow() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    std::string GetTipStr() override;

private:
    void OnSwitched(const SFSObject& reply);

    std::vector<std::string> mShowList;  // ids of those that take part
};

}  // namespace EquipSwitch
