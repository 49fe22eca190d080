/*
 * Plays through the battle editor by pressing its buttons, and checks the results in the battle
 * layer's list of placed units, in the exported map and in the messages sent. Each test begins
 * with OpenEditor, which gets the assets and enters the battle scene; units are then placed
 * through the menu or directly through BattleMapArrangement. The tests cover saving and loading a
 * map, the footprint under a tapped unit, and a trial fight with a changed weapon.
 */
#include "battle/combat/BattleContainers.h"
#include "battle/editor/RTSEditorProvider.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "devserver/PlayTest.h"
#include "engine/device/Input.h"
#include "engine/io/Files.h"
#include "scene/core/SceneSystem.h"

namespace {

class BattleEditorTest : public PlayTest {
protected:
    // Looks up the current layer at each call, so it can be used again after a trial fight has
    // come and gone.
    static RefList<BattleUnitConfig>& Placed() { return RTSBattleLayer::Find()->UnitConfigs->EditorConfigs; }

    BattleEditorTest() { Downloads = true; }

    // The editor is opened twice: the first time leads to the download, the second enters the
    // battle once the assets are there.
    void OpenEditor() {
        RTSEditorProvider::Open();
        Press("Download");
        WaitUntil(
            [] { return RTSBattleLayer::Find()->BattleMapArrangement->EnsureRtsAsset("", /*showAlertView=*/false); });
        CloseWindows();
        RTSEditorProvider::Open();
        Arrive(SceneType::RTSBattle);
        Run(1);
    }
    void Place(const char* tab, const char* id) {
        Press("Units");
        Press(tab);
        Press(id);
        Look(std::string("editor-") + id);
        Press("Place");
    }
    void Confirm(const char* window, const char* row) {
        Press(window);
        Press(row);
        Press("OK");
    }
};

TEST_F(BattleEditorTest, AMapIsMadeSavedAndLoaded) {
    OpenEditor();
    Look("editor");
    Place("Houses", "1201");
    Place("Houses", "1102");
    Look("editor-placed");
    RTSBattleLayer::Find()->BattleMapArrangement->CreateEditorUnit("407000");  // one of a squad can't stand there alone
    // Two, not three: the squad member was refused and left no entry. The last ID is 2, so it
    // belongs to the second house.
    ASSERT_EQ(Placed().size(), 2u);
    EXPECT_EQ(Placed().back()->ID, 2);

    // Waits for the toast to come before waiting for it to go; the second wait alone could pass
    // before the toast has appeared.
    WaitUntil([] { return bool(Sees("category error!")); });
    WaitUntil([] { return !Sees("category error!"); });  // it lies over the menu
    Press("Map");
    Look("editor-map");
    PressBack();
    Confirm("Export", "MapConfig");
    EXPECT_TRUE(Files::Exists(Files::DataFolder() + "/Editor_Export/pve_level_map"));

    CloseWindows();

    // Taken before the units are removed. What the reload brings back must then give the same
    // text, so nothing may be lost or reordered on the way through the file.
    const std::string map = RTSEditorProvider::GetMapJson();
    RTSBattleLayer::Find()->BattleMapArrangement->RemoveAllEditorUnit();
    RTSEditorProvider::ReLoadMapCfgFile();
    Press("OK");
    EXPECT_EQ(RTSEditorProvider::GetMapJson(), map);
}

TEST_F(BattleEditorTest, WhatIsTappedLiesOnAFootprint) {
    OpenEditor();
    CloseWindows();
    constexpr const char *house = "1102", *placeForTroops = "305";
    for (const char* unit : {house, placeForTroops})
        RTSBattleLayer::Find()->BattleMapArrangement->CreateEditorUnit(unit);
    for (const Ref<BattleUnitConfig>& placed : Placed()) {
        const Ref<BindingPropertyEntity> entity = RTSBattleLayer::Find()->EntityMgr().TryGetEntity(placed->EntityId);
        const auto marker = Cast<GroundInputEntity>(entity);
        // The footprint hangs below different nodes: a ground marker's collider object, or an
        // active unit's render target.
        const Ref<Node> around =
            marker ? marker->Render()->Collider.ColliderObj() : Cast<RTSActiveEntity>(entity)->Render()->Target();
        // Checked before the tap as well, so that the footprint found afterwards is known to come
        // from it.
        EXPECT_FALSE(around->Find("building_indicator"));
        Cast<SceneEntity>(entity)->OnClick();
        EXPECT_TRUE(around->Find("building_indicator")) << placed->ConfigID;
        Run(0.5);
        Look("editor-footprint-" + std::to_string(placed->ConfigID));
    }
}

TEST_F(BattleEditorTest, AnEditedWeaponIsTriedOutAndNobodyHearsOfIt) {
    OpenEditor();
    Place("Houses", "1102");
    Place("Houses", "1201");
    Press("Weapons");
    ScrollTo("1201");
    Press("1201");
    Tap("inp", "maxRange");
    // Selects and deletes the old range first; otherwise 777 would be added to the digits already
    // there.
    Input::Press({.key = Key::A, .control = true});
    Input::Press({Key::Backspace, ""});
    Input::Type("777");
    Run(0.5);
    Look("editor-weapon");
    Press("Fight");
    Press("OK");
    WaitUntil([] { return bool(Sees("Choose your heroes")); });
    Press("Attack");
    WaitUntil([] { return bool(Sees("Time left")); });  // after a glimpse of the city
    Arrive(SceneType::RTSBattle);
    Run(1);
    Look("trial-fight");
    // Finds the tower by its config, skipping units that have none. Its weapon must show the typed
    // 777, which proves that the fight uses the edited record.
    const Ref<RTSActiveEntity> tower = RTSBattleLayer::Find()->ActiveSubsets->TryGetEntity([](RTSActiveEntity& unit) {
        return unit.SelfData().UnitConfig && unit.SelfData().UnitConfig->ConfigID == 1201;
    });
    ASSERT_TRUE(tower && tower->SelfData().UnitWeapon);
    EXPECT_EQ(tower->SelfData().UnitWeapon->maxRange, 777);

    PressBack();
    WaitUntil([] { return bool(Sees("Weapons")); });
    EXPECT_EQ(Placed().size(), 2u);
    Look("editor-after-the-trial");
    // A trial runs locally: neither its start nor its result may have been sent.
    EXPECT_TRUE(AllSent("rts.start.fight.pata").empty());
    EXPECT_TRUE(AllSent("rts.send.fight.result.pata").empty());
}

}  // namespace
