/*
 * Plays the windows where towers gain stars and where chips are drawn, mounted and fed, then
 * checks the client's models, the effects, the battle's save and the requests that were sent.
 * Buttons and labels are found by their texts, so each step depends on the window that the
 * previous one left open. Run and Skip let time pass between an action and its check. Some tests
 * log in again or lose an answer, to see that the state comes back from the server.
 */
#include "config/types/GuideTarget.h"
#include "devserver/PlayTest.h"
#include "effects/BuffComputationSystem.h"
#include "login/LoginSystem.h"
#include "player/models/PlayerModel.h"
#include "scene/core/SceneTypes.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/towers/Tower.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "towerdefence/system/TDChipCtrl.h"
#include "towerdefence/system/TDShopCtrl.h"
#include "ui/core/UIGuide.h"

namespace {

class TowerCityTest : public PlayTest {
protected:
    static TDSystem& Towers() { return *Systems().TDSys(); }
    // The sum over all sources of the effect, so a test that expects one chip's exact value needs
    // an effect that nothing else adds to.
    static double Effect(int32_t id) {
        return Systems().BuffComputation()->SumAllGameEffect(static_cast<GameEffect>(id)).GetSumValue_Double();
    }
    static void OpenGunBase() {
        Towers().OpenTowerBaseMainView(EnumBuildingType::TD_TOWER1, "b31");
        Run(0.5);
    }
    static bool IsGuideTarget(Idientify_Index_Enum index) { return !UIGuideContainer::GetUIButton(index).empty(); }
};

TEST_F(TowerCityTest, AStarUnlocksATowerThatTakesThePlaceOfThoseInBattle) {
    EXPECT_EQ(Towers().TowerDataProvider->GetTowerDamage(1001, 5), 13)
        << "as in a normal battle, with its stars' bonus";
    TapBuilding(EnumBuildingType::TD_TOWER1);
    Tap("Button", "Towers");
    Look("tdc-base");
    EXPECT_TRUE(
        UIGuideContainer::GetUIButton(Idientify_Index_Enum::Towerbaseitem_6030).at(1).EqualsName("TowerBaseItem_2"));
    Tap("TowerBaseItem_2/BG");
    EXPECT_TRUE(Sees("once the Machine Gun has 2"));
    Press("OK");

    Tap("TowerBaseItem_1/BG");
    Look("tdc-star");
    EXPECT_TRUE(IsGuideTarget(Idientify_Index_Enum::Towerbasestarview_3090) &&
                IsGuideTarget(Idientify_Index_Enum::Towerbasestarview_6060));
    Press("Add a star");
    EXPECT_TRUE(Sees("2/6"));
    Press("Add a star");
    EXPECT_TRUE(Sees("You lack cards"));
    // The second press was turned down without asking the server: only the first star was sent.
    EXPECT_EQ(AllSent("building.ability.star.up").size(), 1u);
    Press("OK");
    Towers().OpenTDShopView();
    Run(0.5);
    // The 2 cards left and these 4 make the 6 that the next star needs.
    Player().Give({DevReward::Goods(216111, 4)});
    Player().PushItem(216111);
    Run(0.5);
    PressBack();
    EXPECT_TRUE(Sees("6/6")) << "cards that he drew in the shop";
    PressBack();
    Tap("TowerBaseItem_2/BG");
    Press("Use");
    EXPECT_TRUE(Sees("In use"));

    // A push reaches the window that is open, and the base's bonus follows.
    const double before = Effect(53);
    // This changes the server's own record, not a copy for the push, so the 3 stars outlast the
    // login below and reach the battle as those of tower 1002.
    DevValue& base = Player()["building_ability"].Get("b_id", 443000);
    base["abilities"].At(1)["star"] = 3;
    Player().Push("push.building.ability", base);
    Run(0.5);
    EXPECT_TRUE(Sees("0/8"));
    EXPECT_EQ(Effect(53), before + 2);

    CloseWindows();
    Towers().OpenTowerCenterMainView(EnumBuildingType::ASSEMBLY_PLANT, "b32");
    Run(3);
    Look("tdc-centre");
    EXPECT_TRUE(IsGuideTarget(Idientify_Index_Enum::Towerbuildingupstarmainview_2080));
    Press("Add a star");
    EXPECT_TRUE(Sees("begin at level 2"));

    Relogin();
    Towers().EnterTowerGame(false);
    Arrive(SceneType::TDBattle);
    Run(4);
    Look("tdc-twin-guns");
    // Counts the towers in battle of one kind: all places of the replaced 1001 must have gone to
    // 1002.
    const auto onTheMap = [](int32_t kind) {
        return std::ranges::count(TD::Tower::GetTowers(), kind,
                                  [](const auto& tower) { return tower->GetActorBeanId(); });
    };
    EXPECT_EQ(onTheMap(1001), 0);
    EXPECT_EQ(onTheMap(1002), 3);
    const SaveData& save = Towers().BattleDataManager->GetBattleDataFromKel();
    EXPECT_EQ(save.m_CardData.m_TowerLevelInfo.Get(1002).m_Star, 3);
    EXPECT_EQ(save.m_TowerResearch.m_TowerBuildLevel, 2);
}

TEST_F(TowerCityTest, AStarWhoseAnswerWasLostWithTheLineShowsOnceItIsBack) {
    TDBuildingDataProvider& bases = *Towers().BuildingDataProvider;
    // Held across the lost connection, so the wait ends only if this same object gets the new
    // star, not a fresh one in its place.
    const Ptr<TowerItemInfo> gun = bases.FindTowerItem(1001);
    const int32_t before = gun->CurStar;
    Server->Answer("building.ability.star.up", {.drop = "unknown"});
    bases.TowerItemUpStar(EnumBuildingType::TD_TOWER1, "b31", 1001, nullptr);
    WaitUntil([&] { return gun->CurStar == before + 1; });
}

TEST_F(TowerCityTest, AFreeDrawWhoseAnswerWasLostWithTheLineIsNotOfferedAgain) {
    Towers().OpenTDShopView();
    Run(0.5);
    Server->Answer("td.lottery.random", {.drop = "unknown"});
    Press("Free draw", "Chip Crate");
    // Looks the pool up anew each time, as the list may be filled again while the line comes back.
    WaitUntil([] { return !Towers().TDShopCtrl->DataList.at(2)->CanFreeLottery(); });
}

TEST_F(TowerCityTest, ChipsAreDrawnMountedAndFed) {
    OpenGunBase();
    Press("Chips");
    Tap(NodeNamed("ChipList")->Child(0));
    EXPECT_TRUE(Sees("You have no free chip for this base."));
    Press("OK");
    CloseWindows();
    Towers().OpenTDShopView();
    Run(0.5);
    Look("tdc-shop");
    EXPECT_TRUE(IsGuideTarget(Idientify_Index_Enum::Tdshopcell_7030));
    Press("Prizes", "Chip Crate");
    Look("tdc-prizes");
    PressBack();
    EXPECT_TRUE(Towers().TDChipCtrl->ModelDict.IsEmpty());

    const int64_t gold = Player().Gold();
    Press("Free draw", "Chip Crate");
    Run(1);
    Look("tdc-won");
    PressBack();
    // A paid draw asks first, hence the OK, and its prizes cover the shop until PressBack. Three
    // draws at 50 gold make the 150 below, and with the free one they count 4 towards the jackpot.
    for (int paid = 0; paid < 3; ++paid) {
        Press("Draw x1", "Chip Crate");
        Press("OK");
        Run(1);
        PressBack();
    }
    EXPECT_EQ(Me().Gold.Value(), gold - 150);
    EXPECT_TRUE(Sees("4/10") && Sees("Free in 23:59"));
    Look("tdc-shop-drawn");
    CloseWindows();

    OpenGunBase();
    Press("Chips");
    Tap(NodeNamed("ChipList")->Child(2));
    EXPECT_TRUE(Sees("opens at building level 12"));
    Press("OK");
    Tap(NodeNamed("ChipList")->Child(0));
    Tap("CardPos1/Card");
    Look("tdc-change");
    Press("Confirm");
    Look("tdc-chips");
    // Positions on a building count from 1, the children of the list from 0: this is the chip that
    // was put into Child(0).
    const Ref<TDChipModel> chip = Towers().TDChipCtrl->GetChipsOnBuilding(EnumBuildingType::TD_TOWER1).Get(1);
    ASSERT_TRUE(chip);
    const auto effect = static_cast<int32_t>(chip->MainEffect.Id);
    EXPECT_EQ(Effect(effect), chip->MainEffect.Params.back());
    // The text has a per cent sign of its own after the number. The description must end with the
    // sign and the closing tag, so one more sign behind the tag would fail.
    constexpr auto construction = static_cast<GameEffect>(68);  // "Construction speed +{0}%"
    EXPECT_THAT(chip->GetEffectDesc({construction, {10}}), testing::EndsWith("%</color>")) << "one per cent sign";

    Tap(NodeNamed("ChipList")->Child(0));
    Look("tdc-chip");
    Press("Strengthen");
    // The guide's list may also hold cards of other windows, so only the visible ones of this list
    // are tapped. All of them are fed, which leaves the mounted chip as the only one after the
    // login.
    for (const ButtonAndParents& card : UIGuideContainer::GetLongPress(Idientify_Index_Enum::Itempresenter_4130000))
        if (card.EqualsName("mChipList") && card.Root->IsActiveInTree()) Tap(card.Root);
    Look("tdc-feed");
    Press("Feed");
    EXPECT_TRUE(Sees("No free chips"));
    const double grown = Effect(effect);
    EXPECT_GT(grown, chip->MainEffect.Params.back());

    Relogin();
    EXPECT_EQ(Towers().TDChipCtrl->ModelDict.Count(), 1u);
    EXPECT_EQ(Effect(effect), grown);
    // Total experience, level, and what remains within the level: 19 is still level 1, 20 starts
    // level 2 with nothing left over, and 1105 is 5 into level 10, which starts at 1100.
    for (auto [exp, level, rest] : {std::tuple{19, 1, 19}, {20, 2, 0}, {1105, 10, 5}}) {
        EXPECT_EQ(TDChipModel::GetLvByExp(exp), level);
        EXPECT_EQ(TDChipModel::GetDisplayExpByTotalExp(exp), rest);
    }
}

TEST_F(TowerCityTest, ABasesLevelAndChipsStrengthenItsTowers) {
    // Hands the chip straight to the client, without a draw. Its 20 per cent become the 2000
    // ten-thousandths beside the base's 1600. Its 100 per cent of speed become 5000, not 10000:
    // twice as fast means half the time between shots.
    Towers().TDChipCtrl->HandleNewChip(SFSObject::FromJson(R"({
        "uuid": "c", "building_id": 443000, "pos": 1, "main_effect": 3000, "param1": "20", "sub_effect": 3002, "param2": "100"})"));
    Towers().BattleDataManager->StrengthenTowers();
    const Save_MasterTower& master = Towers().BattleDataManager->GetBattleDataFromKel().m_MasterTower;
    EXPECT_EQ(master.m_AddAtk.Get(TD::Family::MachineGun), 1600 + 2000);  // level 8
    EXPECT_EQ(master.m_AddSpeed.Get(TD::Family::MachineGun), 5000) << "twice as fast";
    // The chip sits on the machine guns' base, so another family gets nothing from it.
    EXPECT_EQ(master.m_AddSpeed.Get(TD::Family::Cannon), 0);
}

TEST_F(TowerCityTest, TicketsPayUntilTheFreeDrawComesBack) {
    Towers().OpenTDShopView();
    Press("Free draw", "Supply Crate");
    Run(1);
    PressBack();
    for (int paid = 0; paid < 2; ++paid) {
        Press("Draw x1", "Supply Crate");
        Press("OK");
        Run(1);
        PressBack();
    }
    Press("Draw x1", "Supply Crate");
    EXPECT_TRUE(Sees("You don't have enough of this item"));
    Press("OK");
    // One free draw and two with tickets; the one he couldn't pay for was never sent.
    EXPECT_EQ(AllSent("td.lottery.random").size(), 3u);

    // 14360 + 42 = 14402 seconds, just past the 14400 of four hours, so the free draw falls due
    // while frames are running.
    Skip(14360);  // nearly the four hours until then; the page mustn't ask in each frame of the rest
    Run(42);
    EXPECT_LE(AllSent("td.lottery.panel").size(), 2u);
    Press("Free draw", "Supply Crate");
    // One free, two paid and one free again: the count goes on across both kinds.
    EXPECT_EQ(Towers().TDShopCtrl->DataList.at(0)->CurLotteryCount, 4);
}

TEST_F(TowerCityTest, ABasesPushCountsOnceAfterAMoveToAnotherServer) {
    LoginSystem::Relogin(ShowLoadingView | QuickCrossingServer, EnumLoginJumpTarget::Home, "moved");
    // Without this wait ComeHome could find the old home still there and return before the move
    // has begun.
    WaitUntil([] { return !IsHome(); });
    ComeHome();
    Run(1);
    int told = 0;
    const Disposable watch = Towers().BuildingDataProvider->RefreshTowerStatus.Subscribe([&] { ++told; });
    // The data is unchanged, yet it must be told once. A subscription left over from before the
    // move would make it twice.
    Player().Push("push.building.ability", Player()["building_ability"].Get("b_id", 443000));
    Run(0.5);
    EXPECT_EQ(told, 1);
}

}  // namespace
