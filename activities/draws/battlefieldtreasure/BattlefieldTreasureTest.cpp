/*
 * Plays the event through from the first press to the ranking: an incomplete choice, a refresh in
 * the middle of choosing, the filled chest, claims by button and by box, and a new login between
 * them. The steps build on each other, so their order matters.
 */
#include "activities/draws/battlefieldtreasure/BattlefieldTreasureActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"

namespace {

class BattlefieldTreasureTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57121}; }
    static BattlefieldTreasure::BattlefieldTreasureActivity& Event() {
        return *GetActivity<BattlefieldTreasure::BattlefieldTreasureActivity>();
    }
};

TEST_F(BattlefieldTreasureTest, HeGetsWhatHeChoseStageByStage) {
    EXPECT_TRUE(Event().Info.Bulb.Value());
    OpenEvent();
    Look("chest-empty");
    // Open now just asks for the pools, which is why the same button is pressed twice.
    Event().Model.ListTreasurePools.clear();  // as if they hadn't come
    Press("Choose Treasures");
    Run(1);
    Press("Choose Treasures");
    Run(1);
    Press("OK");
    EXPECT_TRUE(Sees("Choose more treasures: Materials"));
    Tap("itemPresenter/itempresenter", "Materials");
    Run(0.5);
    EXPECT_TRUE(Sees("Chosen: 1/15"));
    const Ref<BattlefieldTreasure::TreasurePoolModel> before = Event().Model.ListTreasurePools[0];
    Event().SendGetData();  // as when a pack is delivered
    // A different object in the first place shows that the new pools have come; only then does the
    // count below test that the pick was carried over.
    WaitUntil([&] { return Event().Model.ListTreasurePools[0] != before; });
    EXPECT_TRUE(Sees("Chosen: 1/15"));
    Look("chest-choice");
    // Starts after what is chosen, as selecting the tapped first treasure again would take it out.
    for (const Ref<BattlefieldTreasure::TreasurePoolModel>& pool : Event().Model.ListTreasurePools)
        for (int32_t i = pool->Chosen(); i < pool->Num; ++i)
            EXPECT_TRUE(pool->SelectTreasureItem(pool->ListItems[i]->TreasureId));
    EXPECT_FALSE(Event().Model.ListTreasurePools[0]->SelectTreasureItem(101));
    // The first OK is the window's own, the second answers the question that it brings up.
    Press("OK");
    Press("OK");
    Run(1);
    Look("chest-filled");

    Press("Open");
    Run(1);
    Look("chest-opened");
    CloseWindows();
    EXPECT_FALSE(Event().Info.Bulb.Value());
    Player().Server.RulesOfPacks().at(57121).Hear(Player(), {{"gold_doller", "2100"}});
    WaitUntil([] { return Event().Info.Bulb.Value(); });

    Relogin();
    EXPECT_TRUE(Event().Info.Bulb.Value());
    OpenEvent();
    EXPECT_TRUE(Sees("/ 6000"));
    Tap("mBox", "2,000");
    Run(1);
    CloseWindows();
    OpenEvent();
    EXPECT_EQ(std::ranges::count(Event().Model.ListMyItems, true, &BattlefieldTreasure::TreasureItemModel::Picked), 6);
    Look("chest-stages");
    Press("Ranking");
    Run(1);
    Look("chest-ranking");
}

}  // namespace
