/*
 * Holds the client's side of the event: it requests the panel, unpacks the reply into public
 * fields and tells listeners through ViewDataChanged. The current phase is not stored but worked
 * out from those times and the world clock. A declaration of war changes nothing locally; it loads
 * the panel again, which brings the new state. Names and levels of the buildings come from a fixed
 * table in the order of `Buildings`.
 */
#include "activities/alliances/toysoldierhq/ActivityToySoldierHq.h"

#include "activities/alliances/toysoldierhq/ActivityToySoldierHqView.h"
#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSystem.h"

namespace ToySoldierHq {

ACTIVITY_MAKER(ActivityToySoldierHq, ActivityToySoldierHqView)

// ---- its buildings ----

namespace {

// The order matters: a row's place is the building's index in `Buildings`, and the server's id is
// one higher. A new row needs a higher BuildingCount.
constexpr struct {
    const char *name, *level;
} toyBuildings[ActivityToySoldierHq::BuildingCount] = {
    {"toy_soldier_hq", "toy_soldier_hq33"},        // "III"
    {"toy_soldier_name1", "toy_soldier_name11"},   // "Parade Ground", "II"
    {"toy_soldier_name2", "toy_soldier_name11"},   // "Motor Pool", "II"
    {"toy_soldier_name3", "toy_soldier_name11"},   // "Airfield", "II"
    {"unit_name_1301", "toy_soldier_name10"},      // "Tank Yard", "I"
    {"toy_soldier_name4", "toy_soldier_name10"},   // "Toy Box", "I"
    {"102004", "toy_soldier_name10"},              // "Repair Shop", "I"
    {"102017", "toy_soldier_name10"},              // "Sick Bay", "I"
    {"toy_soldier_name5", "toy_soldier_name10"},   // "Gun Post", "I"
    {"toy_soldier_name6", "toy_soldier_name10"}};  // "Flagpole", "I"

// True for 0 to 9. For any other index the two getters below fall back to a fixed text instead of
// reading past the table.
bool IsToyBuilding(int32_t index) { return index >= 0 && index < std::ssize(toyBuildings); }

}  // namespace

std::string ActivityToySoldierHq::GetNames(int32_t index) {
    return Lang::GetString(IsToyBuilding(index) ? toyBuildings[index].name : "toy_soldier_hq");
}

std::string ActivityToySoldierHq::GetLevels(int32_t index) {
    return Lang::GetString(IsToyBuilding(index) ? toyBuildings[index].level : "toy_soldier_name10");  // "I"
}

// ---- what the server tells ----

void BuildingModel::ParseFrom(const SFSObject& data) {
    GeneralRwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("l_r"));
    MemberRwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("m_r"));
    const SFSObject winner = data.GetSFSObject("w");
    // With "12" as s and "Greta" as n this gives "K12-Greta". Without a winner in the reply the
    // text is empty, which stands for nobody yet.
    Winner =
        winner ? Format("K{0}-{1}", winner.EnsureGetUtfStringAnyway("s"), winner.EnsureGetUtfStringAnyway("n")) : "";
}

void ScoreGoalModel::ParseFrom(const SFSObject& data) {
    data.Take("g_s", Score);
    Rwds = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

void ActivityToySoldierHq::ParseViewData(const SFSObject& data) {
    // The server's times are in milliseconds and are kept in whole seconds, so 90,999 becomes 90.
    // GetPhase compares them with a clock in seconds.
    FightStartTime = data.EnsureGetLong("f_t") / DateTime::Second;
    FightEndTime = data.EnsureGetLong("f_e") / DateTime::Second;
    SignInTime = data.EnsureGetLong("c_t") / DateTime::Second;
    data.Read("c_b", FightBuildingId).Read("score", PlayerScore).Read("p_l", MinAlliancePower);
    data.Read("m_l", MinMemberCount).Read("psnp", mPowerForPoint).Read("os", mPointsForShare);
    data.Read("m_c", mRestSeconds).Take("building", Buildings).Take("s_r", PlayerGoals);
    // Comes last, so that listeners find every field already renewed.
    ViewDataChanged.OnNext();
}

// With times of 100, 200 and 300, second 99 is SignIn, 100 to 200 is Waiting, 201 to 299 is Fight,
// and 300 is Ended. Before the first reply all three are 0, which also gives Ended.
Phase ActivityToySoldierHq::GetPhase() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    if (now < SignInTime) return Phase::SignIn;
    if (now <= FightStartTime) return Phase::Waiting;
    return now < FightEndTime ? Phase::Fight : Phase::Ended;
}

std::string ActivityToySoldierHq::GetTipStr() {
    // The values fill the text's placeholders by position, so their order has to follow that of
    // the rules' text.
    return Lang::GetString("toy_soldier_hq_tip", Format("{0:N0}", MinAlliancePower), MinMemberCount, mPowerForPoint,
                           /*points=*/1, mPointsForShare, mRestSeconds);
}

// ---- requests ----

void ActivityToySoldierHq::GetViewData() {
    Request("toy.soldier.hq.panel").Loading().Send({this, &ActivityToySoldierHq::ParseViewData});
}

// FightBuildingId isn't set here; it changes when the panel requested by the callback has arrived.
void ActivityToySoldierHq::DeclareWar(int32_t buildingId) {
    Request("toy.soldier.hq.challenge")
        .PutInt("id", buildingId)
        .Waiting()
        .Send({this, &ActivityToySoldierHq::GetViewData});
}

void ActivityToySoldierHq::RequestAlliances(int32_t buildingId, Callback<SFSObject> onAlliances) {
    Request("toy.soldier.hq.building.info").PutInt("id", buildingId).LeadsOn().Send(std::move(onAlliances));
}

void ActivityToySoldierHq::GotoFight() {
    // Done on both ways out, so that no page stays open above the map.
    UIManager::BackToUIMain();
    // Whoever is there already only sees his city: the same request would bring it home.
    if (User().IsToySoldierHq()) return Systems().WorldMap()->EnterWorldWithCheck();
    ToySoldierDataProvider::CrossBattlefield();
}

}  // namespace ToySoldierHq
