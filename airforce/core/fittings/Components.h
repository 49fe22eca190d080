#pragma once
// Components: they give their effects to the plane on whose board they are.

#include "app/KelBaseSystem.h"
#include "config/combat/PlaneTables.h"
#include "engine/core/SafeAction.h"
#include "ui/items/ItemPresenterInfo.h"

class AirforceSystem;
class SFSArray;

// Without a row in the table (no Config) it is invalid, and is never stored.
class AirforceComponentInfo : public ItemPresenterInfo {
public:
    explicit AirforceComponentInfo(int32_t id);
    explicit AirforceComponentInfo(const SFSObject& data);

    const Ptr<const Tetris_MaterialConfigLine> Config;
    std::string Uuid;  // empty for one that is only shown
    int32_t planeId = -1;
    int32_t x = 0, y = 0;  // row and column of its upper left corner, from 1
    ReactiveProperty<bool> IsNewFlag;

    std::string Name() const override;
    std::string Desc() const override { return Config ? Config->GetEffectDesc() : ""; }
    std::string ColorStr() const override;
    void UpdateData(const SFSObject& data);
};

class AirforcePluginsControl : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;
    using Plugin = Ref<AirforceComponentInfo>;

    SafeAction<Plugin> NotifyAddInfo, NotifyRemoveInfo;  // a component has come; one is about to go

    // ---- from the server ----
    bool ParseOnInit(const SFSObject& data);
    Plugin UpdateOrAddToDict(const SFSObject& data);
    void UpdateComponentsDict(const SFSArray& components);  // keeps components that the list lacks; nobody calls it
    void DeleteInfoFromDict(const std::string& uuid);

    // ---- the planes' boards ----
    void InitUpPlane();
    void RefreshUpPlane(int32_t planeId);
    void ApplyLayout(int32_t planeId, const SFSArray& tetris);  // as the server has accepted it

    // ---- questions ----
    const OrderedMap<std::string, Plugin>& DictAirforceComponets() const { return mComponents; }
    Plugin GetComponetInfoByUuid(const std::string& uuid) const { return mComponents.Get(uuid); }
    RefList<AirforceComponentInfo> GetComponentListByAirplane(int32_t planeId) const;  // -1: those in the bag
    bool IsHaveComponentByConfigId(int32_t configId) const;

private:
    void OnUnloaded() override { mHasInitData = false; }

    OrderedMap<std::string, Plugin> mComponents;
    bool mHasInitData = false;
};
