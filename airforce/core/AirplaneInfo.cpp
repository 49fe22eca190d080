/*
 * Keeps the state of one plane and derives its figures from the configuration tables. ParseFrom
 * sets the type first; UpdateData then stores level and star, seats the pilots, fills the cores,
 * opens seats by star and finally sums up the attributes. The star has to be known before the
 * seats open, and the seats before the sum. Equipment, components and research come in through
 * setters of their own, which call PlaneEffects::Outdate before they notify observers.
 */
#include "airforce/core/AirplaneInfo.h"

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"

namespace {

// The slot starts empty. Its plane owns it and it points back only through a Weak, so the two
// don't keep each other alive.
template <class Slot, class Position>
Ref<Slot> NewSlot(AirplaneInfo* plane, Position pos, bool isOpen) {
    Ref<Slot> slot = Make<Slot>(pos, nullptr);
    slot->Airplane = plane;
    slot->ClickEnable = true;
    slot->IsUnlock.SetValue(isOpen);
    return slot;
}

// With as many stars, all planes end at the same level.
int32_t HighestLevelAtStar(int32_t star) {
    // Takes the greatest Max_Lv, so the order of rows doesn't matter. A star without rows gives 0,
    // and then IsMaxLv holds for a plane of any level from 0 up.
    int32_t level = 0;
    for (const auto* row : Plane_UpstarConfig::AllBy<&Plane_UpstarConfigLine::Star>(star))
        level = std::max(level, row->Max_Lv);
    return level;
}

}  // namespace

bool AirplaneConfigInfo::ResetData(int32_t id) {
    ID = id;
    IDStr = std::to_string(id);
    // XueQiaoQuan is the last type: a plane beyond it isn't valid, even if the table has it.
    if (id >= 0 && id <= static_cast<int32_t>(EnumPlaneType::XueQiaoQuan)) PlaneType = static_cast<EnumPlaneType>(id);
    // A row alone doesn't make the plane valid. With id 12, one beyond XueQiaoQuan (11), a new
    // object may get its row, but its PlaneType stays None and the result is false. Callers must
    // go by the result.
    ConfigLine = Air_Force_PlaneConfig::GetDataById(id);
    return ConfigLine && PlaneType != EnumPlaneType::None;
}

void AirplaneSyncInfo::UpdateData(const SFSObject& data) {
    data.Take("s", State).Take("es", StateMarch).Take("t", GuardType).Take("p", AirplanePower);
    data.Take("level", Level).Take("star", Star).Take("exp", Exp).TakeFlag("d", D);
}

// ---- making and filling ----

AirplaneInfo::AirplaneInfo() {
    // His buildings open the slots of his own planes (RefreshEquipSlotUnlock). On all others, they are open.
    for (int32_t pos = 1; pos < static_cast<int32_t>(AirplaneEquipPos::Max); ++pos)
        mEquipSlots.push_back(NewSlot<AirplaneEquipSlotInfo>(this, AirplaneEquipPos{pos}, /*isOpen=*/true));
    // Seats count from 0, so a seat's position is its index. Equipment slots count from 1: Radar
    // (1) has index 0 and Weapon (6) has index 5. Seats stay closed until UpdateData knows the
    // star.
    for (int32_t pos = 0; pos < static_cast<int32_t>(EnumAirplanePilotPos::Max); ++pos)
        mPilotSlots.push_back(NewSlot<AirplanePilotSlotInfo>(this, EnumAirplanePilotPos{pos}, /*isOpen=*/false));
    Category = EnumItemPresenterCategory::Airplane;
    RewardType = EnumRewardType::R_Airplane;
    Count.SetValue(1);
}

// Text that isn't a number leaves InitSucced false and Config.ID at -1.
AirplaneInfo::AirplaneInfo(const std::string& id) : AirplaneInfo() {
    if (const auto number = ParseNumber<int32_t>(id)) SetType(*number);
}

// Id and Config.ID take the new number even if it is invalid; only the icon is left as it was.
// Check InitSucced before using the plane.
void AirplaneInfo::SetType(int32_t id) {
    InitSucced = Config.ResetData(id);
    Id = id;
    if (InitSucced) SetIcon("airplane_" + Config.IDStr);
}

std::string AirplaneInfo::Name() const { return AirforceSpec::GetAirplaneNameByID(Config.ID); }

void AirplaneInfo::ParseFrom(const SFSObject& data) {
    if (!data) return;
    // Config.ID gets what this mapping returns, not the raw id from the data.
    SetType(AfLimitTimeExperienceCtrl::GetExperienceAirplaneSpecId(data.EnsureGetInt("id")));
    // For an unknown type nothing more is read, so a new plane stays at level 1 and star 1.
    if (InitSucced) UpdateData(data);
}

void AirplaneInfo::UpdateData(const SFSObject& data) {
    SyncInfo.UpdateData(data);
    // Data without "pilots" leaves the seats alone, whereas an empty list clears them.
    if (const SFSArray pilots = data.GetSFSArray("pilots")) ReadPilots(pilots);
    UpdateCoreData(data);
    // Uses the star that was read above. If it grants 2 seats, One (0) and Two (1) open and Three
    // (2) closes.
    for (const auto& slot : mPilotSlots)
        slot->IsUnlock.SetValue(static_cast<int32_t>(slot->Pos) < GetExtraPilotSlotCount());
    // Has to come last, as it counts only the pilots of open seats.
    RefreshPlaneAttrInfo();
}

void AirplaneInfo::UpdateCoreData(const SFSObject& data) {
    const std::vector<SFSObject> cores = data.GetSFSArray("core").Objects();
    // Cores are matched by their place in the list. Three entries fill cores 0 to 2 while 3 and 4
    // keep their state; entries beyond the fifth are ignored.
    for (size_t i = 0; i < std::min(cores.size(), CoreInfos.size()); ++i) CoreInfos[i].ParseFrom(cores[i]);
}

void AirplaneInfo::SetMarchState(EnumAirplaneMarchState state) {
    // The local state changes at once, without waiting for an answer, and also when there is no
    // NetSystem to report to.
    SyncInfo.StateMarch.SetValue(state);
    if (Ptr<NetSystem> net = Systems().Net())
        net->SendClientDebugCommand("Plane_StateMarch_Change",
                                    Format("{0} + {1}", EnumText(Config.PlaneType), EnumText(state)));
}

// ---- pilots ----

// A pilot who keeps his seat stays the same object. From the server, an empty list clears all seats, but a seat that a
// list lacks keeps its pilot.
void AirplaneInfo::ReadPilots(const SFSArray& pilots) {
    if (pilots.Size() == 0)
        for (const auto& slot : mPilotSlots) slot->Info.SetValue(nullptr);
    for (const SFSObject& each : pilots.Objects()) {
        const Ref<PilotInfo> pilot = Make<PilotInfo>(each);
        // Set before he takes the seat, so that observers of the seat already find his plane.
        pilot->CurPlane.SetValue(Config.PlaneType);
        const int32_t pos = pilot->Pos.Value();
        // A pilot without a seat (-1) or with one beyond the last is skipped.
        if (pos < 0 || pos >= std::ssize(mPilotSlots)) continue;
        const Ref<PilotInfo>& seated = mPilotSlots[pos]->Info.Value();
        // The new object moves in only if the seat is empty or the Uuid or SpecId differs.
        // Otherwise it is dropped and the seat doesn't notify.
        if (!seated || seated->Uuid != pilot->Uuid || seated->SpecId != pilot->SpecId)
            mPilotSlots[pos]->Info.SetValue(pilot);
    }
}

void AirplaneInfo::UpdatePilotSlotDict(int32_t pos, const Ref<PilotInfo>& pilot) {
    if (pos >= 0 && pos < std::ssize(mPilotSlots)) mPilotSlots[pos]->Info.SetValue(pilot);
    // Runs even if `pos` matched no seat, so observers of the attributes are notified either way.
    RefreshPlaneAttrInfo();
}

// A pilot in a closed seat keeps it but is left out here, so he adds nothing to the plane's
// attributes.
RefList<PilotInfo> AirplaneInfo::GetPilotInfoList() const {
    RefList<PilotInfo> pilots;
    for (const auto& slot : mPilotSlots)
        if (slot->IsUnlock.Value() && slot->Info.Value()) pilots.push_back(slot->Info.Value());
    return pilots;
}

std::span<const Pilot_GroupConfigLine* const> AirplaneInfo::GetPilotGroupConfigList() const {
    return Pilot_GroupConfig::AllBy<&Pilot_GroupConfigLine::Plane_Id>(Config.ID);
}

int32_t AirplaneInfo::GetPilotPosUnlockStar(EnumAirplanePilotPos pos) const {
    constexpr auto seats = static_cast<int32_t>(GameEffect::PLANE_UNLOCK_DRIVER_VACANCY);
    // A star's row holds the number of seats, not a position: for Two (1) this looks for the first
    // row with a value of 2. The result is 0 if no row has exactly that number.
    for (const auto* row : Plane_UpstarConfig::GetLineListByPlaneId(Config.ID))
        if (row->TryGetEffectValue(seats) == static_cast<int32_t>(pos) + 1) return row->Star;
    return 0;
}

// ---- equipment ----

RefList<AirplaneEquipInfo> AirplaneInfo::GetEquipList() const {
    RefList<AirplaneEquipInfo> pieces;
    for (const auto& slot : mEquipSlots)
        if (const auto& piece = slot->Info.Value(); piece && piece->Config) pieces.push_back(piece);
    return pieces;
}

void AirplaneInfo::UpdateEquipSlotDict(int32_t pos, const Ref<AirplaneEquipInfo>& piece) {
    if (pos < 1 || pos > std::ssize(mEquipSlots)) return;
    // Comes before the slot notifies, since an observer may ask for the effects at once.
    PlaneEffects::Outdate();
    mEquipSlots[pos - 1]->Info.SetValue(piece);
}

void AirplaneInfo::RefreshEquipSlotUnlock() {
    for (const auto& slot : mEquipSlots)
        slot->IsUnlock.SetValue(AirplaneControl::IsUnlockForAirplaneEquipPos(slot->Pos));
}

int32_t AirplaneInfo::GetSeriesEquipCount(std::string_view serie) const {
    // GetEquipList has already dropped pieces without a Config, so the projection can read it
    // unchecked.
    return static_cast<int32_t>(
        std::ranges::count(GetEquipList(), serie, [](const auto& piece) { return piece->Config->Serie; }));
}

int32_t AirplaneInfo::GetSerieCountBySerie(std::string_view serie) const {
    return static_cast<int32_t>(std::ranges::count_if(mEquipSlots, [&](const auto& slot) {
        const auto& piece = slot->Info.Value();
        return slot->IsUnlock.Value() && piece && piece->Config && piece->Config->Serie == serie;
    }));
}

// The series must have a special effect, belong to this plane and fill all six slots. Five pieces,
// or six with one slot still locked, aren't enough.
bool AirplaneInfo::IsExclusiveEffectActive(std::string_view serie) const {
    const auto row = Air_Force_Equip_SerieConfig::GetDataBySerie(serie);
    return row && !row->Special_Effect.empty() && row->Plane_Id == Id &&
           GetSerieCountBySerie(serie) == std::ssize(mEquipSlots);
}

// ---- attributes, components and research ----

PlaneAttributeInfo AirplaneInfo::GetPlaneAttribute(const RefList<PilotInfo>& pilots, bool getNextLevel) const {
    // `pilots` is taken as given: it must not contain null, and closed seats are for the caller to
    // leave out, as GetPilotInfoList does. A missing row adds nothing.
    PlaneAttributeInfo sum;
    const auto addRow = [&](const auto& row) {
        if (row) sum = {sum.Attack + row->Atk, sum.Defense + row->Def, sum.Speed + row->Speed};
    };
    addRow(StarRow());
    // The next level changes only this part: at level 10 it asks for the sum of level 11, while
    // the star's row stays the same.
    Plane_UpstarConfig::SumPerValues(sum, Config.ID, SyncInfo.Level.Value() + (getNextLevel ? 1 : 0));
    for (const Ref<PilotInfo>& pilot : pilots) addRow(pilot->Config);
    return sum;
}

void AirplaneInfo::RefreshPlaneAttrInfo() {
    Ptr<PlayerSystem> player = Systems().Player();
    // Without a PlayerSystem the feature counts as open. While it is locked, the plane shows empty
    // attributes whatever its level and crew.
    const bool isOpen = !player || player->UnlockDataProvider.IsNewUnlockLevelUnlocked(EnumUnlockType::FJSD);
    PlaneEffects::Outdate();
    PlaneAttrInfo.SetValueAndForceNotify(isOpen ? GetPlaneAttribute(GetPilotInfoList()) : PlaneAttributeInfo());
}

void AirplaneInfo::ResetComponentList(RefList<AirforceComponentInfo> list) {
    PlaneEffects::Outdate();
    ListComponentInfo.SetValueAndForceNotify(std::move(list));  // forced, as the same components may have moved
}

// This series, if complete, strengthens two kinds of skills of its own plane. The special effects of others are only
// listed. Live servers may have such series, our tables don't.
int32_t AirplaneInfo::SpecialValueOf(const AfScienceModel& skill) const {
    constexpr std::string_view series = "Christmas_fight2019_5";
    if (skill.Effect != GameEffect::ALL_SOLDIER_DEBUFF && skill.Effect != GameEffect::ALL_ARMY_ATTRIBUTES) return 0;
    if (!IsExclusiveEffectActive(series)) return 0;
    // IsExclusiveEffectActive has just found this row, so it can't be null; only its parsed effect
    // may be absent.
    const auto special = Air_Force_Equip_SerieConfig::GetDataBySerie(series)->GetSpecialEffect();
    return special ? static_cast<int32_t>(special->second) : 0;
}

void AirplaneInfo::RefreshSciences() {
    Ptr<AirforceSystem> airforce = Systems().Airforce();
    if (!airforce || !Config.ConfigLine) return;
    const AfScienceDataProvider& research = airforce->AfScienceDataProvider;
    const bool isHis = airforce->AirplaneCtl().IsMyAirplane(*this);
    RefList<AfScienceModel> skills, valued;
    for (int32_t id : Config.ConfigLine->GetAllSkills())
        if (const Ref<AfScienceModel> skill = research.GetAfScienceModelById(id)) skills.push_back(skill);
    // The models belong to the player's research and are shared, so another player's plane must
    // not write to them. For his own planes a 0 is written too, which removes the bonus once the
    // series is no longer complete.
    if (isHis)
        for (const Ref<AfScienceModel>& skill : skills) skill->SpecialEffectValue = SpecialValueOf(*skill);
    for (const auto& [id, science] : research.AllSciences)
        if (science->EffectValue() > 0 && science->Config->Plane_Id == Config.ID) valued.push_back(science);
    PlaneEffects::Outdate();
    // ListScienceEffectModel still has its old content while this notifies, so code that needs
    // both lists must watch that one.
    ListScienceSkill.SetValueAndForceNotify(std::move(skills));
    ListScienceEffectModel.SetValueAndForceNotify(std::move(valued));
}

AfEffects AirplaneInfo::GetSciencesEffect() const {
    AfEffects sums;
    // Values of the same effect add up: two sciences with 3 and 5 give 8.
    for (const Ref<AfScienceModel>& science : ListScienceEffectModel.Value())
        sums[science->Effect] += static_cast<float>(science->EffectValue());
    return sums;
}

// ---- levels and stars ----

Ptr<const Plane_UpstarConfigLine> AirplaneInfo::StarRow() const {
    return Plane_UpstarConfig::GetLineDataByIDAndStar(Config.ID, SyncInfo.Star.Value());
}

// The board depends on the star as well as on the plane, so a new star can bring another board.
Ptr<const Tetris_BoardConfigLine> AirplaneInfo::BoardRow() const {
    if (!Config.ConfigLine) return nullptr;
    return Tetris_BoardConfig::GetDataByPlane(Config.ConfigLine->Tetris_Board, SyncInfo.Star.Value());
}

int32_t AirplaneInfo::GetStarEffectValue(GameEffect effect) const {
    return AirforceSpec::GetStarEffectValue(Config.ID, SyncInfo.Star.Value(), effect);
}

// A negative `addLv` counts as 0. If the star allows level 50, a plane at 48 gets false for 1 and
// true for 2.
bool AirplaneInfo::IsMaxLv(int32_t addLv, int32_t star) const {
    return SyncInfo.Level.Value() + std::max(addLv, 0) >= HighestLevelAtStar(star);
}

// Differs from IsMaxLv only at the limit itself: from 48 with a limit of 50, adding 2 gives false
// and 3 gives true.
bool AirplaneInfo::IsBeyondMaxLv(int32_t addLv, int32_t star) const {
    return SyncInfo.Level.Value() + std::max(addLv, 0) > HighestLevelAtStar(star);
}

bool AirplaneInfo::IsMaxStar(int32_t addStar) const {
    // The clamp matters to IsBeyondMaxStar, which passes -1 when asked about 0 and so tests the
    // present star. The rows of all planes count, not just this one's.
    const int32_t star = SyncInfo.Star.Value() + std::max(addStar, 0);
    return std::ranges::none_of(Plane_UpstarConfig::DataList(), [&](const auto& row) { return row.Star > star; });
}

bool AirplaneInfo::IsAnyCoreUnlock() const { return std::ranges::any_of(CoreInfos, &AirplaneCoreInfo::IsActive); }
