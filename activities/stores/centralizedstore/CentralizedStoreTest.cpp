#include "config/types/BuildingType.h"
#include "devserver/PlayTest.h"
#include "devserver/features/alliance/AllianceHandlers.h"

namespace {

class CentralizedStoreTest : public PlayTest {
protected:
    void BeforeLogin() override {
        Server->Activities = {57019, 57043, 57082, 57110, 57139, 58023};
        DevAlliances::Join(Player(), *DevAlliances::Find(*Server, "a1"));
    }
};

TEST_F(CentralizedStoreTest, EachOpenStoreHasATab) {
    TapBuilding(EnumBuildingType::BusinessMen);
    Tap("shangdian1/Button");
    Run(1);
    for (const char* store : {"Trader", "Alliance Shop", "Equipment", "Market", "Exchange", "Light and Dark",
                              "Strike-Back", "Christmas Boss", "World Boss", "Super Rewards"}) {
        ScrollTo(store);
        Tap("centralizedstoreitem", store);
        Run(2);
        Look(std::string("stores-") + store);
    }
}

}  // namespace
