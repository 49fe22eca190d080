#pragma once
// "Equipment Exchange": two pieces of plane equipment of the same quality take over each other's strengthening: a part
// of it, or for a higher price all.

#include "activities/common/stores/SwitchPlaces.h"

class AirplaneEquipInfo;

namespace EquipSwitch {

class AirplaneEquipSwitchActivity : public SwitchActivity {
public:
    using SwitchActivity::SwitchActivity;

    void SendGetInfoCommand() override;
    void SendSwitchCommand(bool isPerfect, const AirplaneEquipInfo& first, const AirplaneEquipInfo& second);

    // Spare pieces that can be exchanged with `other`: those of its quality. Without it, all that can take part.
    RefList<AirplaneEquipInfo> Candidates(Ptr<AirplaneEquipInfo> other) const;

    bool CanShow() override;
    std::string GetTipStr() override;

private:
    bool MayTakePart(const AirplaneEquipInfo& piece, Ptr<AirplaneEquipInfo> other) const;
    void OnSwitched(const SFSObject& reply);

    std::vector<std::string> mKinds;  // kinds of pieces that can take part
};

}  // namespace EquipSwitch
