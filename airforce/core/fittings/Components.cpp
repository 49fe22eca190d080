/*
 * Keeps the player's components in a dictionary by uuid and hands planes the ones that lie on
 * their boards. Records from the server update a stored object in place or make a new one, so the
 * dictionary, the boards and listeners share one object per uuid. A component's planeId decides
 * its board; the plane's own list is built from it, so a change shows there only after
 * RefreshUpPlane for both the old and the new plane.
 */
#include "airforce/core/fittings/Components.h"

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "app/localization/Lang.h"
#include "net/data/SFSObject.h"

AirforceComponentInfo::AirforceComponentInfo(int32_t id) : Config(Tetris_MaterialConfig::GetDataById(id)) {
    // Without a row the other fields keep their defaults; UpdateOrAddToDict tests Config and drops
    // such a component.
    if (!Config) return;
    Category = EnumItemPresenterCategory::AirplaneComponent;
    RewardType = EnumRewardType::R_AirTetrisComponet;
    Id = id;
    mColor = Config->Color;
    SetIcon(std::string(Config->Icon));
    Count.SetValue(1);
}

// Live servers may send either key.
AirforceComponentInfo::AirforceComponentInfo(const SFSObject& data)
    : AirforceComponentInfo(data.EnsureGetInt(data.ContainsKey("id") ? "id" : "item_id")) {
    if (Config) UpdateData(data);
}

std::string AirforceComponentInfo::Name() const { return Config ? Lang::GetString(Config->Name) : ""; }
std::string AirforceComponentInfo::ColorStr() const { return AirforceSpec::GetEquipQualityPic(mColor); }

void AirforceComponentInfo::UpdateData(const SFSObject& data) {
    data.Take("uuid", Uuid).Take("plane", planeId).Take("x", x).Take("y", y).Take("num", Count);
}

// ---- from the server ----

bool AirforcePluginsControl::ParseOnInit(const SFSObject& data) {
    // Data without the list change nothing; the result then tells whether a list came earlier
    // since loading.
    if (!data.ContainsKey("air_force_tetris")) return mHasInitData;
    std::set<std::string> listed;
    for (const SFSObject& each : data.GetSFSArray("air_force_tetris").Objects())
        if (const Plugin component = UpdateOrAddToDict(each)) listed.insert(component->Uuid);
    // The list is complete, so a stored uuid that it lacks is gone: with A and B stored and only B
    // listed, A is deleted.
    for (const std::string& uuid : mComponents.Keys())
        if (!listed.contains(uuid)) DeleteInfoFromDict(uuid);
    mHasInitData = true;
    return true;
}

AirforcePluginsControl::Plugin AirforcePluginsControl::UpdateOrAddToDict(const SFSObject& data) {
    if (const Plugin stored = mComponents.Get(data.EnsureGetUtfString("uuid"))) {
        stored->UpdateData(data);
        return stored;
    }
    const Plugin component = Make<AirforceComponentInfo>(data);
    if (!component->Config) return nullptr;
    if (component->Uuid.empty()) return component;  // it is only shown
    mComponents[component->Uuid] = component;
    NotifyAddInfo.Invoke(component);
    return component;
}

void AirforcePluginsControl::UpdateComponentsDict(const SFSArray& components) {
    for (const SFSObject& each : components.Objects()) UpdateOrAddToDict(each);
    InitUpPlane();
}

void AirforcePluginsControl::DeleteInfoFromDict(const std::string& uuid) {
    // Listeners run before the removal and can still look the component up by its uuid.
    if (const Plugin component = mComponents.Get(uuid)) NotifyRemoveInfo.Invoke(component);
    mComponents.Remove(uuid);
}

// ---- the planes' boards ----

void AirforcePluginsControl::InitUpPlane() {
    // RefreshUpPlane may add a plane to the list through EnsureAirplaneInfo, so the ids are
    // collected first; the set also names each plane once.
    std::set<int32_t> planes;
    for (const Ref<AirplaneInfo>& plane : mParentSystem.AirplaneCtl().GetAirplanes()) planes.insert(plane->Id);
    for (const auto& [uuid, component] : mComponents) planes.insert(component->planeId);
    for (int32_t planeId : planes) RefreshUpPlane(planeId);
}

void AirforcePluginsControl::RefreshUpPlane(int32_t planeId) {
    if (const auto plane = mParentSystem.AirplaneCtl().EnsureAirplaneInfo(planeId))
        plane->ResetComponentList(GetComponentListByAirplane(planeId));
}

void AirforcePluginsControl::ApplyLayout(int32_t planeId, const SFSArray& tetris) {
    std::set<int32_t> touched = {planeId};
    // The board is cleared first, so a component that the accepted layout leaves out ends on no
    // plane.
    for (const Plugin& component : GetComponentListByAirplane(planeId)) {
        component->planeId = AirforceSpec::NoPlane;
        component->x = component->y = 0;
    }
    for (const SFSObject& place : tetris.Objects())
        if (const Plugin component = mComponents.Get(place.EnsureGetUtfString("uuid"))) {
            // Noted before UpdateData overwrites it: if a component comes from plane 2 to plane 1,
            // plane 2 must be refreshed, too, or its list keeps the component.
            touched.insert(component->planeId);
            component->UpdateData(place);
        }
    for (int32_t each : touched) RefreshUpPlane(each);
}

// ---- questions ----

RefList<AirforceComponentInfo> AirforcePluginsControl::GetComponentListByAirplane(int32_t planeId) const {
    RefList<AirforceComponentInfo> components = mComponents.Values();
    std::erase_if(components, [&](const Plugin& each) { return each->planeId != planeId; });
    return components;
}

bool AirforcePluginsControl::IsHaveComponentByConfigId(int32_t configId) const {
    return std::ranges::any_of(mComponents, [&](const auto& entry) { return entry.second->Id == configId; });
}
