/*
 * Holds the marches that approach the player and shows the glow that warns of them. The initial
 * message replaces the whole list, pushes then add, change or call off single marches, and a timer
 * drops those that have arrived. A second collection filters the first by alliance and by the ids
 * the player has chosen to ignore, and its count drives the glow. The ignored ids must be loaded
 * before marches are added, since the filter depends on them.
 */
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"

#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "net/NetSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

constexpr const char* WorldMapEnemyIgnoreKey = "WorldMapEnmeyIgnore_";
constexpr char SeparatorKey = '|';

bool HasMethod(const EnemyModel& enemy, std::initializer_list<EnumMarchMethodType> methods) {
    return std::ranges::count(methods, static_cast<EnumMarchMethodType>(enemy.Type));
}

}  // namespace

// The glow at the screen's edge: for an attack, or otherwise for a scout.
class WorldEnemyWarningView : public UIView {
public:
    void ShowWarningView(const ReactiveCollection<Ref<EnemyModel>>& enemies) {
        using enum EnumMarchMethodType;
        bool attack = false, scout = false;
        for (const Ref<EnemyModel>& enemy : enemies) {
            // Looks at the whole collection each time instead of counting up and down. A battle
            // and a scout together light only the attack's glow, and a march of another method
            // lights neither.
            attack |= HasMethod(*enemy, {MethodBattle, MethodRally, MethodBigSmashCenter});
            scout |= HasMethod(*enemy, {MethodScout});
        }
        mAttackWarning->SetActive(attack);
        mSpyWarning->SetActive(scout && !attack);
    }

private:
    void OnBind(Binder& node) override { node("attack_warning", mAttackWarning)("spy_warning", mSpyWarning); }

    Ref<Node> mAttackWarning, mSpyWarning;
};

// The second collection is built upon Enemies with WarnsOf as its test. The code here adds and
// removes marches in Enemies; only IgnoreAll touches the filtered one directly.
WorldMapEnemyController::WorldMapEnemyController(WorldMapSystem& system)
    : KelSystemController(system),
      EnemieyWithAlert(Enemies, [this](const Ref<EnemyModel>& enemy) { return WarnsOf(*enemy); }) {}

bool WorldMapEnemyController::ParsePushInit(const SFSObject& world) {
    mIgnoredUuids.clear();
    const std::string ignored = UserDefaultSecured::GetStringForKeyWithUserId(WorldMapEnemyIgnoreKey);
    // The stored text ends with a separator. An empty piece after it would match no march, as
    // those without a uuid aren't taken in.
    for (const std::string_view uuid : Split(ignored, SeparatorKey)) mIgnoredUuids.emplace(uuid);

    // The initial message can come more than once, but a second Listen would handle each push
    // twice. It comes before the list is filled, so that the first marches already raise the
    // warning.
    if (!std::exchange(mIsListening, true)) Listen();
    const SFSArray enemies = world.GetSFSArray("enemy");
    if (!enemies) return false;  // the list stays as it was
    Enemies.Clear();
    for (const SFSObject& enemy : enemies.Objects()) Guard("an enemy's march", [&] { ProcessEnemyData(enemy); });
    return true;
}

void WorldMapEnemyController::Listen() {
    EnemieyWithAlert.ObserveCountChanged().Subscribe({this, [this] { ShowWarning(); }}).AddTo(Disposables());
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("push.enemy.report", {this, &WorldMapEnemyController::ProcessEnemyData})
        .AddTo(Disposables());
    const auto dropThoseThatArrived = [this] {
        if (Enemies.Count() == 0) return;
        const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
        // A march whose arrival equals the present millisecond stays until the next look.
        RemoveEnemies([now](const EnemyModel& enemy) { return enemy.ArrivalTime < now; });
    };
    // Looks more often than each second, as the warning ends when the last one arrives.
    Timer::Every(0.1, {this, dropThoseThatArrived}).AddTo(Disposables());
}

void WorldMapEnemyController::OnUnloaded() {
    // Lets the next initial message subscribe again.
    mIsListening = false;
    // The field is emptied as well as the view closed, so that ShowWarning creates a new view
    // later instead of using the closed one.
    if (mWarningView) std::exchange(mWarningView, nullptr)->Close();
}

void WorldMapEnemyController::ProcessEnemyData(const SFSObject& data) {
    const std::string uuid = data.EnsureGetUtfString("uuid");
    if (uuid.empty()) return;
    const Ref<EnemyModel> known = FindEnemyModelByUuid(uuid);
    // Only a time that is present and 0 calls a march off. An update without the key is an
    // ordinary change.
    if (data.ContainsKey("arrivalTime") && data.EnsureGetLong("arrivalTime") == 0) {
        Enemies.Remove(known);  // it has been called off
        return;
    }
    const Ref<EnemyModel> enemy = known ? known : Make<EnemyModel>();
    // Filled before it is added, because the filter and the observers read its uuid and alliance.
    // A known march is changed in place, so views that hold it see the new values.
    enemy->ParseFrom(data);
    if (!known) Enemies.Add(enemy);
}

Ref<EnemyModel> WorldMapEnemyController::FindEnemyModelByUuid(const std::string& uuid) const {
    for (const Ref<EnemyModel>& enemy : Enemies)
        if (enemy->Uuid == uuid) return enemy;
    return nullptr;
}

void WorldMapEnemyController::ClearEnemyInfo(int64_t locationId) {
    using enum EnumMarchMethodType;
    RemoveEnemies([&](const EnemyModel& enemy) {
        // The destination is taken from the march controller's own entry, so an enemy that is
        // unknown there stays in the list.
        const Ptr<MarchQueueEntry> march = mParentSystem.MarchController().GetMarchByUuid(enemy.Uuid);
        return march && march->DstLocationId == locationId &&
               HasMethod(enemy, {MethodBattle, MethodScout, MethodRally});
    });
}

void WorldMapEnemyController::RemoveEnemies(const Function<bool, const EnemyModel&>& isGone) {
    // Collected first and removed afterwards, because removing from the collection while looping
    // over it would upset the loop.
    RefList<EnemyModel> gone;
    for (const Ref<EnemyModel>& enemy : Enemies)
        if (isGone(*enemy)) gone.push_back(enemy);
    for (const Ref<EnemyModel>& enemy : gone) Enemies.Remove(enemy);
}

void WorldMapEnemyController::IgnoreAll() {
    // The list is replaced, not extended, so ids of marches that are gone don't pile up in the
    // stored text.
    mIgnoredUuids.clear();
    std::string stored;
    for (const Ref<EnemyModel>& enemy : Enemies) {
        mIgnoredUuids.insert(enemy->Uuid);
        stored += enemy->Uuid + SeparatorKey;
    }
    UserDefaultSecured::SetStringForKeyWithUserId(WorldMapEnemyIgnoreKey, stored);
    UserDefaultSecured::Flush();
    // Empties only the marches that warn; Enemies keeps them, so they stay in the watchtower's
    // list. A march that comes later has a uuid that isn't ignored and warns again.
    EnemieyWithAlert.Clear();
}

bool WorldMapEnemyController::WarnsOf(const EnemyModel& enemy) const {
    return !mIgnoredUuids.contains(enemy.Uuid) && !mParentSystem.DataRef().IsFriend(enemy.AllianceId);
}

void WorldMapEnemyController::ShowWarning() {
    // Created with the first march that warns and then kept: when none is left, the view stays and
    // both glows are switched off.
    if (!mWarningView && EnemieyWithAlert.Count() > 0)
        mWarningView = UIManager::CreateView<WorldEnemyWarningView>(ViewLayer::Notice);
    if (mWarningView) mWarningView->ShowWarningView(EnemieyWithAlert);
}
