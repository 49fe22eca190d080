/*
 * Plays the weapon pages and commands against a development server and checks levels, effects,
 * power and the bag after the steps. Some tests tap through the views as a player would; others
 * call the weapon system directly. Replies take time, so tests that depend on one wait for its
 * result before they go on. Several end with a relogin, which shows whether the client's own
 * bookkeeping agrees with the server's.
 */
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/operations/PanelSources.h"
#include "city/rewards/RewardItemFactory.h"
#include "city/troops/weapons/TroopsWeaponAlerts.h"
#include "city/troops/weapons/TroopsWeaponView.h"
#include "devserver/PlayTest.h"
#include "player/PlayerSystem.h"
#include "ui/core/UIManager.h"

namespace {

// The veteran's vehicles carry parts A (green, level 9) and B (blue); he has two spares for A, and one for C.
class TroopsWeaponTest : public PlayTest {
protected:
    // Levels cost alloy, which recycling also returns; breaking through to the next colour costs
    // prism.
    static constexpr int32_t alloy = 213810, prism = 213811, seal = 213812;
    TroopsWeaponTest() { PlayerKind = "veteran"; }

    // Dereferences without a check, so the uuid must be one he owns. Where a weapon may be gone,
    // ask GetOwnWeaponModelByUuid itself.
    static TroopsWeaponModel& Weapon(const std::string& uuid) { return *TroopsWeapons().GetOwnWeaponModelByUuid(uuid); }
    static double Gain(int32_t effect) {
        return Panels::Effects().SumAllGameEffect(static_cast<GameEffect>(effect)).GetSumValue_Double();
    }
    static int64_t Power() { return Me().PowerModel.TroopsWeaponPower.Value(); }
    static void TapSlot(int slot) { Tap(Format("mNode{0}", slot)); }
    // What a relogin must keep.
    static auto Numbers() {
        // The tuple holds copies, so the numbers taken before a relogin don't change with the
        // models.
        return std::tuple(Power(), Gain(1011), Gain(1031), Gain(1041), Bag().GetItemCount(alloy),
                          Bag().GetItemCount(prism), Bag().GetItemCount(seal),
                          TroopsWeapons().AllTroopsWeaponDictionary.Count());
    }
    // After the relogin the state comes from the server, so a difference means that the client
    // booked something wrongly or that the server didn't store it.
    void ExpectTheSameAfterRelogin() {
        const auto before = Numbers();
        Relogin();
        EXPECT_EQ(Numbers(), before);
    }
};

}  // namespace

// Follows w1 through its whole course: from level 9 to 10, where green ends, on to blue, and then
// an effect from a spare. The steps build on each other, as each one changes the numbers that the
// next expects.
TEST_F(TroopsWeaponTest, AWeaponIsLevelledBrokenAndInherits) {
    const double attack = Gain(1011), health = Gain(1041);
    const int64_t power = Power();
    Systems().Player()->ShowTroopsWeaponView();
    // Until the prices have come, the upgrade button has none, and a tap on it would only ask for
    // them again.
    WaitUntil([] { return !TroopsWeapons().LevelCost.IsEmpty(); });
    Look("weapons");

    TapSlot(1);
    Press("Upgrade");
    Look("weapon-upgrade");
    Tap("mBtnLevelUp");
    EXPECT_EQ(Weapon("w1").Lv, 10);
    EXPECT_EQ(Bag().GetItemCount(alloy), 500 - 90);
    EXPECT_NEAR(Gain(1011), attack + 0.1, 1e-4);
    EXPECT_EQ(Power(), power + 100);

    Look("weapon-break");
    // The same button as before, but the weapon is now at its cap, so the tap breaks through and
    // doesn't add a level.
    Tap("mBtnLevelUp");
    EXPECT_EQ(Weapon("w1").MaxLv, 20);
    EXPECT_EQ(Bag().GetItemCount(prism), 20 - 5);
    EXPECT_NEAR(Gain(1011), attack + 0.1 + 1, 1e-4);  // the suit of two has turned blue

    Tap("mBtnInherit");
    auto chooseSource = [](const char* level) {
        Tap("mNodeRightCell");
        Press(level);
        Tap("m_btnConfirm");
    };
    chooseSource("3");
    // Both choices are made here so that the next source has something to clear.
    Press("Free slot");
    Press("+0.7%");
    chooseSource("5");  // what he had chosen of the other one is forgotten
    // Without a chosen effect on the right there is no price, and so no confirm button.
    EXPECT_FALSE(SeesNode("mBtnConfirm"));
    Press("+2.5%");
    Tap("mBtnConfirm");
    // The source's effect is chosen and the button is there, but no slot of the target is, so
    // OnInherit stops with a hint and sends nothing.
    EXPECT_FALSE(Sent("troop.design.inherited"));
    Press("Free slot");
    Look("weapon-inherit");
    Tap("mBtnConfirm");
    // A free slot goes to the server as -1 in place of an effect's id.
    EXPECT_EQ(Sent("troop.design.inherited").GetUtfString("ai"), "-1");
    EXPECT_NEAR(Gain(1041), health + 2.5, 1e-4);
    // The effect is moved, not copied: the source has lost it.
    EXPECT_TRUE(Weapon("w3").RandomEffect.IsEmpty());
    ExpectTheSameAfterRelogin();
}

TEST_F(TroopsWeaponTest, WeaponsArePutOnAndTakenOff) {
    const double attack = Gain(1011), health = Gain(1041);
    TroopsWeaponView::Open();
    // The sixth place is the third mark of the vehicles' picture, thus part C, which is still
    // empty.
    TapSlot(6);
    Press("1");
    Tap("m_btnConfirm");
    // Nothing is replaced in an empty slot, so the command must not name an old weapon.
    EXPECT_FALSE(Sent("troop.design.replace").ContainsKey("old_uuid"));
    EXPECT_NEAR(Gain(1041), health + 0.1, 1e-4);
    Press("Series effects");
    Look("weapon-suits");

    Press("Attributes");
    // The first place is part A, where w1 is; putting a spare there has to take w1 off.
    TapSlot(1);
    Press("Replace");
    Press("5");
    Look("weapon-change");
    Press("5");
    Tap("m_btnConfirm");
    EXPECT_FALSE(Weapon("w1").Equip);
    EXPECT_NEAR(Gain(1011), attack - 0.9, 1e-4);
    EXPECT_FALSE(SeesNode("mBtnChange"));  // the empty slot is no longer selected

    Tap("mBtnRight");
    EXPECT_TRUE(Sees("Commandos"));
    // He has no weapons for the commandos, so instead of a choice the empty slot tells him that
    // there is no spare piece.
    TapSlot(1);
    EXPECT_TRUE(Sees("no spare piece"));
    ExpectTheSameAfterRelogin();
}

TEST_F(TroopsWeaponTest, SparesAreRecycledForWhatWasForeseen) {
    Systems().Player()->ShowTroopsWeaponHandbookView();
    Run(0.5);
    Look("weapon-handbook");
    // Weapons are found by the level on their card; this is w1, which his vehicles carry and which
    // therefore can't be recycled.
    Press("9");
    Look("weapon-info");
    Tap("mBtnBreakdown");
    EXPECT_TRUE(Sees("Take it off"));
    PressBack();

    // The blue one returns 20 for its colour, and 60 % of the 100 that were spent; the green one only 15 for its level.
    UIManager::CreateActionBarView<TroopsWeaponRecycleSelectView>();
    // Nothing is selected yet, so this only brings up the hint.
    Tap("mBtnRecycle");
    EXPECT_TRUE(Sees("Choose the weapons"));
    PressBack();
    Press("5");
    Press("3");
    Look("weapon-recycle");
    Tap("mBtnRecycle");
    // 20 + 60 + 15: both weapons return the same item, so the dialog shows one sum. The bag must
    // then grow by just that amount.
    EXPECT_TRUE(Sees("95"));
    Press("Recycle");
    EXPECT_EQ(Bag().GetItemCount(alloy), 500 + 95);
    EXPECT_EQ(TroopsWeapons().GetUnEquipedWeaponModelList().size(), 1u);
    ExpectTheSameAfterRelogin();
}

TEST_F(TroopsWeaponTest, WhatWasRecycledAsTheLineBrokeIsGone) {
    // Takes the weapon away on the server only, so the client still has it when the line drops. It
    // can learn of the loss only from the data that comes after the connection is back.
    Player()["troop_design_equip"].RemoveWhere("uuid", "w3");
    Server->Drop("unknown");
    WaitUntil([] { return !TroopsWeapons().GetOwnWeaponModelByUuid("w3"); });
    EXPECT_THAT(TroopsWeapons().AllTroopsWeaponDictionary.Keys(), testing::ElementsAre("w1", "w2", "w4", "w5"));
}

// Three orders go out without waiting for a reply. The refused one must take neither w1 nor w4
// away, and must not upset the orders before and after it.
TEST_F(TroopsWeaponTest, EachReplyBooksItsOwnOrderWhateverIsOpen) {
    TroopsWeapons().SendRecycleCmd({"w3"});
    TroopsWeapons().SendRecycleCmd({"w1", "w4"});  // refused: one is carried
    TroopsWeapons().SendLevelupCmd("w2");
    // The last order's result shows that the earlier replies have been handled too.
    WaitUntil([] { return Weapon("w2").Lv == 13; });
    EXPECT_THAT(TroopsWeapons().AllTroopsWeaponDictionary.Keys(), testing::ElementsAre("w1", "w2", "w4", "w5"));

    // A weapon that is only shown isn't his; one that is given is.
    const auto shown = SFSObject::FromJson(R"({"value": {"specId": "560301"}})");
    EXPECT_EQ(RewardItemFactory::CreateTroopsWeapon(shown, false)->Name(), "Commando Rifle");
    int changes = 0;
    const Disposable watching = TroopsWeapons().Refresh.ObserveChange().Subscribe([&] { ++changes; });
    const DevValue given = {{"reward", Player().Give({{EnumRewardType::R_TroopsWeapon, 1, 560301}})}};
    RewardItemFactory::Parse2RewardList(given.ToObject().GetSFSArray("reward"), true);
    // One and not two: the weapon created only to be shown, of the same kind, wasn't added to his.
    EXPECT_EQ(TroopsWeapons().GetWeaponModelListByTypeAndPart(EnumTroopsWeaponType::Solider, 1).size(), 1u);
    EXPECT_EQ(changes, 1) << "open pages show it";
    ExpectTheSameAfterRelogin();
}

TEST_F(TroopsWeaponTest, WeaponsAreBuiltFromABlueprint) {
    constexpr int32_t rareBlueprint = 213902;
    const size_t before = TroopsWeapons().AllTroopsWeaponDictionary.Keys().size();
    Player().Give({DevReward::Goods(rareBlueprint, 1)});
    // The blueprint was given on the server's side; the relogin brings it into the client's bag,
    // where it is looked up next.
    Relogin();
    ItemSystem& items = *Systems().Item();
    items.GetItemUseHandlerAgent().OnReadyUseItem(items.BagItemManager().EnsureGetItemById(rareBlueprint), "");
    Press("OK");
    WaitUntil([&] { return TroopsWeapons().AllTroopsWeaponDictionary.Keys().size() == before + 3; });
    ExpectTheSameAfterRelogin();
}

// The weapons are set in the client alone, so there is no relogin at the end. Any status above 0
// counts as carried.
TEST_F(TroopsWeaponTest, ASuitHasTheColourOfItsWorstPiece) {
    using enum EnumTroopsWeaponColor;
    int32_t part = 0;
    for (EnumTroopsWeaponColor color : {Green, Orange, Purple, Orange}) {
        const DevValue design = {{"uuid", Format("x{0}", ++part)},
                                 {"specId", std::to_string(560800 + part)},
                                 {"color", color},
                                 {"status", 2}};
        TroopsWeapons().SetWeapon(design.ToObject());
    }
    // A suit of n pieces takes the colour of the n-th best: sorted, the pieces are orange, orange,
    // purple, green. So 2 gives orange, 3 purple and 4 green, and for 5 there aren't enough
    // pieces.
    for (const auto& [pieces, color] : {std::pair(2, Orange), {3, Purple}, {4, Green}, {5, None}})
        EXPECT_EQ(TroopsWeapons().GetSuitColor(
                      TroopsWeaponSuitEffect({.Arms_Type = EnumTroopsWeaponType::Artillery, .Num = pieces})),
                  color);
}

TEST_F(TroopsWeaponTest, Gallery) {
    const auto& shared = TroopsWeapons().AllianceEffectHandler;
    TroopsWeapons().SendGetConfigCmd();
    WaitUntil([] { return !TroopsWeapons().LevelCost.IsEmpty(); });
    EXPECT_TRUE(shared.AllianceEffectDatas.empty()) << "he is in no alliance";
    JoinAlliance();
    Run(1);
    CloseWindows();  // he is welcome
    // Asked again after he has joined, because the first reply came while he had no alliance and
    // held no effects of one.
    TroopsWeapons().SendGetConfigCmd();
    WaitUntil([&] { return !shared.AllianceEffectDatas.empty(); });
    Gallery({
        {"weapon-alliance", TroopsWeaponAllianceAttributeView::Open, "(at most 20%)"},
        {"weapons-artillery", [] { TroopsWeaponView::Open(EnumTroopsWeaponType::Artillery); }, "Artillery"},
    });
}
