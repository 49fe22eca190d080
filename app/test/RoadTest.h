#pragma once
// The fixture of tests that take a player's whole road, from the loading window on.

#include "city/buildings/BuildingSystem.h"
#include "devserver/PlayTest.h"
#include "login/LoginSystem.h"
#include "net/NetSystem.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"

class Road : public PlayTest {
protected:
    Road() {
        BeginsAtHome = false;
        Downloads = true;
    }

    static SFSClientAgent& SFS() { return Systems().Net()->SFS(); }
    static Ref<CameraProperty> Eye() { return Scenes().Layer<CameraLayer>()->CurrentCamera()->GetCamera(); }
    static bool IsPlaying() { return IsHome() && SFS().IsConnected(); }
    static void ComeHome() {
        PlayTest::ComeHome();
        Run(1);  // until his things move
    }
    static bool IsMainSelected() {
        return Systems().Building()->InputMgr().SelectedBuilding() ==
               Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN);
    }
};
