#pragma once
// The marches that come against the player, each until it arrives, and the warning on the screen.

#include <set>

#include "engine/reactive/CollectionViews.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/march_views/watchtower/EnemyModel.h"

class WorldEnemyWarningView;

class WorldMapEnemyController : public KelSystemController<WorldMapSystem> {
public:
    explicit WorldMapEnemyController(WorldMapSystem& system);

    ReactiveCollection<Ref<EnemyModel>> Enemies;
    FilteredReactiveCollection<Ref<EnemyModel>> EnemieyWithAlert;  // neither ignored, nor of a friendly alliance

    bool ParsePushInit(const SFSObject& world);  // false if it lists no enemies
    void ProcessEnemyData(const SFSObject& data);
    Ref<EnemyModel> FindEnemyModelByUuid(const std::string& uuid) const;
    void ClearEnemyInfo(int64_t locationId);  // of marches to a place that his troops have left
    void IgnoreAll();                         // the current ones; stored for the next start

private:
    void OnUnloaded() override;
    void Listen();
    bool WarnsOf(const EnemyModel& enemy) const;
    void ShowWarning();
    void RemoveEnemies(const Function<bool, const EnemyModel&>& isGone);

    std::set<std::string> mIgnoredUuids;
    bool mIsListening = false;
    Ref<WorldEnemyWarningView> mWarningView;
};
