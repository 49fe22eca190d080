/*
 * Builds trial planes from server data, keeps them by type, and fills the two lists of the plane
 * shop. A trial plane reads its basic data first and then its equipment, research and components;
 * once its time is over, the queries pass it by, though it stays in the map. For the shop, the
 * player's own planes must be listed before the offers, because the offers leave out what he owns.
 */
#include "airforce/core/planes/OfferedPlanes.h"

#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "engine/core/Log.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/data/SFSObject.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"

// ---- trial planes ----

LimitTimeAirplaneInfo::LimitTimeAirplaneInfo(const SFSObject& data) {
    data.Take("disappear_time", mEndTime).Take("quality", Qulity);
    if (const SFSObject plane = data.GetSFSObject("airPlanes")) {
        ExperienceId = plane.EnsureGetInt("id");
        ParseFrom(plane);
    }
    UpdateData(data);  // its pilots and cores may stand beside it
    ReadEquipment(data.GetSFSArray("airForceEquips"));
    ReadResearch(data.GetSFSArray("airForceScience"));
    ReadComponents(data.GetSFSArray("air_force_tetris"));
}

void LimitTimeAirplaneInfo::ReadEquipment(const SFSArray& pieces) {
    for (const SFSObject& each : pieces.Objects()) {
        const auto piece = Make<AirplaneEquipInfo>(each);  // an unknown one has no Pos, and is ignored
        UpdateEquipSlotDict(static_cast<int32_t>(piece->Pos.Value()), piece);
    }
}

void LimitTimeAirplaneInfo::ReadResearch(const SFSArray& sciences) {
    for (const SFSObject& each : sciences.Objects()) {
        const auto row = Air_Force_ScienceConfig::GetDataById(each.EnsureGetInt("itemId"));
        if (!row) continue;
        const auto science = Make<AfScienceModel>(*row);
        science->ParseNormalFrom(each);
        // The key is the row's id, by which the skills below are looked up again. A later entry
        // for the same row replaces the earlier one.
        DictScienceEffectModel[row->Id] = science;
    }
    RefreshSciences();  // lists its skills as the player has researched them: its own levels replace those
    RefList<AfScienceModel> skills = ListScienceSkill.Value();
    for (Ref<AfScienceModel>& skill : skills)
        if (const auto ownSkill = DictScienceEffectModel.Get(skill->ItemId)) skill = ownSkill;
    ListScienceSkill.SetValue(std::move(skills));
    // PlaneEffects takes a plane's research from this list, so a trial plane's effects come from
    // the levels in its own data.
    ListScienceEffectModel.SetValue(DictScienceEffectModel.Values());
}

void LimitTimeAirplaneInfo::ReadComponents(const SFSArray& components) {
    RefList<AirforceComponentInfo> known;
    for (const SFSObject& each : components.Objects())
        if (const auto component = Make<AirforceComponentInfo>(each); component->Config) known.push_back(component);
    ResetComponentList(std::move(known));
}

bool LimitTimeAirplaneInfo::CanUse() const {
    // The plane is already unusable at the very millisecond of its end.
    return mEndTime <= 0 || TimeHelper::GetWorldTimestampInMilliSec() < mEndTime;
}

Ref<LimitTimeAirplaneInfo> AfLimitTimeExperienceCtrl::AddLimitTimeAirplane(const SFSObject& data) {
    const auto plane = Make<LimitTimeAirplaneInfo>(data);
    // A new offer for the same type replaces the plane, whatever its quality; a caller who wants
    // to keep the better one must compare before.
    mPlanes[plane->Id] = plane;
    return plane;
}

RefList<LimitTimeAirplaneInfo> AfLimitTimeExperienceCtrl::AddLimitTimeAirplanes(const SFSArray& planes) {
    RefList<LimitTimeAirplaneInfo> added;
    for (const SFSObject& each : planes.Objects()) added.push_back(AddLimitTimeAirplane(each));
    return added;
}

Ref<LimitTimeAirplaneInfo> AfLimitTimeExperienceCtrl::GetExperienceAirplaneInfo(const std::string& id) const {
    const auto plane = mPlanes.Get(NumberOrZero(id));
    // One that has ended is treated like one that was never lent, so callers must expect null in
    // both cases.
    return plane && plane->CanUse() ? plane : nullptr;
}

RefList<LimitTimeAirplaneInfo> AfLimitTimeExperienceCtrl::GetLimitTimeAirplaneList(
    std::optional<EnumAirplaneMarchState> marchState) const {
    RefList<LimitTimeAirplaneInfo> planes;
    for (const auto& [id, plane] : mPlanes)
        if (plane->CanUse() && (!marchState || plane->SyncInfo.StateMarch.Value() == *marchState))
            planes.push_back(plane);
    return planes;
}

// ---- the shop ----

void AirSupportControl::ParseFromServer(const SFSObject& data) {
    // A reply without this key leaves both lists as they were, while an empty list clears the
    // player's planes and builds the offers anew.
    if (!data.ContainsKey("planes")) return;
    mMyPlanes.clear();
    // It may name one that he has won, or put together, without a reply that told so: he mustn't buy that.
    for (const SFSValue& each : data.GetData("planes").Elements()) {
        const std::string id = each.ToUtfString();
        // An id that isn't a number becomes -1, and ends in the warning if no plane comes back for
        // it.
        if (const auto plane = mParentSystem.AirplaneCtl().EnsureAirplaneInfo(ParseNumber<int32_t>(id).value_or(-1)))
            mMyPlanes.push_back(plane);
        else
            Log::Warning("The shop lists plane {0} as his, but there is no such plane", id);
    }
    ResetShopAirplaneV2();
}

void AirSupportControl::ResetShopAirplaneV2() {
    mShopPlanes.clear();
    // The old offers are gone by now, so without the purchase system the shop list is empty rather
    // than out of date.
    Ptr<IAPSystem> shop = Systems().IAP();
    if (!shop) return;
    for (const auto& offer : shop->DataProvider.GetIapList(EnumIapType::AirPlanet)) {
        const auto plane = AirplaneControl::CreateAirplaneInfo(offer->AirPlanetID);
        if (!plane || std::ranges::count(mMyPlanes, plane->Id, &AirplaneInfo::Id)) continue;
        // The offer's id is written to an object made just for this list, so the player's own
        // planes aren't touched.
        plane->ExchangeID = offer->Id;
        mShopPlanes.push_back(plane);
    }
}
