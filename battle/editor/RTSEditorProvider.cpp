/*
 * Keeps the editor's working state and moves maps between the battle, JSON text and files. The
 * config is copied from the battle on first use, edited in place, and reaches the battle again
 * only through ApplyCfgFile. A map is written from the placements after their positions have been
 * updated from the units on the ground. Loading and trying out a map both go through HandOver,
 * which feeds the text to the battle as a reply, so neither needs code of its own to read the
 * units.
 */
#include "battle/editor/RTSEditorProvider.h"

#include <optional>

#include "battle/combat/BattleContainers.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "engine/core/Slot.h"
#include "engine/data/JsonValue.h"
#include "engine/io/Files.h"
#include "engine/math/Round.h"
#include "ui/core/UIManager.h"

namespace {

struct Edited {
    // Empty until InitCfgFile is first called.
    std::optional<RTSCfgFile> config;
    std::string mapName = "pve_level_map", readMapName = "pve_level_map";
};
Slot<Edited> edited;

std::string Folder() { return Files::DataFolder() + "/Editor_Export/"; }

// Passes the map to the battle as if it were the server's reply to an attack.
void HandOver(const std::string& map, EnumRTSClimbAttack_Type attackType, EnumRTSGameType gameType) {
    constexpr int32_t level = 101;  // any of the campaign would do: the map comes from here
    SFSObject reply;
    // The whole map travels as one text under "data", in the form that GetMapJson produces.
    reply.PutUtfString("data", map);
    const Ref<BattleMapArrangement>& arrangement = RTSBattleLayer::Find()->BattleMapArrangement;
    arrangement->PreparationData->ClimbAttackType = attackType;
    arrangement->OnResponseClimbAttack(reply, Make<RTSClimbAttackCmd>(level, 0, gameType));
}

}  // namespace

namespace RTSEditorProvider {

void Open() {
    const Ref<BattleMapArrangement>& arrangement = RTSBattleLayer::Find()->BattleMapArrangement;
    arrangement->PreparationData->ClimbAttackType = EnumRTSClimbAttack_Type::Editor;
    arrangement->PreparationData->GameType = EnumRTSGameType::RTS_Editor;
    arrangement->PrepareMap();
}

// ---- the config ----

RTSCfgFile& InitCfgFile() {
    // The copy is made once. Later calls return the same object, so edits from all views gather in
    // it and the battle's own config is untouched until ApplyCfgFile.
    if (!edited->config) edited->config = RTSCfgContainers::Get().CfgFile();
    return *edited->config;
}

void ApplyCfgFile() { RTSCfgContainers::Get().OnInitialize(InitCfgFile()); }

// "... can only be exported in the engine's editor"
void SaveRTSCfgFile() { UIManager::CreateConfirmAlert("\"RTSConfig.prefab\"只支持loom下导出"); }

// ---- the map ----

std::string& MapCfgFileName() { return edited->mapName; }
std::string& ReadMapCfgFileName() { return edited->readMapName; }

namespace {

// Copies the present positions into the placements, which are matched by ID. Anything whose ID has
// no placement is skipped.
void UpdatePlacements(RTSBattleLayer& layer) {
    const auto place = [&layer](int32_t id, int32_t x, int32_t z) {
        const auto& configs = layer.UnitConfigs->EditorConfigs;
        const auto found = std::ranges::find(configs, id, [](const auto& each) { return each->ID; });
        if (found == configs.end()) return;
        (*found)->PosX = x;
        (*found)->PosZ = z;
    };
    layer.ActiveSubsets->Foreach([&](RTSActiveEntity& unit) {
        const Vector3 position = unit.SelfData().Position.Value();
        // Positions are rounded to whole numbers, as the placements store integers. Units without
        // a UnitConfig don't come from a placement and are left out.
        if (unit.SelfData().UnitConfig) place(unit.SelfData().UnitConfig->ID, Round32(position.x), Round32(position.z));
    });
    layer.GroundInputSubsets->Foreach([&](GroundInputEntity& marker) { place(marker.ID, marker.PosX, marker.PosZ); });
}

}  // namespace

std::string GetMapJson() {
    RTSBattleLayer& layer = *RTSBattleLayer::Find();
    // Has to run before the placements are read, or units moved since they were placed would be
    // written at their old positions.
    UpdatePlacements(layer);
    JsonValue map;
    // The first element describes the ground, and the units follow it. A placement with PosX 12
    // and PosZ 30 is written as X 30 and Y 12.
    map.Add(JsonValue().Set("map_type", static_cast<int32_t>(layer.PreparationData().BackgroundName)));
    for (const Ref<BattleUnitConfig>& config : layer.UnitConfigs->EditorConfigs) {
        JsonValue unit;
        unit.Set("ID", config->ID).Set("CID", config->ConfigID);
        // The server's x is the map's z.
        unit.Set("X", config->PosZ).Set("Y", config->PosX).Set("P1", config->Param1);
        // P1 is always written, but P2 and P3 only when above 0, and UUID only when it isn't
        // empty.
        if (config->Param2 > 0) unit.Set("P2", config->Param2);
        if (config->Param3 > 0) unit.Set("P3", config->Param3);
        if (!config->HeroUuid.empty()) unit.Set("UUID", config->HeroUuid);
        map.Add(unit);
    }
    return map.Text();
}

void SaveMapCfgFile() {
    const std::string path = Folder() + Files::SafeName(MapCfgFileName());
    // The path is fixed when the question is asked, while the map is gathered when it is
    // confirmed. Success is reported only if the write succeeds.
    const Callback<> save([path] {
        if (Files::Write(path, GetMapJson() + "\n")) UIManager::CreateToast("保存成功！");  // "Saved!"
    });
    UIManager::CreateConfirmAlert("确认将map信息导出到" + path + "?", save);  // "Export the map to ...?"
}

namespace {

// What can't be read leaves the map as it is.
void LoadMap(const std::string& path) {
    // Both checks come before anything is removed: the file must be readable and its JSON must be
    // a list, as GetMapJson writes it.
    const std::optional<std::string> map = Files::Read(path);
    if (!map) return UIManager::CreateToast("不能存在目录！" + path);  // "There is no ..."
    // "Not loaded! ..."
    if (JsonValue::Parse(*map).GetKind() != JsonValue::Kind::List) return UIManager::CreateToast("加载失败！" + path);
    UIManager::CloseViewInLayers({ViewLayer::Popup});
    const Ref<RTSBattleLayer> layer = RTSBattleLayer::Find();
    // The old units are removed before the reply is handled, so that the units created below are
    // those of the loaded map.
    layer->BattleMapArrangement->RemoveAllEditorUnit();
    HandOver(*map, EnumRTSClimbAttack_Type::Editor, EnumRTSGameType::RTS_Editor);
    layer->BattleMapArrangement->CreateGameBackground(layer->PreparationData().BackgroundName);
    // Each unit is created with its existing placement passed along, so its position and
    // parameters come from the loaded map.
    for (const Ref<BattleUnitConfig>& config : layer->UnitConfigs->EditorConfigs)
        layer->BattleMapArrangement->CreateEditorUnit(std::to_string(config->ConfigID), config);
    UIManager::CreateToast("加载成功！");  // "Loaded!"
}

}  // namespace

void ReLoadMapCfgFile() {
    const std::string path = Folder() + Files::SafeName(ReadMapCfgFileName());
    // "Load the map ...?"
    UIManager::CreateConfirmAlert("确认加载地图信息" + path + "?", Callback<>([path] { LoadMap(path); }));
}

// ---- trying it out ----

void StartPreBattle() {
    // The edited config is applied first, so the trial battle uses it. The map is taken from the
    // current placements directly, without being saved to a file, and is handed over as an attack
    // instead of an editor map.
    ApplyCfgFile();
    HandOver(GetMapJson(), EnumRTSClimbAttack_Type::Attack, EnumRTSGameType::RTS_PreBattle);
}

}  // namespace RTSEditorProvider
