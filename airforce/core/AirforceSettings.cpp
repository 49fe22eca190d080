/*
 * Keeps the settings of the equipment bag and the free draw, the default plane, and the marks of
 * things not yet seen. ParseOnInit takes the first settings, and later replies can move the free
 * draw through TakeNextFree. A chosen plane isn't stored directly: the server's answer is parsed
 * while a flag is set, and only then does SetDefaultAirplane accept an id. The marks must be
 * loaded from the device before the stores are followed, because following copies them onto the
 * things at hand and then listens for changes.
 */
#include "airforce/core/AirforceSettings.h"

#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "engine/Engine.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

// ---- the server's settings and the bag ----

void AirforceDataProviderControl::ParseOnInit(const SFSObject& data) {
    data.Take("airForceSwitch2", AirforceEquipV2Switch).Take("airForceSwitch", AirportOpen);
    data.Take("air_equip_active_page", EquipPage).Take("afep_compound_ratio", AirplaneEquipPartCompoundRatio);
    data.Take("air_equip_sapce", MaxBagNum);
    data.Take("air_equip_buy_space_num", BuySpaceNum).Take("air_equip_space_gold", BuySpaceGold);
    TakeNextFree(data);
}

void AirforceDataProviderControl::TakeNextFree(const SFSObject& data) {
    if (!data.ContainsKey("next_free")) return;
    // Whole division turns milliseconds into seconds and drops the rest: 90500 becomes 90.
    AirforceEquipFreeLotteryTime.SetValue(static_cast<double>(data.EnsureGetLong("next_free") / 1000));
    // Without this, the time left would stay stale until the next tick.
    TickAirforceEquipFreeLotteryTime();
}

void AirforceDataProviderControl::TickAirforceEquipFreeLotteryTime() {
    const auto now = static_cast<double>(TimeHelper::GetWorldTimestampInSec());
    // Never negative: a draw due at 1000 has 60 seconds left at 940, and 0 at 1010.
    AirforceEquipFreeLotteryTimeLeft.SetValue(std::max(AirforceEquipFreeLotteryTime.Value() - now, 0.0));
}

bool AirforceDataProviderControl::CheckEquipBagNum() {
    const auto count = static_cast<int32_t>(mParentSystem.EquipCtr.MapCurAirplaneEquips().Count());
    // With 200 places, 199 pieces still leave room for one, but 200 don't.
    if (count < MaxBagNum.Value()) return true;
    // "Your store of plane equipment is full ({0}/{1}).", "Recycle some pieces, or buy more room."
    UIManager::CreateConfirmAndCancelAlert(
        Lang::GetString(164811, count, MaxBagNum.Value()) + "\n" + Lang::GetString(164812),
        {this, [this] { mParentSystem.UIController.ShowAirforceCenterView(); }},
        {this, &AirforceDataProviderControl::BuyEquipBagSpace}, Lang::GetString(Lang::TidyUp), Lang::GetString(160048));
    return false;
}

void AirforceDataProviderControl::BuyEquipBagSpace() {
    // Buys nothing yet: enough gold only leads to the alert.
    if (HasGoldOrOffersShop(BuySpaceGold)) mParentSystem.UIController.ShowBuyEquipBagSlotAlert();
}

// ---- the default plane. It has no effect while planes don't fly with marches (Formations::HidesPlanes) ----

void AirforcePlayerPrefsControl::SetAirplaneChooseId(const std::string& id, bool usingExperienceAirplane) {
    constexpr int32_t secondsBetween = 2, trialFlag = 2;  // as in marches, where 1 is a hero on trial
    // Counted from the last answer, not from the request. After an answer at 100, a choice at 101
    // is turned away and one at 102 goes out. The initial -1 lets the first one pass.
    if (TimeHelper::GetWorldTimestampInSec() - mLastAnswered < secondsBetween) {
        UIManager::CreateConfirmAlert(Lang::GetString(Lang::WaitAMoment));
        return;
    }
    Command command("default.expedition.air.plane.set.handle");
    command.PutUtfString("plane_id", id);
    // The Airport's list offers the choice only for planes that he owns, so no trial plane comes here yet.
    if (usingExperienceAirplane) command.PutInt("e_flag", trialFlag);
    command.OnError(&ToastError).Waiting().Send({this, &AirforcePlayerPrefsControl::OnChosen});
}

void AirforcePlayerPrefsControl::OnChosen(const SFSObject& reply) {
    mLastAnswered = TimeHelper::GetWorldTimestampInSec();
    const SFSArray planes = reply.GetSFSArray("airPlanes");
    // Without a list of planes, the old choice stays.
    if (!planes) return;
    // Cleared before parsing, so that no choice remains if none of the planes is marked as
    // default.
    HasSetDefaultAirplane = false;
    AirplaneChooseId.SetValue("");
    TakePlanesWithDefault(planes);
}

void AirforcePlayerPrefsControl::TakePlanesWithDefault(const SFSArray& planes) {
    // The flag must be dropped again right after parsing, or default marks in other replies would
    // change the choice.
    NeedSetDefaultAirplaneFlag = true;
    mParentSystem.AirplaneCtl().UpdateAirplaneDict(planes);
    NeedSetDefaultAirplaneFlag = false;
}

void AirforcePlayerPrefsControl::SetDefaultAirplane(const std::string& id) {
    if (!NeedSetDefaultAirplaneFlag || id.empty()) return;
    HasSetDefaultAirplane = true;
    AirplaneChooseId.SetValue(id);
}

// ---- what is new ----

void AirforceNewMapMgr::LoadDataFromConfig() {
    // The key doubles as the sign that the marks were loaded, so a second call does nothing.
    if (!mKey.empty()) return;
    mKey = Me().Uid + "_new_airforce_pool";
    const std::string stored = UserDefaultSecured::GetStringForKey(mKey);
    // Saving ends each uuid with a bar, so "a|b|" also yields an empty last part, which is
    // skipped.
    for (std::string_view uuid : Split(stored, '|'))
        if (!uuid.empty()) SetNew(std::string(uuid), /*isNew=*/true);
}

void AirforceNewMapMgr::Save() {
    // Nothing was loaded yet, so there is nothing to keep and no key to store it under.
    if (mKey.empty()) return;
    std::string stored;
    for (const std::string& uuid : mNewUuids) stored += uuid + "|";
    UserDefaultSecured::SetStringForKey(mKey, stored);
    UserDefaultSecured::DoSave();
}

template <class Thing, class Store>
void AirforceNewMapMgr::Follow(const OrderedMap<std::string, Ref<Thing>>& things, Store& store) {
    // Things already in the store won't be announced by the listeners below, so they get their
    // marks here.
    for (const auto& [uuid, thing] : things) thing->IsNewFlag.SetValue(IsNew(uuid));
    store.NotifyAddInfo.AddListener({this, [this](const Ref<Thing>& thing) { Add2NewPool(*thing); }});
    store.NotifyRemoveInfo.AddListener({this, [this](const Ref<Thing>& thing) { RemoveFromNewPool(*thing); }});
}

void AirforceNewMapMgr::OnAllSystemsInitialized() {
    // A second call would add the listeners twice.
    if (std::exchange(mIsFollowing, true)) return;
    const auto onPause = [this](bool pause) {
        if (pause) Save();  // the phone may end a paused game without a further word
    };
    Engine::Events().OnPause.AddListener({this, onPause});
    Follow(mParentSystem.EquipCtr.MapCurAirplaneEquips(), mParentSystem.EquipCtr);
    Follow(mParentSystem.PluginsCtl.DictAirforceComponets(), mParentSystem.PluginsCtl);
}

void AirforceNewMapMgr::SetNew(const std::string& uuid, bool isNew) {
    if (isNew)
        mNewUuids.insert(uuid);
    else
        mNewUuids.erase(uuid);
    // Taken from the size of the set, so marking the same uuid twice counts once.
    NewHeroCount.SetValue(static_cast<int32_t>(mNewUuids.size()));
}

void AirforceNewMapMgr::ClearNewPool() {
    mNewUuids.clear();
    NewHeroCount.SetValue(0);
}
