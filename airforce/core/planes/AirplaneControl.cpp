/*
 * Keeps the list of the player's planes, answers which of them is in a given state or should
 * march, and adds up the effects they give. Server data come in through UpdateOrAdd, while
 * EnsureAirplaneInfo can make a plane from its id alone; both use FindOrAdd, which keeps one
 * object per id. FindOrAdd and UpdateOrAdd don't notify, so their callers set RefreshDict.
 * ParseOnInit only remembers the plane to show, and OnAllSystemsInitialized applies it later.
 */
#include "airforce/core/planes/AirplaneControl.h"

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"
#include "effects/BuffParams.h"
#include "engine/core/Log.h"
#include "engine/text/Parse.h"
#include "net/data/SFSObject.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/purchases/IAPSystem.h"

// ---- life ----

void AirplaneControl::OnLoaded() {
    if (Ptr<IAPSystem> shop = Systems().IAP()) shop->PurchaseHandler.RegisterPurchaseHandler(this).AddTo(Disposables());
}

void AirplaneControl::OnUnloaded() {
    mHasInitData = false;
    mBaseLevelSubscription.Dispose();
}

bool AirplaneControl::ParseOnInit(const SFSObject& data) {
    if (const SFSArray planes = data.GetSFSArray("airPlanes")) {
        mParentSystem.mAirforcePlayerPrefsControl.TakePlanesWithDefault(planes);
        mHasInitData = true;
    }
    if (const SFSObject trial = data.GetSFSObject("experience_plane"); trial.Size() > 0)
        mParentSystem.AfLimitTimeExperienceCtrl.AddLimitTimeAirplane(trial);
    // If the data tell no "show_plane", the plane shown so far remains the one to apply.
    mPlaneToShow = ShowPlaneId.Value();
    if (mParentSystem.IsUnlock()) data.Take("show_plane", mPlaneToShow);
    data.Take("air_equip_active_plane", ActiveAirplane);
    return mHasInitData;
}

void AirplaneControl::OnAllSystemsInitialized() {
    // The server may unlock planes later than IsUnlock does. So only now does the login's plane get into the city: one
    // that is taken out never comes back.
    const bool isUnlocked = Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::FJSD);
    UpdateShowPlaneId(isUnlocked ? mPlaneToShow : -1);
    const auto onLevel = [this] {
        for (const Ref<AirplaneInfo>& plane : mPlanes) {
            plane->RefreshEquipSlotUnlock();
            plane->RefreshPlaneAttrInfo();  // the attributes are 0 until planes are unlocked
        }
    };
    mBaseLevelSubscription = City().BaseLevel.Subscribe({this, onLevel});
}

// ---- from the server ----

Ref<AirplaneInfo> AirplaneControl::FindOrAdd(int32_t id) {
    if (Ref<AirplaneInfo> stored = GetAirplaneInfo(id)) return stored;
    Ref<AirplaneInfo> plane = CreateAirplaneInfo(id);
    // A plane that can't be initialised is not stored, and callers get null.
    if (!plane) return nullptr;
    mPlanes.push_back(plane);
    plane->RefreshEquipSlotUnlock();
    return plane;
}

Ref<AirplaneInfo> AirplaneControl::UpdateOrAdd(const SFSObject& data) {
    const std::string id = data.EnsureGetUtfString("id");
    // Text that isn't a number is looked up as -1.
    Ref<AirplaneInfo> plane = FindOrAdd(ParseNumber<int32_t>(id).value_or(-1));
    if (plane)
        UpdatePlane(*plane, data);
    else
        Log::Warning("There is no plane {0}", id);
    return plane;
}

void AirplaneControl::UpdatePlane(AirplaneInfo& plane, const SFSObject& data) {
    // Runs first: the test of the default reads its result, and FollowSeats compares the pilots
    // with the plane's updated slots.
    plane.UpdateData(data);
    if (plane.SyncInfo.D.Value()) mParentSystem.mAirforcePlayerPrefsControl.SetDefaultAirplane(plane.Config.IDStr);
    if (data.ContainsKey("pilots")) mParentSystem.PilotCtl.FollowSeats(plane);
}

void AirplaneControl::UpdateAirplaneDict(const SFSArray& planes) {
    for (const SFSObject& each : planes.Objects()) UpdateOrAdd(each);
    // One notification for the whole batch. It is forced because the value is set to true each
    // time and so may not change.
    RefreshDict.SetValueAndForceNotify(true);
}

Ref<AirplaneInfo> AirplaneControl::AddOrUpdateInfo(const SFSObject& data) {
    Ref<AirplaneInfo> plane = UpdateOrAdd(data);
    RefreshDict.SetValueAndForceNotify(true);
    return plane;
}

bool AirplaneControl::HandlePurchase(Ptr<GoldExchangeItem>, const SFSObject& data) {
    // False means that the purchase held no plane; an unknown plane still counts as handled.
    if (!data.ContainsKey("plane")) return false;
    AddOrUpdateInfo(data.GetSFSObject("plane"));
    return true;
}

void AirplaneControl::UpdateShowPlaneId(int32_t planeId) {
    // Set before the early return: an update between ParseOnInit and OnAllSystemsInitialized must
    // replace the login's plane, or that one would be applied over it.
    mPlaneToShow = planeId;  // also after a login that tells none
    if (ShowPlaneId.Value() == planeId) return;
    ShowPlaneId.SetValue(planeId);
    Systems().Building()->LogicCtrl().ChangeShowPlane(planeId);
}

void AirplaneControl::RefreshAllPlaneScience() {
    // Planes made later don't need this, as CreateAirplaneInfo refreshes their sciences itself.
    for (const Ref<AirplaneInfo>& plane : mPlanes) plane->RefreshSciences();
}

// ---- planes ----

Ref<AirplaneInfo> AirplaneControl::GetAirplaneInfo(int32_t id) const {
    const auto found = std::ranges::find(mPlanes, id, &AirplaneInfo::Id);
    return found == mPlanes.end() ? nullptr : *found;
}

Ref<AirplaneInfo> AirplaneControl::GetAirplaneInfo(const std::string& id) const {
    return GetAirplaneInfo(ParseNumber<int32_t>(id).value_or(-1));
}

Ref<AirplaneInfo> AirplaneControl::EnsureAirplaneInfo(int32_t id) {
    // Asked before FindOrAdd stores the plane; afterwards it would be known in any case, and
    // listeners wouldn't hear of it.
    const bool isKnown = IsMyAirplane(id);
    Ref<AirplaneInfo> plane = FindOrAdd(id);
    if (plane && !isKnown) RefreshDict.SetValueAndForceNotify(true);
    return plane;
}

Ref<AirplaneInfo> AirplaneControl::CreateAirplaneInfo(int32_t id) {
    // The plane is made but not stored, as FindOrAdd does that; so this also serves for planes
    // that the player doesn't have.
    Ref<AirplaneInfo> plane = Make<AirplaneInfo>(id);
    if (!plane->InitSucced) return nullptr;
    plane->RefreshSciences();
    return plane;
}

Ref<AirplaneInfo> AirplaneControl::CreateAirplaneInfo(const std::string& id) {
    return CreateAirplaneInfo(ParseNumber<int32_t>(id).value_or(-1));
}

AirplaneCoreInfo AirplaneControl::CreateCoreInfo(int32_t coreId, int32_t coreLv) {
    AirplaneCoreInfo core;
    core.SetData(coreId, coreLv);
    return core;
}

// ---- guards and marches ----

Ptr<AirplaneInfo> AirplaneControl::GetAirplaneInState(EnumAirplaneState state) const {
    // If several planes share the state, the first in the list wins.
    for (const Ref<AirplaneInfo>& plane : mPlanes)
        if (plane->SyncInfo.State.Value() == state) return plane;
    return nullptr;
}

bool AirplaneControl::HasAirplaneInState(int32_t id, EnumAirplaneState state) const {
    const Ref<AirplaneInfo> plane = GetAirplaneInfo(id);
    return plane && plane->SyncInfo.State.Value() == state;
}

Ref<AirplaneInfo> AirplaneControl::GetMarchAirplane() const {
    const AirforcePlayerPrefsControl& prefs = mParentSystem.mAirforcePlayerPrefsControl;
    const Ref<AirplaneInfo> chosen = GetAirplaneInfo(prefs.AirplaneChooseId.Value());
    // The choice counts only once a default has been set, and only while that plane is idle;
    // otherwise the strongest idle plane goes.
    if (prefs.HasSetDefaultAirplane && chosen && chosen->IsIdle()) return chosen;
    Ref<AirplaneInfo> best;
    // A tie keeps the earlier plane: of idle ones with 300, 500 and 500, the second goes. The
    // result is null if none is idle.
    for (const Ref<AirplaneInfo>& plane : mPlanes)
        if (plane->IsIdle() && (!best || plane->SyncInfo.AirplanePower.Value() > best->SyncInfo.AirplanePower.Value()))
            best = plane;
    return best;
}

// ---- slots ----

std::vector<int32_t> AirplaneControl::GetAirplaneEquipSlotCondition(AirplaneEquipPos pos) {
    const auto row = Air_Force_Equip_PosConfig::LastBy<&Air_Force_Equip_PosConfigLine::Type>(static_cast<int32_t>(pos));
    return row ? row->Condition : std::vector<int32_t>();
}

bool AirplaneControl::IsUnlockForAirplaneEquipPos(AirplaneEquipPos pos) {
    const std::vector<int32_t> condition = GetAirplaneEquipSlotCondition(pos);
    // Only a pair of building type and level is a condition; a slot without a row, or with another
    // count of numbers, is open.
    if (condition.size() != 2) return true;
    const EnumBuildingType type{condition[0]};
    const int32_t neededLevel = condition[1];
    Ptr<BuildingSystem> city = Systems().Building();
    // The highest building of the type decides: if level 10 is needed, one at 9 keeps the slot
    // shut and one at 10 opens it. Without a city it stays shut.
    return city && city->DataProvider().GetMaxLvOfBuildByType(type) >= neededLevel;
}

// ---- effects ----

EffectValue AirplaneControl::GetEffectValue(GameEffect effect, const AbsBuffParam* param) {
    const bool inDefense = AfEffectProvider::isEffectWorkInDefense(effect),
               inEconomic = AfEffectProvider::isEffectWorkInEconomic(effect);
    // The cast gives null for a null param or another kind of param, and then no marching plane
    // takes part.
    const auto* march = dynamic_cast<const IAirplane_BuffParam*>(param);
    const Ptr<AirplaneInfo> flying = march ? march->Plane : nullptr;
    // No plane gives it, so it counts once. If its row names an area, marches without a plane have it, too.
    if (effect == GameEffect::AIR_ACTIVE_SKILL_MARCH_LIGHTNING)
        return EffectValue(inDefense || inEconomic || flying ? GetEffectValue(nullptr, effect) : 0);
    // Each role adds its own plane: for an effect that works only in defence, 10 from that guard
    // and 5 from the marching plane give 15, and the economic guard isn't asked.
    double sum = 0;
    if (inDefense) sum += GetEffectValue(GetGuardBattleZonePlane(), effect);
    if (inEconomic) sum += GetEffectValue(GetGuardEconomicZonePlane(), effect);
    if (flying) sum += GetEffectValue(flying, effect);
    return EffectValue(sum);
}

float AirplaneControl::GetEffectValue(Ptr<AirplaneInfo> plane, GameEffect effect) const {
    // A missing plane gives 0, so the guards can be passed on without a test.
    if (effect != GameEffect::AIR_ACTIVE_SKILL_MARCH_LIGHTNING)
        return plane ? PlaneEffects::GetEffectValue(*plane, effect) : 0;
    // The lightning comes from a skill of the player's research, and not from a plane.
    const AfScienceDataProvider& research = mParentSystem.AfScienceDataProvider;
    const auto skill = research.GetAfScienceModelById(research.EffectToSkillMap.Get(effect));
    // The result is 0 if no skill is found for the effect, or while the skill isn't taking effect.
    return skill && skill->IsTakingEffect() ? static_cast<float>(skill->EffectValue()) : 0;
}
