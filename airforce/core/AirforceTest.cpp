/*
 * Plays the air force through against a development server: a test sends commands, lets time run,
 * and checks what the client then believes. Most of these tests end by logging in again and
 * comparing a text of the player's state from before and after, which shows whether the client's
 * own bookkeeping agrees with what the server has stored. Steps within a test build on one
 * another, so their order matters. The last test needs no player and checks plain calculations.
 */
#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/core/equipment/EquipAttributes.h"
#include "airforce/core/fittings/TetrisController.h"
#include "city/items/bag/BagItemMgr.h"
#include "devserver/PlayTest.h"
#include "effects/BuffParams.h"
#include "effects/GameEffectGeneralProvider.h"
#include "player/models/PlayerModel.h"

namespace {

// The settled player has planes 0 (level 8, one star) and 1 (two stars); equip-3 to equip-6 are of one series.
class AirforceTest : public PlayTest {
protected:
    static AirforceSystem& Air() { return *Systems().Airforce(); }
    static AirforceCommandControl& Ask() { return Air().CommandControl; }
    static Ref<AirplaneInfo> Plane(int32_t id) { return Air().AirplaneCtl().GetAirplaneInfo(id); }
    static Ref<AirplaneEquipInfo> Piece(const std::string& uuid) {
        return Air().EquipCtr.GetInfoForCurAirplaneEquipsDict(uuid);
    }
    // Without a plane no march is passed on, so the result is what counts at home, such as a
    // guard's effects. With one, the question is asked for a march that this plane joins.
    static double Effect(GameEffect effect, Ref<AirplaneInfo> marching = nullptr) {
        MarchTroopLoadParam march;
        march.Plane = marching;
        return Air().AirplaneCtl().GetEffectValue(effect, marching ? &march : nullptr).DoubleValue;
    }
    // The places are wrapped in an object because the array is taken out of it by key. An empty
    // text gives an empty board.
    static SFSArray Layout(const std::string& places) {
        return SFSObject::FromJson(R"({"l": [)" + places + "]}").GetSFSArray("l");
    }

    // Puts what the client knows into one text, so a single comparison covers it and a failure
    // shows both sides. What isn't listed here, such as marks of what is new, escapes the check
    // after a relogin. Planes and effects must also come in the same order both times.
    static std::string State() {
        CurrentPlayerModel& player = Me();
        std::string state = Format("gold {0} power {1} pieces {2}/{3} pilots {4} components {5}", player.Gold.Value(),
                                   player.PowerModel.EquipPower.Value(), Air().EquipCtr.MapCurAirplaneEquips().Count(),
                                   Air().AirforceDataProvider.MaxBagNum.Value(), Air().PilotCtl.Pilots.Count(),
                                   Air().PluginsCtl.DictAirforceComponets().Count());
        for (int32_t item :
             {210531, 210738, 210739, 210740, 210741, 210742, 211742, 211743, 211744, 211752, 211766, 214015})
            state += Format(" {0}x{1}", item, Bag().GetItemCount(item));
        for (const auto& plane : Air().AirplaneCtl().GetAirplanes())
            for (const auto& [effect, value] : PlaneEffects::GetAirplaneEffect(*plane))
                state += Format(" {0}:{1}={2:F3}", plane->Id, effect, value);
        return state;
    }
    // The first run lets open replies arrive before the state is noted. After the login the system
    // asks for its research with a delay, so the wait lasts until those needs are filled.
    static void ExpectTheSameAfterARelogin() {
        Run(1);
        const std::string before = State();
        Relogin();
        WaitUntil([] { return !Air().AfScienceDataProvider.AirScienceNeeds.IsEmpty(); });
        EXPECT_EQ(State(), before);
    }
};

TEST_F(AirforceTest, PlanesGrowAndTakePilots) {
    Ask().SendUpgradePlane(Plane(0), AIR_PLANE_UPGRADE_ITEM, 40);
    Run(1);
    EXPECT_EQ(Plane(0)->SyncInfo.Level.Value(), 10);
    EXPECT_TRUE(Sees("highest level"));
    Ask().SendUpgradeStar(Plane(0), {211743, 210740}, 0);
    Run(1);
    const int32_t attack = Plane(0)->PlaneAttrInfo.Value().Attack;
    // Level 10 adds 50 for each level: 1000 + 500 = 1500.
    EXPECT_EQ(attack, 1000 + 10 * 50);
    // Both pilots are sent to the same seat, so the second must push out the first: the plane
    // gains 300 once, and pilot-2 is free again.
    for (const char* pilot : {"pilot-2", "pilot-1"}) Air().PilotCtl.SendSetPilot(pilot, EnumPlaneType::Vampire, 0);
    Air().mAirforcePlayerPrefsControl.SetAirplaneChooseId("0", false);  // its reply brings the pilots anew
    Run(1);
    EXPECT_EQ(Plane(0)->PlaneAttrInfo.Value().Attack, attack + 300);
    EXPECT_EQ(Plane(0)->GetPilotInfoList(), RefList<PilotInfo>{Air().PilotCtl.GetPilotByUuid("pilot-1")});
    EXPECT_TRUE(Air().PilotCtl.GetPilotByUuid("pilot-2")->IsFree());
    EXPECT_EQ(Air().AirplaneCtl().GetMarchAirplane(), Plane(0));
    // The state is set by hand, without a march. The default plane is then busy, and the choice
    // must fall on plane 1.
    Plane(0)->SyncInfo.StateMarch.SetValue(EnumAirplaneMarchState::enMarching);
    EXPECT_EQ(Air().AirplaneCtl().GetMarchAirplane(), Plane(1));

    Ask().SendAirforceAssembleCommand("2");
    Ask().SendGetMyAirplaneListData(nullptr);
    Run(1);
    EXPECT_EQ(Air().mAirSupportControl.GetMyAirplaneInfoListV2().size(), 3u);
    EXPECT_EQ(Plane(2)->ListScienceSkill.Value().size(), 2u);
    EXPECT_FALSE(Plane(2)->GetEquipSlotInfoList().back()->IsUnlock.Value());
    ExpectTheSameAfterARelogin();
}

TEST_F(AirforceTest, APlaneOfWhichHeHasntHeardIsntSoldToHim) {
    // The plane is written straight into the server's data without a push, so the client can learn
    // of it only from the list that it asks for next.
    Player()["airPlanes"].Add({{"id", "2"}, {"level", 1}, {"star", 1}});
    Ask().SendGetMyAirplaneListData(nullptr);
    Run(1);
    EXPECT_TRUE(Plane(2));
    EXPECT_EQ(std::ranges::count(Air().mAirSupportControl.GetShopAirplaneInfoListV2(), 2, &AirplaneInfo::Id), 0);
}

TEST_F(AirforceTest, ABoughtPlaneIsHisAtOnce) {
    // The plane comes inside the push of the payment, and no list is requested afterwards. The
    // gold is sent unchanged.
    Player().Push("push.pay", {{"buy_gold_pack", true},
                               {"status", 0},
                               {"itemId", "plane-pack"},
                               {"gold", Me().Gold.Value()},
                               {"plane", DevValue{{"id", "2"}, {"level", 1}, {"star", 1}}}});
    Run(1);
    EXPECT_TRUE(Air().AirplaneCtl().IsMyAirplane(2));
}

TEST_F(AirforceTest, APlaneCountsAsAGuardOrOnAMarch) {
    const auto building = static_cast<GameEffect>(68);
    // Two pieces of one series are put on plane 1, which switches on the effect of the series.
    for (const char* uuid : {"equip-3", "equip-4"}) Ask().SendAirplaneChangeEquip(uuid, Piece(uuid)->Config->Pos, 1);
    Ask().SendBuildTetrisCommand(Layout(R"({"uuid": "component-1", "x": 3, "y": 3, "plane": 1})"), 1);
    Ask().SendAirforceScienceUpgradeCommand("1710100");
    Run(1);
    // 2 + 3.15 + 0.5 + 1.05 = 6.7. The two stars of plane 1 give the 5 percent.
    const double value = 2 + 3 * 1.05 + 0.5 + 1 * 1.05;  // piece, series, component, research; the star raises two
    EXPECT_NEAR(Effect(building, Plane(1)), value, 1e-4);
    // The plane neither guards nor marches here, so its effects mustn't leak into the total at
    // home.
    EXPECT_EQ(Effect(building), 0);
    Ask().SendAirplaneStationCommand("1", EnumAirplaneState::enGuardEconomicZone);
    Run(1);
    EXPECT_NEAR(Effect(building), value, 1e-4);
    EXPECT_EQ(Effect(GameEffect::ATK_PERCENT), 0);
    // At 100 the component's 0.5 doubles, and the total goes from 6.7 to 7.2. The second round
    // takes the bonus back, so the later checks start from the old value.
    for (const float more : {100.f, -100.f}) {  // what strengthens a guard's components counts from the next frame on
        GameEffects().AddEffectValue(GameEffect::STRENGTHEN_DEVELOPMENT_AIR_SCIENCE, more, GESourceType::None);
        Run(1);
        EXPECT_NEAR(Effect(building), more > 0 ? value + 0.5 : value, 1e-4);
    }

    Run(12);  // the toasts go
    Air().UIController.OpenAirplaneAttributesView(Plane(1), EnumShowAttrType::All);
    Run(1);
    Look("plane-attributes");
    EXPECT_TRUE(Sees("+0.5%"));
    Press("Components");
    EXPECT_FALSE(Sees("+0.5%"));
    ExpectTheSameAfterARelogin();

    bool wasRedrawn = false;
    // The subscription lives as long as this variable, so it must be kept until the reply to the
    // reset has arrived.
    const Disposable cell =
        Air().AfScienceDataProvider.GetAfScienceModelById(1710100)->RefreshModel.ObserveChange().Subscribe(
            [&] { wasRedrawn = true; });
    Ask().SendScienceResetCommand("1");
    // The piece moves to plane 0. Alone on plane 1, equip-3 no longer has the effect of the
    // series, and with the board emptied and the research reset only its own 2 remains.
    Ask().SendAirplaneChangeEquip("equip-4", 2, 0);
    Ask().SendBuildTetrisCommand(SFSArray(), 1);
    Run(1);
    EXPECT_TRUE(wasRedrawn);
    EXPECT_NEAR(Effect(building), 2, 1e-4);
    ExpectTheSameAfterARelogin();
}

TEST_F(AirforceTest, ClientAndServerAgreeOnWhoPays) {
    size_t prizes = 0;
    // Counts what the two ordinary draws hand over. The special draw below passes no callback and
    // isn't part of the sum.
    const auto count = [&](const ItemPresenterInfoList& cards, const std::string&) { prizes += cards.size(); };
    // The requests go out one after another with no time between them, so each is sent before the
    // client has had a frame to take in the earlier results.
    Ask().SendGetEquipsSellInfoCommand(nullptr);
    Ask().SendAirplaneEquipSaleCommand("", 1, true, count);
    Ask().SendAirplaneEquipSaleCommand("", 10, false, count);
    Ask().SendAirEquipsActivityLotteryCommand("", 1, nullptr);
    Ask().SendEquipStoreBuyCommand("1311", 2, 100);
    Ask().SendBuyEquipSpaceCommand();
    Ask().SendApEquipStrengthenCommand("equip-3", "", 30);
    Ask().SendAirplaneEquipIdentifyCommand("equip-3");
    Ask().SendAirplaneEquipResetIdentifyCommand("equip-3");
    Ask().SendAirplaneEquipNewToolRefineCommand("equip-3");
    Ask().SendResolveAirForceEquipBatchCommand({"equip-13", "equip-14"}, false, nullptr);
    Ask().SendResolveAirForceComponetBatchCommand({"component-1", "component-2", "component-3", "component-4"});
    Ask().SendScienceTrainCommand();
    Run(2);
    // One card from the first draw and ten from the second make 11, and the pilot makes 12.
    EXPECT_EQ(prizes, 12u);  // and a pilot
    EXPECT_EQ(Air().AfEquipsSellControll.ListLotteryModel.at(0)->LotteryRewardPool.size(), 24u);
    EXPECT_GT(Air().AirforceDataProvider.AirforceEquipFreeLotteryTimeLeft.Value(), 0);
    EXPECT_EQ(Air().AfScienceDataProvider.AirforceChance.Value(), 4);
    // The request above names 30, but the piece stands at 20 afterwards.
    EXPECT_EQ(Piece("equip-3")->StrengthenLevel.Value(), 20);
    EXPECT_EQ(Piece("equip-3")->RefineLevel.Value(), 1);
    EXPECT_EQ(Piece("equip-3")->GetIdentifyEffects().size(), 1u);
    ExpectTheSameAfterARelogin();
    // The marks are checked after the relogin because State() doesn't contain them. The sum is 15,
    // and equip-3, which was there before, has none.
    EXPECT_EQ(Air().AfNewMapMgr.NewHeroCount.Value(), 11 + 1 + 2 + 1);  // drawn, special draw, bought, fused
    EXPECT_FALSE(Piece("equip-3")->IsNewFlag.Value());
}

TEST_F(AirforceTest, WhatTheRepliesOfALostLineWouldHaveToldIsKnownOnceItIsBack) {
    Ask().SendBuildTetrisCommand(Layout(R"({"uuid": "component-1", "x": 3, "y": 3, "plane": 1})"), 1);
    Run(1);
    const size_t pieces = Air().EquipCtr.MapCurAirplaneEquips().Count();
    // These three requests get no reply, and the line drops on the draw that follows. Their
    // results can reach the client only through the next login.
    for (const char* request : {"airforce.build.tetris", "puton.air.force.equips", "buy.air.force.equip.space"})
        Server->Answer(request, {.times = 0});
    Server->Answer("air.equips.lottery", {.drop = "unknown"});
    Ask().SendBuildTetrisCommand(SFSArray(), 1);
    Ask().SendAirplaneChangeEquip("equip-1", 0, -1);
    Ask().SendBuyEquipSpaceCommand();
    Ask().SendAirplaneEquipSaleCommand("", 10, false, nullptr);
    // Ten more pieces are the sign that the data of the new login has been read. The relogin after
    // it then shows whether anything else was left stale.
    WaitUntil([&] { return Air().EquipCtr.MapCurAirplaneEquips().Count() == pieces + 10; });
    ExpectTheSameAfterARelogin();
}

TEST_F(AirforceTest, PilotsStayInTheirSeatsThoughOnlyThePlanesTellThem) {
    Ask().SendUpgradePlane(Plane(0), AIR_PLANE_UPGRADE_ITEM, 40);
    Run(1);
    Ask().SendUpgradeStar(Plane(0), {211743, 210740}, 0);  // which opens the seat
    Run(1);
    Air().PilotCtl.SendSetPilot("pilot-1", EnumPlaneType::Vampire, 0);
    Run(1);
    // From here on a login tells only who the pilots are, not where they sit, so the seats must be
    // worked out from the planes.
    Server->On("login", [](DevPlayer& player, const DevValue&) {
        for (DevValue& pilot : player["pilots"]) pilot = pilot.Only({"uuid", "spec_id"});
    });
    // The line is cut to force a new login, as the changed reply has no effect before one.
    Server->Drop("unknown");
    Run(5);
    // Looked up only after the login, which may have replaced the objects held before it.
    const Ref<PilotInfo> pilot = Air().PilotCtl.GetPilotByUuid("pilot-1");
    EXPECT_EQ(Plane(0)->GetPilotInfoList(), RefList<PilotInfo>{pilot});
    EXPECT_FALSE(pilot->IsFree());
}

TEST_F(AirforceTest, RefiningAndRoomAreAskedFor) {
    Ask().SendApEquipStrengthenCommand("equip-7", "", 20);
    Run(8);
    Air().UIController.OpenAfEquipRefineView(Piece("equip-7"));
    Run(1);
    Look("refine-picker");
    // Nothing has been picked yet, so confirming must give a hint instead of sending a request.
    Tap("mBtnConfirmIcon");
    EXPECT_TRUE(Sees("Choose something first."));
    CloseWindows();
    Ask().SendAirplaneEquipRefineCommand({"equip-8"}, "equip-7");

    // The limit is lowered by hand to make the bag full. The check then fails and offers more
    // room, and passes once that is bought.
    Air().AirforceDataProvider.MaxBagNum.SetValue(13);
    Run(8);
    // The piece given for refining has been used up.
    EXPECT_FALSE(Piece("equip-8"));
    EXPECT_FALSE(Air().AirforceDataProvider.CheckEquipBagNum());
    Press("Buy room");
    Look("equipment-room");
    Press("100");
    EXPECT_TRUE(Air().AirforceDataProvider.CheckEquipBagNum());
    Gallery({{"air-science-levels", [] {
                  Air().UIController.OpenAfScienceMoreInfoView(
                      Air().AfScienceDataProvider.GetAfScienceModelById(1700100));
              }}});
}

TEST_F(AirforceTest, CoresAndTrialPlanes) {
    PlayAs("veteran");
    Ask().SendActiveCore(Plane(0), "1", {211744});
    Ask().SendUpgradeCore(Plane(0), "1", AIR_PLANE_UPGRADE_CORE_ITEM, 3);
    Run(1);
    const AirplaneCoreInfo& core = Plane(0)->CoreInfos[0];
    EXPECT_EQ(std::pair(core.CoreLv, core.Exp), std::pair(2, 50));
    // The core has 50, and 449 more make 499, one short of the next level. With 450 it reaches
    // 500, and the level after that needs 1250.
    EXPECT_EQ(core.GetLvFromAddExp(449), 0);
    EXPECT_EQ(core.GetUpgradeLevelWithAddExp(450).MaxNeedExp, 1250);
    // The result is the number of levels gained, not the level reached: from level 2 a huge amount
    // gives 8 more and stops there.
    EXPECT_EQ(core.GetLvFromAddExp(1'000'000), 8);

    const auto trial = Air().AfLimitTimeExperienceCtrl.AddLimitTimeAirplane(
        DevValue{{"disappear_time", Server->Now() + 60'000},
                 {"airPlanes", {{"id", 1005}, {"level", 1}}},
                 {"airForceEquips", DevValue::List({{{"id", "1331"}, {"uuid", "lent"}, {"pos", 1}, {"s_level", 10}}})}}
            .ToObject());
    // The lent plane and its piece count on a march, 6 + 1.05 = 7.05, though neither enters the
    // lists of what the player owns.
    EXPECT_NEAR(Effect(GameEffect::ATK_PERCENT, trial), 4 * 1.5 + 1.05, 1e-4);
    EXPECT_FALSE(Plane(5) || Piece("lent"));
    // The data says 1005, but the plane on trial is found under "5".
    EXPECT_TRUE(Air().AfLimitTimeExperienceCtrl.GetExperienceAirplaneInfo("5"));
    // The trial ends 60'000 milliseconds after it was given, so 61 seconds take it just past its
    // end.
    Skip(61);
    EXPECT_FALSE(Air().AfLimitTimeExperienceCtrl.GetExperienceAirplaneInfo("5"));
}

TEST(AirforceRulesTest, ShapesAndSeriesSteps) {
    // Three cells of a two by two box are filled, yet four borders come back, so the gap is among
    // the results too.
    const auto cells = TetrisShape{2, 2, {{1, 1}, {2, 1}, {2, 2}}}.Cells();
    std::string borders;
    for (const auto& cell : cells) borders += Format("{0} {1};", cell.bgAdjace.Sprite, cell.bgAdjace.Angle);
    EXPECT_EQ(borders, "tetris_insert_u 180;tetris_insert 0;tetris_insert_d_r 270;tetris_insert_u 270;");
    // The middle of a box of 4 by 2 lies at 2.5 and 1.5. That puts the first cell 1.5 to the left
    // and, as y points up, 0.5 above it.
    EXPECT_EQ(TetrisController::_DIS(1, 1, 4, 2), (Vector2{-1.5f, 0.5f}));

    using enum GameEffect;
    // The star's half turns 1000 troops a step into 1000 / 1.5, rounded down to 666, but raises an
    // ordinary 10 to 15.
    EXPECT_EQ(EquipAttributes::GetSerieNumToEffectDict({{IN_HOME_DEFEND_EFFECT, 1000}, {ATK_PERCENT, 10}}, 0.5f, 1),
              (AfEffects{{IN_HOME_DEFEND_EFFECT, 666}, {ATK_PERCENT, 15}}));
    // 5500 troops fill five steps of 1000 at 20 percent each, and the half step is lost.
    EXPECT_EQ(AirforceSpec::GetTroopStepValue(IN_HOME_ATTACK_EFFECT, 1000, 5500), 100);
    EXPECT_EQ(AirforceSpec::GetTroopStepValue(IN_HOME_HP_EFFECT, 0, 0), 200);
}

}  // namespace
