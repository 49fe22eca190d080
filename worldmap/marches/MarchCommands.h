#pragma once
// The request that sends troops out.

#include "net/SFSCommand.h"
#include "worldmap/marches/MarchContext.h"

struct MarchOrder {
    Ref<BaseTileModel> DstTileModel;
    Ref<MarchContext> Context;
    bool HasOwner = false, IsStrongRally = false;
};

// "world.march", or "world.march.sync", which repeats a refused one and gets the true state of its troops.
struct WorldMarchCommand : SFSCommand {
    WorldMarchCommand(std::string name, MarchOrder order)
        : SFSCommand(std::move(name), /*timeoutInSec=*/25, EnumTimeoutBehavior::Alert), Order(std::move(order)) {}
    void OnConstructBody(SFSObject& body) override;

    MarchOrder Order;
    std::string DebugHeroStatus;  // what the client believes of its heroes, for the server's log
    bool IsAnswered = false;      // or refused with a reason
};

// A digest that proves to the server that this client has built the request.
class MarchKey {
public:
    MarchKey(int64_t locationId, EnumMarchMethodType method);
    void AddTroop(const std::string& id, int32_t speed, int32_t load, int32_t count);
    std::string Text() const;

private:
    std::string mSigned;
};
