/*
 * Plays the event against a test server that is given this one activity before login. The tests
 * spend gold, open the event's page, press through it as the player would, and then read score,
 * coins and rank from the activity's own models.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/servicecenter/ServiceCenterActivity.h"
#include "devserver/PlayTest.h"

namespace {

class ServiceCenterTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57063}; }
    static ServiceCenter::ServiceCenterActivity& Event() {
        return *GetActivity<ServiceCenter::ServiceCenterActivity>();
    }
};

// The two payments make 395 + 5 = 400 points and 40 coins, and one purchase for 30 leaves 10.
TEST_F(ServiceCenterTest, GoldThatHeSpendsBringsPointsAndCoinsForItsStore) {
    for (int gold : {395, 5}) Player().Take({{EnumRewardType::R_GOLD, gold}});
    Relogin();
    OpenEvent();
    EXPECT_EQ(Event().InfoModel.Score, 400);
    Look("servicecenter-points");
    ScrollTo("Spend one gold");
    Press("Rank");
    Look("servicecenter-ranks");
    Press("Kingdoms");
    Look("servicecenter-servers");
    Press("Store");
    EXPECT_EQ(Event().StoreModel->CoCoin.Value(), 40);
    Look("servicecenter-store");
    Press("30");
    Tap("BuyCustomButton");
    Run(1);
    EXPECT_EQ(Event().StoreModel->CoCoin.Value(), 10);
    EXPECT_EQ(Event().StoreModel->StoreInfos.front()->Rewards.front()->MaxBuyCount, 4);
    ScrollTo("400/2.0K");
}

TEST_F(ServiceCenterTest, APlaceThatWasVacantAtHisLastVisitIsHisNow) {
    Player().Take({{EnumRewardType::R_GOLD, 400}});
    OpenEvent();
    const auto& ranks = Event().RankModel.RankRewards;
    const int32_t rank = ranks.SelfModel->Rank;
    ASSERT_GT(rank, 0);
    CloseWindows();
    // Places count from 1 and the list from 0, hence the check above that he has a rank. Emptying
    // his place imitates an earlier visit at which nobody held it.
    ranks.FinalRankRewards.Items()[rank - 1]->RankRewardModel = nullptr;
    OpenEvent();
    EXPECT_EQ(ranks.SelfModel->Rank, rank);
}

}  // namespace
