#pragma once
// Display cases show 3D models inside the UI. Each has one model and its own camera, and is placed far away from the
// others. Cases are reused.

#include <deque>

#include "app/KelBaseSystem.h"
#include "assets/bundles/AssetBundleLoader.h"
#include "engine/world/Camera.h"

enum class EnumRTViewType {
    UI_HERO = 0,
    AIR_PLANE = 1,
    BIG_MAP_MONSTER = 2,
    SUPERMINE = 3,
    CRAZY_ROBOT_UI = 4,
    RTS_EDITOR = 5,
    TRAIN = 6
};
ENUM_NAMES(EnumRTViewType, UI_HERO, AIR_PLANE, BIG_MAP_MONSTER, SUPERMINE, CRAZY_ROBOT_UI, RTS_EDITOR, TRAIN)

class RTDisplayCase : public Counted {
public:
    RTDisplayCase(EnumRTViewType viewType, Ptr<Node> root);

    EnumRTViewType ViewType;
    Ref<Node> RootGo;
    Ref<Camera> RtCamera;                // none when the template has none
    Ref<Node> Old3DLights, New3DLights;  // a model's UI3DHeroDirector chooses one; each may be missing

    void Sleep();
    void Revive() { RootGo->SetActive(true); }
    void Destroy();

private:
    void DropTexture();
};

class DisplayCaseSystem : public KelBaseSystem {
public:
    explicit DisplayCaseSystem(KelSystemManager& manager) : KelBaseSystem(manager) {}

    static constexpr int32_t ADD_Y = 100;  // between two cases
    static int GetLayer() { return 27; }   // "DisplayCase", which the cases' cameras show

    Ref<RTDisplayCase> GetDisplayCase(EnumRTViewType viewType);  // none when its template is missing
    void RecycleDisplayCase(Ptr<RTDisplayCase> displayCase);

    void OnUnloaded() override;  // a case in use ends with its view

private:
    Ref<Node> LoadDisplayCase(EnumRTViewType viewType);
    Ref<RTDisplayCase> CreateDisplayCase(EnumRTViewType viewType);

    OrderedMap<EnumRTViewType, std::deque<Ref<RTDisplayCase>>> mSleepingCases;
    OrderedMap<EnumRTViewType, DisposableAsset<Template>> mTemplates;
};
