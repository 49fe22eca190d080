#pragma once
// The screens of what an alliance has on the map.

#include "alliance/war/AllianceWeaponAreaDetailViewAdapter.h"
#include "alliance/war/TerritoryModels.h"
#include "engine/core/Unbuilt.h"

class AllianceAreaTileModel;
class AllianceScienceModel;
class AllianceWeaponTileModel;
class UIContainer;

enum class TerritoryFunctionView_Type { WorldMapAll = 0, DeployAll, DeployAllRes, UpgradeOnlyChange };

// A building, and who stands there.
struct AllianceWeaponAreaDetailView {
    static void Open(const Ref<AllianceWeaponAreaDetailViewAdapter>& adapter) { Unbuilt(); }
};

struct AllianceTerritoryRepairView {
    static void Open(const Ref<AllianceAreaTileModel>& area) { Unbuilt(); }
};

// What it is good for.
struct AllianceTerritoryFunctionView {
    static void Open(const Ref<TerritoryModel>& territory, TerritoryFunctionView_Type type) { Unbuilt(); }
};

struct AllianceWeaponInfoView {
    static void AddTo(UIContainer& popup, Ptr<Node> holder, const Ref<AllianceWeaponTileModel>& weapon) { Unbuilt(); }
    static void Open(const Ref<AllianceScienceModel>& weapon) { Unbuilt(); }  // an alert: its kind, in reports
};

struct AllianceWeaponChargeView {
    static void Open(const Ref<AllianceWeaponTileModel>& weapon) { Unbuilt(); }
};
