/*
 * Opens the store window from its building and walks through ten tabs, checking that each brings
 * up its own page. It then makes one page's request slow and later makes it fail, to check that
 * leaving a tab removes its busy sign and that the window can load a failed page again.
 */
#include "config/types/BuildingType.h"
#include "devserver/PlayTest.h"

namespace {

class CentralizedStoreTest : public PlayTest {
protected:
    void BeforeLogin() override {
        // The window takes its list of open stores once, when it opens, so whatever decides about
        // a tab has to be in place before the building is tapped.
        Server->Activities = {57019, 57043, 57082, 57110, 57139, 58023};
        JoinAlliance();
    }
};

TEST_F(CentralizedStoreTest, EachOpenStoreHasATab) {
    TapBuilding(EnumBuildingType::BusinessMen);
    Tap("shangdian1/Button");
    Run(1);
    constexpr std::pair<const char*, const char*> stores[] = {{"Trader", "businessmensubview"},
                                                              {"Alliance Shop", "allianceshopsubview"},
                                                              {"Equipment", "blackmarketview"},
                                                              {"Market", "friendscoremarketcomponent"},
                                                              {"Exchange", "sandarenaexchangeview"},
                                                              {"Light and Dark", "activitylightdarkview"},
                                                              {"Strike-Back", "rtsjointstoreview"},
                                                              {"Christmas Boss", "activitychristmaspveview"},
                                                              {"World Boss", "activityworldbossstoreview"},
                                                              {"Super Rewards", "activityexchangesuperrewardview"}};
    for (const auto& [store, page] : stores) {
        ScrollTo(store);
        Tap("centralizedstoreitem", store);
        Run(2);
        EXPECT_TRUE(SeesNode(page)) << store;
        Look(std::string("stores-") + store);
    }

    // Super Rewards is still shown after the loop, and ShowStore ignores a tap on the shown tab.
    // Moving to World Boss first makes the next tap build the page anew.
    Tap("centralizedstoreitem", "World Boss");
    Run(1);
    // The delay of 5 outlasts the 0.5 and 2 that are run below, so the reply is still due when the
    // indicator is checked again. It can only be gone because the tab was left.
    Server->Answer("thanksgiving.gift.open.newplayer", {.delay = 5});
    Tap("centralizedstoreitem", "Super Rewards");
    Run(0.5);
    EXPECT_TRUE(SeesNode("BusyIndicator"));
    Tap("centralizedstoreitem", "World Boss");
    Run(2);
    EXPECT_FALSE(SeesNode("BusyIndicator")) << "that of the store that he has left";

    Server->Answer("thanksgiving.gift.open.newplayer", {.errorCode = "E100002"});
    Tap("centralizedstoreitem", "Super Rewards");
    Press("OK");
    EXPECT_TRUE(Sees("could not be loaded"));
    Look("stores-failed");
    Press("Try again");
    WaitUntil([] { return SeesNode("activityexchangesuperrewardview"); });
    EXPECT_FALSE(Sees("could not be loaded"));
}

}  // namespace
