#pragma once
// "Air Transfer": a fully grown plane and another one take over each other's level and stars.

#include "activities/common/stores/SwitchPlaces.h"

class AirplaneInfo;

namespace AirTransfer {

enum class Place { Grown, Other };

class ActivityAirTransferActivity : public SwitchActivity {
public:
    using SwitchActivity::SwitchActivity;

    void SendGetInfoCommand() override;
    void SendUserAirTransferCommand(bool isPerfect, const AirplaneInfo& grownPlane, const AirplaneInfo& otherPlane);

    RefList<AirplaneInfo> GetAirplaneList(Place place) const;  // of his planes and those on sale, as last sent
    static bool CheckGrown(const Ref<AirplaneInfo>& plane);    // leads to its upgrade if it can still grow

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;

private:
    void OnData(const SFSObject& reply);
    void OnTransferred(int32_t grownId, int32_t otherId, const SFSObject& reply);

    std::vector<std::string> mGrownIds, mOtherIds;  // of planes that may take part
};

}  // namespace AirTransfer
