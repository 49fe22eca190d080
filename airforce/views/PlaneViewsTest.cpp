/*
 * Plays the planes' windows as a player would, by taps and typed amounts, against a development
 * server, and then checks the texts, the commands sent and the data on both sides. Player() gives
 * the server's record, while Air() and Plane() read the client's state, so several tests compare
 * the two. A change made directly in Player() reaches the client only later, often through
 * Relogin, which also shows whether a change was really kept. The expected numbers rest on the
 * prepared players, so a change to their data can break tests here.
 */
#include "airforce/views/AirplaneChangeView.h"
#include "airforce/views/AirplaneInfoViews.h"
#include "airforce/views/AirplaneScienceSkillListView.h"
#include "airforce/views/PilotViews.h"
#include "airforce/views/PlaneViewParts.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "config/types/BuildingType.h"
#include "devserver/PlayTest.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "effects/BuffParams.h"
#include "login/LoginSystem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/alerts/UIAlertBody.h"

namespace {

// The settled player has the Vampire at level 8 with one star, and the Night Hawk with two.
class PlaneViewsTest : public PlayTest {
protected:
    static AirforceSystem& Air() { return PlaneViews::Air(); }
    static Ref<AirplaneInfo> Plane(int32_t id) { return Air().AirplaneCtl().GetAirplaneInfo(id); }

    static void OpenPlane(int32_t id) {
        Air().UIController.OpenAirplaneInfoView(Plane(id));
        Run(0.5);
    }
    static void LookCalmly(const std::string& name) {
        Run(8);  // the toasts go
        Look(name);
    }
    // Needs the research tree on top. It closes the research again at the end, so that the next
    // name can be pressed in the tree.
    static void Research(const char* name, int levels) {
        Press(name);
        for (int i = 0; i < levels; ++i) Tap("m_upBtn");
        PressBack();
    }
};

TEST_F(PlaneViewsTest, APlaneRisesAndTakesAPilot) {
    TapBuilding(EnumBuildingType::AIRPORT_TERMINAL);
    Tap("AirForce");
    LookCalmly("planes");
    Tap("AirIcon", "Vampire");
    LookCalmly("plane");
    Tap("NodeButton");
    EXPECT_FALSE(TopAlertBody());  // no seat is open yet

    Press("Improve");
    Tap("BtnUpLevel");
    // No amount has been chosen yet, so the tap must not send anything.
    EXPECT_TRUE(AllSent("level.up.plane").empty());
    Tap("mContainer");
    Type("60\n");
    LookCalmly("level-up");
    Tap("BtnUpLevel");
    EXPECT_TRUE(Sees("Give the plane another star first."));
    PressBack();  // it took only what it needed
    // The 60 typed above were more than needed: from level 8 the plane rises to 10 and stops there
    // until it has another star.
    EXPECT_EQ(Plane(0)->SyncInfo.Level.Value(), 10);
    EXPECT_TRUE(Sees(Format("0/{0}", Owned(AIR_PLANE_UPGRADE_ITEM))));

    Press("Stars");
    LookCalmly("star-up");
    Tap("ExchangeBtn");
    Tap("BtnUpStar");
    // Compares the stars and the items left as one pair, so that a failure prints both values. The
    // plane began with one star.
    EXPECT_EQ(std::pair(Plane(0)->SyncInfo.Star.Value(), Owned(211743)), std::pair(2, 12));
    PressBack();
    // The second star has opened a seat; before it, the tap on the seat did nothing.
    EXPECT_TRUE(SeesNode("SprAdd"));
    Look("plane-free-seat");

    // The seats have no names of their own, so this walks to the first panel, its first seat and
    // that seat's button. Another panel placed above the seats would break the path.
    Tap(NodeNamed("NodeCenter/Viewport/Content")->Child(0)->Find("NodeCenter")->Child(0)->Find("NodeButton"));
    Tap(NodeNamed("EquipItemScrollView")->GetBelow<TableView>()->GetCellByIndex(0)->Find("NodeButton"));
    LookCalmly("pilot-change");
    Tap("m_btnConfirm");
    Tap("BtnClue");
    Look("crews");
    PressBack();
    Tap(NodeNamed("airplaneequiplistcell")->Child(0));
    EXPECT_TRUE(TopAlertBody());
    PressBack();
    Press("Skills");
    Look("plane-skills");
    Tap("BtnAirForceChip");
    EXPECT_TRUE(TopAlertBody());

    // Remembered with the pilot seated and the research page visited, so that the login below must
    // bring back the same power.
    const int32_t power = Plane(0)->SyncInfo.AirplanePower.Value();
    Relogin();
    EXPECT_EQ(Plane(0)->GetPilotInfoList().size(), 1u);
    EXPECT_EQ(Plane(0)->SyncInfo.AirplanePower.Value(), power);
}

TEST_F(PlaneViewsTest, ResearchIsTrainedForUsedAndReset) {
    OpenPlane(0);
    Tap("BtnAirforceTech");
    Tap("mBtnTrain");
    Look("training");
    Run(2);
    // Read after the training and before anything is spent. The reset at the end of the test has
    // to bring back exactly this text.
    const std::string points = TextOf("mLblTrainPoint");
    EXPECT_NE(points, "1500");

    Press("Wood output");
    Look("research-locked");
    Tap("m_upBtn");
    // A locked research may be opened and read, but its button must not send the command.
    EXPECT_TRUE(AllSent("airforce.science.unlock").empty());
    PressBack();
    // The order matters: Wood output was still locked above, and is tried again only after
    // Construction speed has got its levels.
    for (const char* name : {"Construction speed", "Wood output", "Troop defence"}) Research(name, 2);
    Research("Lightning march", 1);
    // Learning the active skill is not enough. It must not count among the plane's effects before
    // it is used.
    EXPECT_FALSE(PlaneEffects::GetAirplaneEffect(*Plane(0)).contains(GameEffect::AIR_ACTIVE_SKILL_MARCH_LIGHTNING));
    LookCalmly("tree");
    EXPECT_TRUE(Sees("2/10"));

    AirplaneScienceSkillListView::Open();
    Press("Lightning march");
    Tap("mBtnConfirm");
    LookCalmly("active-skills");
    EXPECT_TRUE(Sees("Time left"));
    Tap("mBtnConfirm");
    // The first tap on the button started the skill. The second came while it was running and must
    // not start it again, so there is one command in all.
    EXPECT_EQ(AllSent("airforce.use.active.skill").size(), 1u);
    const int64_t home = Player()["world"]["point"].Long();
    // The server's march takes 25,000 ms, which is 25 seconds, the same 25 that the client's
    // effect value has to give below.
    EXPECT_EQ(DevMarches::TravelMs(Player(), home, home + 200, /*pace=*/1), 25'000);
    MarchTroopLoadParam march;
    // The empty reference stands for a march without a plane: the running skill must count there
    // just as it does with plane 0.
    for (const Ref<AirplaneInfo>& plane : {Ref<AirplaneInfo>(), Plane(0)}) {  // so the march's page says, too
        march.Plane = plane;
        EXPECT_EQ(Air().AirplaneCtl().GetEffectValue(GameEffect::AIR_ACTIVE_SKILL_MARCH_LIGHTNING, &march).DoubleValue,
                  25);
    }
    PressBack();

    UIManager::GetTopActionBarView()->OnCLickedResetItem();
    Press(Lang::GetString("confirm"));
    Run(3);
    EXPECT_FALSE(Sees("2/10"));
    EXPECT_EQ(TextOf("mLblTrainPoint"), points);
}

TEST_F(PlaneViewsTest, AGuardWorksUntilItLeaves) {
    // Sums the effect anew at each call, so that the values before, during and after guard duty
    // can be compared.
    const auto buildingSpeed = [] {
        return Systems().BuffComputation()->SumAllGameEffect(GameEffect{68}).FloatValue();
    };
    Air().CommandControl.SendAirforceScienceUpgradeCommand("1710100");
    Air().UIController.OpenAirplaneShowView();
    Tap("NodeChooseTroop", "Night Hawk");
    EXPECT_EQ(Air().AirplaneCtl().GetMarchAirplane(), Plane(1));

    const float before = buildingSpeed();
    Press("Guards");
    Tap("NodeButton", "Economic zone");
    EXPECT_TRUE(Sees("Tap one below"));
    Press("Vampire");
    // The hint depends on the plane picked: it shows for the Vampire and must go once the Night
    // Hawk is picked instead.
    EXPECT_TRUE(Sees("It gives nothing here yet."));
    Press("Night Hawk");
    EXPECT_FALSE(Sees("It gives nothing here yet."));
    LookCalmly("plane-change");
    Tap("m_btnConfirm");
    EXPECT_GT(buildingSpeed(), before);
    Tap("mNodeCheckBox", "Economic zone");
    EXPECT_EQ(Air().AirplaneCtl().ShowPlaneId.Value(), 1);
    LookCalmly("guards");

    // Opens the same zone again and confirms with its guard still in place, which takes the guard
    // away. The speed must then be exactly what it was at first.
    Tap("NodeButton", "Economic zone");
    Tap("m_btnConfirm");
    EXPECT_EQ(buildingSpeed(), before);
    EXPECT_FALSE(Sees("Power"));
}

TEST_F(PlaneViewsTest, TheCityShowsTheChosenPlaneAlsoAfterAMove) {
    Air().CommandControl.SendAirplaneShowCommand("1");
    Run(1);
    LoginSystem::Relogin(ShowLoadingView | QuickCrossingServer, EnumLoginJumpTarget::Home, "moved");
    // The old city may still be up just after the login call. Waiting until it is gone keeps
    // ComeHome from taking it for the new one.
    WaitUntil([] { return !IsHome(); });
    ComeHome();
    EXPECT_EQ(Air().AirplaneCtl().ShowPlaneId.Value(), 1);
}

TEST_F(PlaneViewsTest, TheServerCountsTheGuardAsTheClientDoes) {
    AirforceCommandControl& ask = Air().CommandControl;
    // Plane 1 gets something from each of several sources, namely research, equipment and a
    // component, so that the comparison below covers how both sides add them up.
    ask.SendAirforceScienceUpgradeCommand("1710100");
    ask.SendApEquipStrengthenCommand("equip-3", "", 10);
    ask.SendAirplaneEquipIdentifyCommand("equip-3");
    ask.SendAirplaneChangeEquip("equip-3", 1, 1);
    ask.SendAirplaneChangeEquip("equip-4", 2, 1);
    ask.SendBuildTetrisCommand(
        SFSObject::FromJson(R"({"l": [{"uuid": "component-1", "x": 3, "y": 3, "plane": 1}]})").GetSFSArray("l"), 1);
    // Guard duty comes first and docking second, so the second round also shows that the effect
    // ends. On guard the check reads true == true, docked false == false.
    for (const auto state : {EnumAirplaneState::enGuardEconomicZone, EnumAirplaneState::enDocking}) {
        ask.SendAirplaneStationCommand("1", state);
        Run(1);
        EXPECT_EQ(EffectOfEconomicGuard(Player(), GameEffect{68}) > 0, state != EnumAirplaneState::enDocking);
        for (const int32_t id : {6, 50, 68, 69})
            EXPECT_NEAR(EffectOfEconomicGuard(Player(), GameEffect{id}),
                        Air().AirplaneCtl().GetEffectValue(GameEffect{id}, nullptr).DoubleValue, 1e-4)
                << id;
    }
    using enum GameEffect;
    for (const GameEffect effect : {ATK_PERCENT, DEF_PERCENT, ADD_MARCH_SPEED}) {  // on a march
        const double shown = PlaneEffects::GetEffectValue(*Plane(1), effect);
        // Two zeros would agree as well, so the effect must first be above zero for the comparison
        // to prove anything.
        EXPECT_GT(shown, 0);
        EXPECT_NEAR(EffectOfPlane(Player(), Player()["airPlanes"].Get("id", 1), effect), shown, 1e-4);
    }
}

TEST_F(PlaneViewsTest, OnlyAWholeCrewStrengthensTheTroops) {
    const DevValue& plane = Player()["airPlanes"].Get("id", 0);
    // Replaces whatever pilots the player had, so that just one member of the crew sits in the
    // plane. One alone gives 0; the second, added below, brings the bonus of 2.
    Player()["pilots"] = DevValue::List({{{"spec_id", "100001"}, {"plane_id", 0}}});
    EXPECT_EQ(EffectOfCrews(Player(), plane, GameEffect::ATK_PERCENT), 0);
    Player()["pilots"].Add({{"spec_id", "100002"}, {"plane_id", 0}});
    EXPECT_EQ(EffectOfCrews(Player(), plane, GameEffect::ATK_PERCENT), 2);
}

TEST_F(PlaneViewsTest, TheCityTellsWhatATrainingBrought) {
    const int64_t before = Player().Count(EnumRewardType::R_SkyPoint);
    TapBuilding(EnumBuildingType::AIRPORT_TERMINAL);
    Tap("AirforceTechTrain");
    WaitUntil([] { return Sees("Tactic Points"); });
    Look("training-points");
    const DevValue& airport = Player()["building"].Get("itemId", EnumBuildingType::AIRPORT_TERMINAL);
    // The gain must be a whole multiple of para1. If para1 were 500, gains of 500 and 1000 would
    // leave no remainder, while 700 would leave 200.
    EXPECT_EQ((Player().Count(EnumRewardType::R_SkyPoint) - before) % airport["para1"].Int(), 0)
        << "once or twice what the Airport's page says";
}

TEST_F(PlaneViewsTest, TrainingsComeBackWhileHePlaysOn) {
    // A reference to the live value and not a copy, so the checks below see it change.
    const auto& left = Air().AfScienceDataProvider.AirforceChance;
    Player().Kept["airforce"]["trainings"] = 1;
    Air().CommandControl.SendScienceTrainCommand();
    Run(1);
    EXPECT_EQ(left.Value(), 0);
    // Four hours and two seconds, 14,402 seconds in all. The chances must then return to 5 without
    // a new login.
    Skip(4 * 3600 + 2);
    WaitUntil([&] { return left.Value() == 5; });
}

TEST_F(PlaneViewsTest, TheShownPlaneStandsInTheCity) {
    const auto skin = [] {
        const auto plane = Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::AirPlane);
        // Without such a building the answer is "none", so a missing plane fails the comparison
        // instead of crashing the test.
        return plane ? plane->BuildingSkin : "none";
    };
    EXPECT_EQ(skin(), BuildingUtils::GetPlaneSkin(0));
    TapBuilding(EnumBuildingType::AIRPORT_TERMINAL);
    Look("city-plane");
    Air().CommandControl.SendAirplaneShowCommand("1");
    LookCalmly("city-plane-changed");
    EXPECT_EQ(skin(), BuildingUtils::GetPlaneSkin(1));
    Relogin();
    EXPECT_EQ(skin(), BuildingUtils::GetPlaneSkin(1));
}

TEST_F(PlaneViewsTest, WindowsLiveOnAfterBadReplies) {
    // The list request is answered with an error. The window must survive it: the message closes,
    // both tabs can be pressed, and the planes are still listed.
    Server->Answer("airforce.get.plane.list", {.errorCode = "E100002"});
    Air().UIController.OpenAirplaneShowView();
    for (const std::string& button :
         {std::string("OK"), Lang::GetString("airplane_tab_shop"), Lang::GetString("airforce_my_planes")})
        Press(button);
    EXPECT_TRUE(Sees("Vampire"));
}

TEST_F(PlaneViewsTest, ACoreReachesItsHighestLevelAndOpensTheNext) {
    PlayAs("veteran");
    OpenPlane(0);
    Tap("CoreNode");
    Tap("NodeBall_2");
    LookCalmly("core-inactive");
    Press("Activate");
    EXPECT_EQ(Sent("plane.core.active").GetUtfString("core_id"), "1");
    Type("4\n");
    LookCalmly("core-preview");
    Tap("BtnActiveAndLevelUp");
    EXPECT_EQ(Plane(0)->CoreInfos[0].CoreLv, 2);

    // Checks the data before going on: the experience up to the highest level must not divide
    // evenly by 100. A need of 250, for example, leaves 50, so the last step has to cope with a
    // remainder.
    ASSERT_NE(Plane(0)->CoreInfos[0].GetUpgradeExpFromLv(Plane(0)->CoreInfos[0].MaxLv) % 100, 0);
    Type("900\n");
    Tap("BtnActiveAndLevelUp");
    EXPECT_TRUE(Plane(0)->CoreInfos[0].IsMax());
    Tap("NodeBall_2");
    EXPECT_TRUE(Sees("Activate"));
    PressBack();
    // AirplaneRank picks this background once a core is unlocked, so the page behind must have
    // changed too.
    EXPECT_EQ(NodeNamed("NodeLevel")->Get<UIHotImage>()->HotImageId(), "airplane_level_core");
}

TEST_F(PlaneViewsTest, APlaneIsBoughtInPartsAndAssembled) {
    constexpr int32_t partOfSweptWing = 211752;
    // One short of the 20 that a plane takes: the pack adds 20 to make 39, and assembling leaves
    // 19 again.
    Player().Item(partOfSweptWing)["count"] = 19;
    Relogin();
    TapBuilding(EnumBuildingType::AIRPORT_TERMINAL);
    Tap("AirForce");
    Press("Shop");
    LookCalmly("planes-for-sale");
    ScrollTo("Swept Wing");
    Tap("AirIcon", "Swept Wing");
    LookCalmly("plane-for-sale");
    Press("Get it now");  // a part is missing
    LookCalmly("plane-pack");
    Press("$19.99");
    Press("Use vouchers");
    WaitUntil([] { return Owned(partOfSweptWing) == 39; });
    Run(1);
    Look("plane-bought");
    PressBack();
    LookCalmly("plane-parts");
    Press("Activate");
    WaitUntil([] { return Plane(2) != nullptr; });
    EXPECT_EQ(Owned(partOfSweptWing), 19);
    Run(1);
    CloseWindows();
    // Reads everything again from the server, which must have taken the same 20 parts and kept the
    // plane.
    Relogin();
    EXPECT_TRUE(Plane(2));
    EXPECT_EQ(Owned(partOfSweptWing), 19);
}

TEST_F(PlaneViewsTest, PacksHoldWhatEachPlaneNeeds) {
    const IAPDataProvider& packs = Systems().IAP()->DataProvider;
    const auto isSold = [&](EnumIapType type, int32_t planeId) {
        return std::ranges::any_of(packs.GetIapList(type),
                                   [=](const auto& pack) { return pack->AirPlanetID == planeId; });
    };
    // Goes through the config and not a fixed list, so a plane added there without its packs fails
    // here, with its id in the message.
    for (const Air_Force_PlaneConfigLine& plane : Air_Force_PlaneConfig::DataList()) {
        EXPECT_TRUE(plane.Id == 0 || isSold(EnumIapType::AirPlanet, plane.Id)) << plane.Id;  // all begin with the first
        EXPECT_TRUE(isSold(EnumIapType::AirPlanetReform, plane.Id)) << plane.Id;
    }
    EXPECT_FALSE(packs.GetIapList(EnumIAPResType::Pilot).empty());
    for (const int32_t item : {AIR_PLANE_UPGRADE_ITEM, AirforceTechResetTool})
        EXPECT_FALSE(packs.GetIapList(EnumIAPItemType::TriggerIapType10, std::vector{item}).empty()) << item;
}

TEST_F(PlaneViewsTest, TacticPointsAreAlsoSold) {
    const auto packs = Systems().IAP()->DataProvider.GetIapList(EnumIAPResType::SkyPoint);
    ASSERT_FALSE(packs.empty());
    // Takes the item from the first pack on sale, so that pack has to begin with the item worth
    // 500 points. The ASSERT above keeps front() from being called on an empty list.
    const int32_t fiveHundredPoints = packs.front()->ItemList().front()->Id;
    Player().Give({DevReward::Goods(fiveHundredPoints, 1)});
    Relogin();
    const int64_t before = Player().Count(EnumRewardType::R_SkyPoint);
    Systems().Item()->GetItemUseHandlerAgent().OnReadyUseItem(Bag().EnsureGetItemById(fiveHundredPoints), 1, "");
    WaitUntil([=, this] { return Player().Count(EnumRewardType::R_SkyPoint) == before + 500; });
}

TEST_F(PlaneViewsTest, ATrialPlaneCountsDownAndStaysAsItIs) {
    PlayAs("veteran");
    Air().UIController.OpenAirplaneShowView();
    // Long enough for the minute to change: three days less 65 seconds is 2d 23:58:55. The seconds
    // are left out below because the steps in between take time as well.
    Run(65);
    ScrollTo("Pegasus");
    EXPECT_TRUE(Sees("2d 23:58:"));
    Look("trial-listed");
    Tap("AirIcon", "Pegasus");
    Press("Skills");
    EXPECT_FALSE(Sees("This plane has no skills."));
    Press("Improve");
    EXPECT_TRUE(Sees("can't be changed"));
    PressBack();
    Tap("BtnAirforceTech");
    Press("Construction speed");
    // The research can be opened and read, but a trial plane must not offer the button that raises
    // it.
    EXPECT_FALSE(SeesNode("m_upBtn"));
}

TEST_F(PlaneViewsTest, Gallery) {
    const auto science = Air().AfScienceDataProvider.GetAfScienceModelById(1700100);
    // Opens pages by direct calls, without tapping through the windows that lead to them. The
    // research is fetched beforehand and captured by value, so it is still there when its page
    // opens.
    Gallery({
        {"other-plane", [] { OtherAirplaneInfoView::Open(AirplaneControl::CreateAirplaneInfo(4)); }, "Shadow Airship"},
        {"other-research", [=] { Air().UIController.OpenOtherAirforceScienceInfoView(science); }, "Construction speed"},
        {"march-plane", [] { AirplaneChangeView::Open(EnumAirplaneChangeViewType::Troop, Plane(0)); }, "Night Hawk"},
        {"pilot", [] { ShowAfPilotInfoSimpleAlert(*PilotConfig::GetDataById(100002)); }, "510"},
        {"pilots", [] { Air().UIController.ShowAirforceCenterView(EnumEquipCenterTab::enPilot); }},
        {"handbook-pilots", [] { Air().UIController.ShowAirforceHandBookView(EnumAirforceHandBookTab::enPilot); }},
    });
}

}  // namespace
