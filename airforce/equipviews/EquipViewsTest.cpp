/*
 * Plays through the equipment windows as a player would, against a development server, and checks
 * what is seen, sent and owned. The tests find buttons by their text or node name, and let time
 * run where a window, an animation or an answer needs it. Some make the server refuse a request
 * first, to see that a second try works, or log in again, so that the result comes from the server
 * and not from the client's memory. The tests of EquipRulesTest call plain functions and need no
 * player.
 */
#include "airforce/equipviews/EquipViewParts.h"
#include "airforce/equipviews/board/AirplaneTetrisBoard.h"
#include "airforce/equipviews/board/AirplaneTetrisView.h"
#include "airforce/equipviews/cards/AirplaneEquipListCell.h"
#include "airforce/equipviews/shop/LotteryViews.h"
#include "devserver/PlayTest.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "net/Command.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "scene/core/SceneSystem.h"
#include "ui/style/StyledToggleButton.h"
#include "ui/windows/CommonChangeView.h"

namespace {

// The settled player has planes 0 and 1. equip-3 to equip-6 are of one series; equip-7 and equip-8 are alike.
class EquipViewsTest : public PlayTest {
protected:
    static AirforceSystem& Air() { return EquipViews::Air(); }
    static AfUIController& Windows() { return Air().UIController; }
    // Looks the piece up anew on each call. The result is null once the piece is gone, as equip-8
    // is after it was used for refining.
    static Ref<AirplaneEquipInfo> Piece(const std::string& uuid) {
        return Air().EquipCtr.GetInfoForCurAirplaneEquipsDict(uuid);
    }
    static size_t Pieces() { return Air().EquipCtr.MapCurAirplaneEquips().Count(); }

    // In the front list of that name, by its place there.
    static void TapCard(std::string_view list, int index) {
        Run(0.2);
        const Ptr<Node> cell = NodeNamed(list)->Get<TableView>()->GetCellByIndex(index);
        // ASSERT leaves only this helper. The calling test goes on after the failure, without the
        // tap.
        ASSERT_TRUE(cell) << list << index;
        Tap(cell);
    }
    static void LookCalmly(const std::string& name) {
        Run(8);  // the toasts go
        Look(name);
    }
};

TEST_F(EquipViewsTest, PiecesAreDrawnAndBought) {
    // The old handler is copied out first, so the new one can call it and change just one field of
    // its answer.
    const auto tell = Server->HandlerOf("get.equips.sell.info");
    Server->Handle("get.equips.sell.info", [tell](DevPlayer& player, const SFSObject& body) {
        DevValue lotteries = tell(player, body);
        lotteries["equip_schedule"].Remove("et");  // it needs no end
        return lotteries;
    });
    Windows().ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab::enEquipmentSales);
    Run(1);
    Look("lotteries");
    // Without an end time there must be no countdown at all, not one that stands at zero.
    EXPECT_FALSE(Sees("00:00:00"));
    Press("Free draw");
    EXPECT_TRUE(Sent("air.equips.lottery").GetBool("free"));
    Look("reel");
    // The prize is the fifth entry from the end, as GetAniItemPool places it; in a reel of 60 that
    // is index 55.
    const Ref<Node> reel = NodeNamed("LotteryContent"), prize = reel->Child(reel->ChildCount() - 5);
    float fromMiddle = 0;
    // Notes the prize's distance from the middle as long as its node exists. When the reel is
    // gone, the last value noted tells where it stopped.
    WaitUntil([&] {
        if (prize) fromMiddle = reel->Parent()->LocalPoint(prize->Position()).x;
        return !prize;
    });
    EXPECT_LT(std::abs(fromMiddle), 50);
    Run(1);
    PressBack();
    EXPECT_TRUE(Sees("Free in"));
    Press("Draw ten");
    Run(2);
    PressBack();
    // The player starts with 14 pieces; the free draw adds one and the ten make 25. The two
    // tickets left can't pay for ten more.
    EXPECT_EQ(std::pair(Pieces(), Owned(ITEM_AIRFORCE_EQUIP_LOTTERY_CARD)), std::pair(size_t{25}, 2));
    Press("Draw ten");
    EXPECT_TRUE(Sees("You don't have enough of these: Supply Ticket"));
    PressBack();

    // The first draw is refused, "OK" closes the message, and the second draw works. So just one
    // piece is added to the 25.
    Server->Answer("air.equips.schedule.lottery", {.errorCode = "E100002"});
    for (const char* button : {"Draw a piece", "OK", "Draw a piece"}) Press(button);
    EXPECT_EQ(Pieces(), 26u);
    Run(2);
    PressBack();
    Tap("mBtnRewardPool", "Supply drop");
    LookCalmly("prizes");
    PressBack();

    Press("Black market");
    Look("black-market");
    Press(Piece("equip-3")->Name());
    Tap("BuyCustomButton");
    Press("OK");
    Run(2);
    EXPECT_EQ(TextOf("mExchangeStoneLabel"), "500");
    // The purchase made 27 pieces, so this limit makes the bag exactly full and the next purchase
    // has to be stopped.
    Air().AirforceDataProvider.MaxBagNum.SetValue(27);
    Press(Piece("equip-3")->Name());
    EXPECT_TRUE(Sees("is full (27/27)"));
    Press("Tidy up");
    EXPECT_TRUE(Sees("Refit centre"));
    // Goes past the window, to see that the server refuses by itself. The empty OnError takes the
    // refusal.
    Command("air.force.equip.shop.buy").PutInt("item_id", 1321).PutInt("item_count", 1).OnError([] {}).Send();
    Run(1);
    // The pieces are loaded afresh, so the count below is the server's: 26 and the one that was
    // bought.
    Relogin();
    EXPECT_EQ(Pieces(), 27u) << "that one needs a higher Refit Centre";
    Windows().ShowAirforceCenterView();
    Run(1);
    Look("gear");
    EXPECT_TRUE(SeesNode("NodeNew"));
}

TEST_F(EquipViewsTest, TheBlackMarketsDiscountKeepsItsFractionAndItsWayToStonesStaysOnTheMap) {
    // 100 - 87.5 = 12.5. A fraction is used because a whole number wouldn't show that rounding had
    // crept in.
    GameEffects().AddEffectValue(GameEffect::BLACK_MARKET_COIN_REDUCE, 87.5, GESourceType::VIP);
    // The test starts on the map, since in the city it couldn't tell whether the way to the stones
    // changes the scene.
    Systems().Scene()->TrySwitchScene(SceneType::BigMap);
    Arrive(SceneType::BigMap);
    Windows().ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab::enEquipmentSales);
    Run(1);
    Press("Black market");
    EXPECT_TRUE(Sees("-12.5%"));
    Tap("mBtnGo");
    Press(Lang::GetString(Lang::GoThere));
    Run(2);
    EXPECT_EQ(Scenes().CurrentSceneType(), SceneType::BigMap);
    EXPECT_FALSE(SeesNode("mExchangeStoneLabel"));
}

// Asks the shop in both ways, by type and by item. The number after each check tells which entry
// was empty.
TEST_F(EquipViewsTest, PacksAreOnSaleForAllThatTheWindowsOffer) {
    using enum EnumIAPResType;
    const IAPDataProvider& shop = Systems().IAP()->DataProvider;
    for (EnumIAPResType type : {AirforceLotteryCard, AirforceEquipIdentifyItem, AirforceEquipExchangeItem,
                                AirforceEquipStrengthenItem, AirplaneComponetGift})
        EXPECT_FALSE(shop.GetIapList(type).empty()) << static_cast<int32_t>(type);
    for (int32_t item : {210741, 210742, 210743, 214015})
        EXPECT_FALSE(shop.GetIapList(std::vector{item}).empty()) << item;
}

// Back is pressed while the reel still runs. It must lead on to the prize and not just close the
// window.
TEST_F(EquipViewsTest, TheBackKeySkipsTheReelToThePrize) {
    const auto prize = Make<AirplaneEquipInfo>(1321);
    Windows().ShowAfEquipLotteryAniView(ItemPresenterInfoList(30, prize), prize);
    Run(1);
    PressBack();
    Run(1);
    EXPECT_TRUE(Sees("You received"));
}

TEST_F(EquipViewsTest, TheCandidateCompletesATier) {
    // One piece of the series is worn first, so the candidate, equip-4, is the second of the same
    // series.
    Air().CommandControl.SendAirplaneChangeEquip("equip-3", 1, 1);
    Run(8);
    Windows().ShowAirforceEquipChangeView(2, 1, nullptr);
    TapCard("airforceequipitemscrollview", 0);
    Look("change-piece");
    EXPECT_TRUE(NodeNamed("PropertyScrollView")->Get<TableView>()->GetCellByIndex(1)->FindDeep("mNewIcon")->IsActive());
    Tap("m_btnConfirm");
    EXPECT_EQ(Piece("equip-4")->PlaneId.Value(), 1);
    // Confirming also closes the window, so no alert is left on top.
    EXPECT_FALSE(TopAlertBody());

    Windows().OpenAfEquipInfoViewByBag(Piece("equip-4"));
    LookCalmly("worn-piece");
    EXPECT_FALSE(SeesNode("mBtnBreakdown"));
    Press("Take off");
    // -1 means that the piece is on no plane.
    EXPECT_EQ(Piece("equip-4")->PlaneId.Value(), -1);
}

TEST_F(EquipViewsTest, APieceIsStrengthenedRefinedAndIdentified) {
    Windows().OpenAfEquipInfoViewByBag(Piece("equip-7"));
    Press("Strengthen");
    Tap("mBtnConfirm");
    // A single step is sent without "t".
    EXPECT_FALSE(Sent("air.equips.strengthen").ContainsKey("t"));
    LookCalmly("strengthen");
    // Two batches of ten bring the piece to Lv.20, where the button for refining is there to be
    // tapped.
    for (int batch = 0; batch < 2; ++batch) Tap("mBtnConfirmTen");
    EXPECT_TRUE(Sees("Lv.20"));
    LookCalmly("refine");
    Tap("mBtnRefine");
    Look("refine-copies");
    Tap("SprIcon");
    Tap("mBtnConfirmIcon");
    Press("OK");
    EXPECT_EQ(Piece("equip-7")->RefineLevel.Value(), 1);
    // Refining used up the copy: equip-8 is like equip-7 and was the one chosen.
    EXPECT_FALSE(Piece("equip-8"));

    // The piece is worn from here on. The message about power may then appear only after the roll,
    // so the test first checks that it is absent and then waits for it.
    Air().CommandControl.SendAirplaneChangeEquip("equip-7", 1, 0);
    Run(1);
    Windows().OpenAfEquipInfoViewByBag(Piece("equip-7"));
    Press("Identify");
    LookCalmly("identify");
    // Refuses the first try. ConfirmBtn closes the message, and the second mBtnConfirm identifies
    // the piece.
    Server->Answer("air.force.equip.identify", {.errorCode = "E100002"});
    for (const char* button : {"mBtnConfirm", "ConfirmBtn", "mBtnConfirm"}) Tap(button);
    Look("identify-roll");
    EXPECT_FALSE(Sees("Air force power"));
    WaitUntil([] { return Sees("Air force power"); });
    LookCalmly("identified");
    EXPECT_FALSE(Sees("Not identified yet"));
    // Uses up the remaining tries, with the count read anew each round. The pause gives each roll
    // time to end before the next press.
    while (Piece("equip-7")->IdentificationTimes.Value() < Piece("equip-7")->IdentificationMaxTimes.Value()) {
        Press("Identify");
        Tap("mBtnConfirm");
        Run(4);
    }
    Press("Identify");
    Press("Reset");
    EXPECT_EQ(Owned(210741), 1);
    // After the reset there are tries left again.
    EXPECT_FALSE(Sees("left: 0"));
}

TEST_F(EquipViewsTest, ComponentsAreDraggedOntoTheBoard) {
    const auto open = [] {
        AirplaneTetrisView::Open(Air().AirplaneCtl().GetAirplaneInfo(1));  // a diamond in five by five cells
        Run(1);
    };
    // Rows and columns count from 1, and cell 3,3 lies at the layer's origin. So 1,3 is two cells
    // above the middle and 3,4 is one cell to the right of it.
    const auto cell = [](float row, float column) {
        const Vector3 place{(column - 3) * TetrisController::CellSize, (3 - row) * TetrisController::CellSize, 0};
        return Agent::GetUICamera()->WorldToScreen(NodeNamed("m_layerComponet")->WorldPoint(place)).XY();
    };
    const auto drag = [&](Vector2 from, Vector2 to) {
        Drag(from, to - from);
        Run(0.5);
    };
    const auto pieces = [] { return NodeNamed("m_layerComponet")->ChildCount(); };
    // Reads the components the client holds for plane 1, not the pieces on the open board. That is
    // why it stays empty until the changes are confirmed.
    const auto layout = [] {
        std::string text;
        for (const auto& each : Air().PluginsCtl.GetComponentListByAirplane(1))
            text += Format("{0} {1},{2};", each->Id, each->x, each->y);
        return text;
    };
    open();
    Look("board-empty");
    TapCard("m_layerMaterials", 0);  // one cell
    // A chosen component appears in the middle of the board, so each drag of a new one starts at
    // 3,3.
    drag(cell(3, 3), cell(1, 3));
    TapCard("m_layerMaterials", 1);  // three in a row
    drag(cell(3, 3), cell(5, 3));    // over the holes
    // The lowest row of the diamond is too narrow for three cells, so that component is dropped
    // and the single cell remains alone.
    EXPECT_EQ(pieces(), 1u);
    TapCard("m_layerMaterials", 1);
    TapAt(cell(1, 1));  // any tap puts it down
    // The row of three now lies in the middle, so the new cell appears on top of it. In this state
    // the button must send nothing.
    TapCard("m_layerMaterials", 0);
    Look("board-taken");
    Tap("m_btnOk");
    EXPECT_FALSE(Sent("airforce.build.tetris"));
    TapAt(cell(3, 3));
    // The tap puts the cell down where it can't stay, so it goes and the two placed components
    // remain.
    EXPECT_EQ(pieces(), 2u);
    // Takes the row of three by its right cell and moves it down by one. It then covers columns 2
    // to 4 of row 4.
    drag(cell(3, 4), cell(4, 4));
    EXPECT_EQ(layout(), "");
    Tap("m_btnOk");
    // Each entry has the row first and then the column of the component's first cell: the three
    // start at 4,2 and the single cell is at 1,3.
    EXPECT_EQ(layout(), "10304 4,2;10401 1,3;");

    Relogin();
    open();
    LookCalmly("board");
    // Cell 4,3 is under the row of three, so the single cell is taken off the board and the saved
    // layout loses it.
    drag(cell(1, 3), cell(4, 3));
    Tap("m_btnOk");
    EXPECT_EQ(layout(), "10304 4,2;");
}

TEST_F(EquipViewsTest, WhatTheSlotsShowIsRecycledAndFused) {
    Windows().ShowAirforceCenterView(EnumEquipCenterTab::enRecycleGear);
    Tap("m_sprAdd");
    // Ten taps choose eight pieces, because the two worn ones can't be taken.
    for (int index = 0; index < 10; ++index) TapCard("TableView", index);  // the eighth and ninth are worn
    LookCalmly("recycle-picker");
    Tap("mBtnConfirm");
    Look("recycle");
    // Worked out before recycling: what he owns plus the yield shown. The label is back at 0
    // afterwards.
    const int32_t stones = Owned(ITEM_AIRFORCE_EQUIP_EXCHANGE_ITEM) + std::stoi(TextOf("mLbCoinNumber"));
    // Opens the picker again, taps a chosen piece and leaves with the back key. That must not
    // change the choice: 14 - 8 = 6 pieces remain.
    Tap("SprIcon");
    TapCard("TableView", 0);
    PressBack();
    Tap("mBtnRecycle");
    Look("recycle-question");
    Press("Recycle");
    EXPECT_EQ(std::pair(Pieces(), Owned(ITEM_AIRFORCE_EQUIP_EXCHANGE_ITEM)), std::pair(size_t{6}, stones));
    Run(4);
    EXPECT_EQ(TextOf("mLbCoinNumber"), "0");

    Press("Fuse");
    Tap("m_sprAdd");
    for (int index = 0; index < 5; ++index) TapCard("TableView", index);
    // The fifth tap goes over the limit and brings the message; the first four stay chosen.
    EXPECT_TRUE(Sees("You can choose 4 at most."));
    Tap("mBtnConfirm");
    LookCalmly("fuse");
    Tap("mBtnPool");
    TapCard("TableView", 0);
    Look("component");
    // Closes the component's window first and the pool beneath it second.
    for (int window = 0; window < 2; ++window) PressBack();
    Tap("mBtnRecycle");
    Press("OK");
    Run(4);
    Press("Components");
    Look("components");
    Relogin();
    EXPECT_EQ(Air().PluginsCtl.DictAirforceComponets().Count(), 5u);
}

TEST_F(EquipViewsTest, OneSlotAtATimeFiltersHisEquipment) {
    Windows().ShowAirforceCenterView(EnumEquipCenterTab::enGear);
    Run(1);
    const auto isOn = [](const char* tab) { return NodeNamed(tab)->Get<StyledToggleButton>()->isOn(); };
    // Counts the entries of the list, not just the cells that are on the screen.
    const auto pieces = [] { return NodeNamed("ItemTableView")->Get<TableView>()->Adapter()->GetCount(); };
    EXPECT_EQ(pieces(), 14);
    Tap("Tab6");
    EXPECT_EQ(std::tuple(pieces(), isOn("Tab6")), std::tuple(2, true));
    Tap("Tab5");
    // One piece and not three: the second tab replaces the first filter and switches its button
    // off.
    EXPECT_EQ(std::tuple(pieces(), isOn("Tab6"), isOn("Tab5")), std::tuple(1, false, true));
}

TEST_F(EquipViewsTest, APlanesSlotsAndBoardFollowIt) {
    const Ref<AirplaneInfo> plane = Air().AirplaneCtl().GetAirplaneInfo(0);
    const auto slots = OpenAlert<AirplaneEquipListCell>();
    // The cell leaves the choice to its owner: a filled slot shows its piece, an empty one offers
    // to fill it.
    slots->SetData(plane->GetEquipSlotInfoList(), [](const Ref<AirplaneEquipSlotInfo>& slot) {
        slot->Info.Value() ? AirplaneEquipListCell::OnShowEquipInfoView(*slot)
                           : AirplaneEquipListCell::OnEmptyAction(*slot);
    });
    Run(1);
    Look("slots");
    Tap(slots->Root()->Child(0));
    Press("Replace");
    Press("Take off");
    EXPECT_EQ(Piece("equip-1")->PlaneId.Value(), -1);

    OpenAlert<AirplanePluginsCell>()->SetData(plane, nullptr);
    Run(1);
    EXPECT_TRUE(Sees("No components"));
    // Changes the plane's layout while the view is open. The view has to show the new component
    // without another SetData.
    Air().PluginsCtl.ApplyLayout(
        0, SFSObject::FromJson(R"({"l": [{"uuid": "component-3", "x": 2, "y": 2, "plane": 0}]})").GetSFSArray("l"));
    LookCalmly("small-board");
    EXPECT_TRUE(Sees("March speed"));
}

// Each entry has a name and an action that opens a window; some add a text from that window.
TEST_F(EquipViewsTest, Gallery) {
    Gallery({
        {"handbook-series", [] { Windows().ShowAirforceHandBookView(); }},
        {"handbook-components", [] { Windows().ShowAirforceHandBookView(EnumAirforceHandBookTab::enComponent); }},
        {"piece-kind", [] { Windows().OpenAfEquipInfoViewByConfig(*Piece("equip-9")->Config, 0, 0); },
         "Identifying gives"},
        {"piece-of-another", [] { Windows().OpenAfEquipInfoViewByOther(Make<AirplaneEquipInfo>(1321), 2); }},
        {"piece-on-plane", [] { Windows().OpenAfEquipInfoViewByPlane(Piece("equip-1"), 2); }, "Replace"},
        {"no-candidates", [] { Windows().ShowAirforceEquipChangeView(0, 0, Piece("equip-1")); }, "no spare piece"},
    });
}

TEST(EquipRulesTest, TheRewardIsFifthFromTheEndOfTheReel) {
    const auto poolOf = [](int whites, int purples, int oranges) {
        // Colours 2, 4 and 5 stand for the whites, purples and oranges of a case.
        ItemPresenterInfoList pool;
        for (const auto& [count, color] : {std::pair{whites, 2}, {purples, 4}, {oranges, 5}})
            for (int i = 0; i < count; ++i) pool.emplace_back(Make<ItemPresenterInfo>())->mColor = color;
        return pool;
    };
    // Not part of the pool, so finding it in the reel means that the function put it there.
    const auto reward = Make<ItemPresenterInfo>();
    // Whites, purples, oranges and the length expected of the reel.
    constexpr std::array<int, 4> cases[] = {
        {2, 0, 0, 10}, {2, 0, 3, 40}, {2, 20, 6, 60}, {2, 10, 4, 60}, {0, 1, 1, 20}};
    for (const auto& [whites, purples, oranges, length] : cases) {
        const ItemPresenterInfoList reel = GetAniItemPool(poolOf(whites, purples, oranges), reward);
        // Must hold before the next check, which takes an index from the length: 5 for a reel of
        // 10, 55 for one of 60.
        ASSERT_EQ(std::ssize(reel), length);
        EXPECT_EQ(reel[length - 5], reward);
    }
}

TEST(EquipRulesTest, ValuesOfComparisons) {
    using Row = CommonChangeEffectInfoModel;
    // The effect decides the format: 12.5 becomes a percentage for effect 6, while 3 stays a plain
    // number for effect 2044. A value of 0 gives no text.
    const std::tuple<int32_t, float, const char*> cases[] = {
        {6, 12.5, "+12.50%"}, {2044, 3, "+3.0"}, {1888, 2, "+2.00%~3%"}, {1856, 0, ""}};
    for (const auto& [effect, value, text] : cases) EXPECT_EQ(Row::GetEffectValueStr(effect, value), text);
    // -1 stands for no value. As the new value it doesn't count as a loss; as the old one, 5 is
    // greater.
    EXPECT_EQ(Row::GetEffectValueCompareResult(5, -1), Row::EnumCompareResult::Equal);
    EXPECT_EQ(Row::GetEffectValueCompareResult(-1, 5), Row::EnumCompareResult::Greater);
}

}  // namespace
