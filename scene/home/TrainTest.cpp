/*
 * Checks what hangs on the home train and which look it wears. Each test changes the data behind
 * the train, calls CreateRender again and at once searches the new node tree for parts by name, so
 * the model must be in place when CreateRender returns. Then it runs the scene on and takes a
 * picture.
 */
#include "app/KelSystemManager.h"
#include "devserver/ServerTest.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/TrainGiftDataProvider.h"
#include "scene/home/HomeLayer.h"

namespace {

class TrainTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        KelGame::Instance()->EnterGame();
        ComeHome();
    }
    static HomeLayer& Home() { return *Scenes().Layer<HomeLayer>(); }
};

TEST_F(TrainTest, ItCarriesGiftsWhileTheyAreOnOffer) {
    TrainEntity& train = *Home().Train;
    auto gifts = [&] {
        int32_t shown = 0;
        for (const char* wagon : {"Dummy002GiftRoot", "Dummy003GiftRoot"})
            shown += train.Render()->Target()->FindDeep(wagon)->GetBelow<MeshRenderer>() != nullptr;
        return shown;
    };
    // The offer counts by its end time: 0 means none is on, and an end 100 seconds ahead outlasts
    // the 35.5 seconds run before the picture.
    TrainGiftDataProvider& offer = Systems().IAP()->TrainGiftDataProvider;
    offer.GiftEndTime = 0;
    train.CreateRender(Home().EntityParent);
    EXPECT_EQ(gifts(), 0);
    offer.GiftEndTime = TimeHelper::GetWorldTimestampInSec() + 100;
    train.CreateRender(Home().EntityParent);
    EXPECT_EQ(gifts(), 2);
    Run(35.5);  // until its round brings it into the picture
    Picture("gifts");
}

TEST_F(TrainTest, ItLooksAsItsPlayerChose) {
    TrainEntity& train = *Home().Train;
    auto isMountainRailway = [&] {
        train.CreateRender(Home().EntityParent);
        return train.Render()->Target()->FindDeep("plough") != nullptr;
    };
    Ptr<PlayerSystem> player = Systems().Player();
    EXPECT_FALSE(isMountainRailway());
    player->OwnPersonalDecoProvider.ParseInitData({});
    EXPECT_FALSE(isMountainRailway());
    // The second entry has an odd type and no dress flag. It must not keep the first one from
    // taking effect.
    player->OwnPersonalDecoProvider.ParseInitData(
        SFSObject::FromJson(R"({"all_borders": [{"id": "8100", "type": 7, "dress": true}, {"id": "1", "type": 99}]})"));
    EXPECT_TRUE(isMountainRailway());
    Run(35.5);
    Picture("mountainrailway");
}

}  // namespace
