/*
 * Drives the client as a player would, by taps and scene changes, with waits until the result is
 * there. Pass and Open instead write into the server's record, so they come before the client
 * loads it. For a battle, the attack must already have been started: Land waits for the scene and
 * puts the heroes down, and FightOn waits for the end.
 */
#pragma once
// What tests on the campaign's map do: they enter it, look at its places and tap them, and fight a battle to its end.

#include <array>
#include <chrono>
#include <thread>

#include "assets/content/AssetDownloader.h"
#include "battle/campaign/RTSZone.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/map/BattleGrounds.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/GroundInputEvent.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "devserver/PlayTest.h"
#include "scene/core/SceneSystem.h"

class CampaignWalk : public PlayTest {
public:  // also for walks that only pass here
    // Needs the layer to exist. Tests use it from the home scene and after a login too.
    static RTSZoneLayer& Zone() { return *RTSZoneLayer::Find(); }

    // What battles need is downloaded meanwhile. The game's time doesn't wait for a busy disk, so each frame does.
    static void AwaitDownloads() {
        using enum EnumRtsBackgroundName;
        const auto isHere = [](const char* group) {
            return !AssetDownloader::NeedDownloadGroup(EnumLoaderType::Scene, group);
        };
        // Starts the download; the wait below ends when the units and the four grounds are here.
        BattleMapArrangement::SilentDownloadRtsAsset();
        WaitUntil([&] {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            return isHere(BattleGrounds::unitGroup) &&
                   std::ranges::all_of(std::array{ChuFang, BingXiang, YuShi, SecretBase},
                                       [&](auto ground) { return isHere(BattleGrounds::Of(ground).assetGroup); });
        });
    }
    static void EnterMap() {
        Systems().Scene()->TrySwitchScene(SceneType::RTSZone);
        Arrive(SceneType::RTSZone);
        Run(2);
    }
    static void GoHome() {
        PressBack();
        Arrive(SceneType::Home);
    }
    // Taps the spot where the place appears on the screen, so LookAt comes first for one that may
    // be out of view. On an unknown name the test is marked as failed, but continues after this
    // call.
    static void TapPlace(const std::string& name) {
        const Ref<Node> place = RTSZone::FindNodeEntity(name).Object;
        ASSERT_TRUE(place) << name;
        TapAt(OnScreen(place->Position()));
        Run(0.5);
    }
    static void LookAt(const std::string& name) {
        const Ref<Node> place = RTSZone::FindNodeEntity(name).Object;
        Zone().Provider->CameraLastPos = place->Position();
        // Cleared so that Locate moves the camera again, now to the position just set.
        Zone().HasLocateZoneMap = false;
        Zone().Locate();
        Run(0.3);
    }

    static void Fight() {
        Land();
        FightOn();
    }
    // Everybody at once.
    static void Land() {
        Arrive(SceneType::RTSBattle);
        Run(1);
        const Ref<RTSBattleLayer> battle = RTSBattleLayer::Find();
        RefList<GroundInputEntity> fields;
        battle->GroundInputSubsets->Foreach([&](GroundInputEntity& field) { fields.push_back(&field); });
        // Also keeps the remainder below from dividing by zero.
        ASSERT_FALSE(fields.empty());
        size_t next = 0;
        RefList<RTSVirtualHeroEntity> heroes;
        battle->VirtualHeroSubsets->Foreach([&](RTSVirtualHeroEntity& hero) { heroes.push_back(&hero); });
        for (const Ref<RTSVirtualHeroEntity>& hero : heroes) {
            // Takes the fields in turn: with 3 fields, 5 heroes go to fields 0, 1, 2, 0 and 1.
            const GroundInputEntity& field = *fields[next++ % fields.size()];
            // Selects the hero directly, so that the tap on the ground is meant for him.
            battle->BattleMapArrangement->GroundInputEvent->SetSelectedTroopUuid(hero->ClusterConfig->CfgHeroUid);
            // The middle of the field, whose position is its corner.
            TapAt(OnScreen(Vector3(static_cast<float>(field.PosX) + 5, 0, static_cast<float>(field.PosZ) + 5)));
        }
    }
    static void FightOn() {
        const Ref<RTSBattleLayer> battle = RTSBattleLayer::Find();
        // A battle lasts 300 seconds at most.
        WaitUntil([battle] { return !battle->BattleMapArrangement->Referee->InBattle(); }, 310);
        Run(4);
    }

protected:
    void Pass(int32_t levels) {
        // Level ids are 100 plus the number, so Pass(4) records 101 to 104.
        for (int32_t level = 1; level <= levels; ++level) Player().Kept["battles"]["passed"].Add(100 + level);
    }
    void Open(int32_t areas) {
        for (int32_t area = 1; area <= areas; ++area) Player().Kept["campaign"]["open"].Add(area);
    }
};
