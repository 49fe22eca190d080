/*
 * Keeps the client's picture of one battlefield: its points, the lines between them, the scores,
 * and who stands on the player's point and on another one he looks at. Server pushes and replies
 * fill the data and fire Changed or OccupantsChanged, while the map hands in the tiles.
 * UpdateTiles joins the two by comparing the player's march with the tiles, and sets which is
 * held, which are in reach and when they can be attacked. RegisterObserveAdd makes it follow the
 * marches, and ParsePushInit must come first on a new battlefield, as it clears what the last one
 * left.
 */
#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"

#include "engine/core/Sort.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/marches/rallies/MassMarchTeamModel.h"
#include "worldmap/tilemap/TileMapBridge.h"
#include "worldmap/tiles/WorldMapTileOverrideController.h"
#include "worldmap/toysoldier/ToySoldierTiles.h"

namespace {

// Server 12, alliance "ABC" and name "Bob" give "K-12 (ABC)Bob". Without an alliance the brackets
// stay, empty.
constexpr const char* toyNamePattern = "K-{0} ({1}){2}";

// "12,34"; without a place it lies off the map, where no line is drawn.
RapidVector2Int PlaceOfLine(const SFSObject& line, const char* key) {
    // Exactly two numbers make a place; "12" or "1,2,3" counts as none.
    const std::vector<int32_t> place = ParseNumbers(line.EnsureGetUtfString(key), ',');
    return place.size() == 2 ? RapidVector2Int{place[0], place[1]} : RapidVector2Int{-1, -1};
}

// The list is taken by value, so sorting it leaves the caller's order alone, though both share the
// same models. The key is negated because the sort is ascending and the strongest must come first.
ToySoldierDataProvider::Occupants ByPower(ToySoldierDataProvider::Occupants occupants) {
    SortByKey(occupants, [](const Ref<ToySoldierInfoModel>& each) { return -each->Power; });
    return occupants;
}

std::string UidOfOccupant(const SFSObject& occupant) { return occupant.EnsureGetUtfString("uid"); }

}  // namespace

// ---- players ----

ToySoldierInfoModel::ToySoldierInfoModel() = default;

// Reads both an entry of an occupant list and the reply to a request for one troop, so it may run
// again on a filled model.
void ToySoldierInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("sid", Server).Take("name", Name).Take("picVer", PicVer).Take("abbr", AllianceName);
    data.Take("aid", AllianceId).Take("power", Power).Take("et", StartTime);
    // The sent time is divided by DateTime::Second to get world seconds. Without "pt" the old
    // value stays.
    if (const SFSValue time = data.GetData("pt")) AttackCdTime.SetValue(time.ToLong() / DateTime::Second);
    // Data without "army" drops the troop known so far, so it has to be asked for again.
    MemberModel = nullptr;
    if (const SFSObject troop = data.GetSFSObject("army")) {
        MemberModel = Make<MassMarchTeamMemberModel>();
        MemberModel->ParseFrom(troop);
    }
}

std::string ToySoldierInfoModel::FullName() const { return Format(toyNamePattern, Server, AllianceName, Name); }

void ToySoldierRankModel::ParseFrom(const SFSObject& data) {
    data.Take("name", Name).Take("sid", Server).Take("abbr", AllianceName).Take("score", Socre);
}

std::string ToySoldierRankModel::FullName() const { return Format(toyNamePattern, Server, AllianceName, Name); }

// ---- what the server tells ----

ToySoldierDataProvider::ToySoldierDataProvider(PlayerSystem& system) : IWorldMapSizeOverride(system) {}

// A quick move keeps this object, so data of the last battlefield must go.
void ToySoldierDataProvider::ParsePushInit(const SFSObject& data) {
    mTileModels.Clear();
    mOwnPointOccupants.Clear();
    mOtherPointOccupants.Clear();
    // ParseFrom appends lines and doesn't clear them, so without this the lines of two
    // battlefields would mix.
    mLines.clear();
    RankModels.clear();
    // 0 means that no point is held, as does the -1 of ForgetHeldTile: HasOccupidPoint asks for a
    // value above 0.
    SelfOccupidIndex.SetValue(0);
    for (auto* score : {&SelfScore, &AllianceMemberNum, &AllianceScore}) score->SetValue(0);
    ParseFrom(data);
    // Fired last, when the lists are empty and the new scores are in, so a listener sees no
    // mixture of old and new.
    OccupantsChanged.OnNext();
}

int32_t ToySoldierDataProvider::GetType() const {
    return static_cast<int32_t>(UserSession::EnumCrossServerState::ToySoldierHq);
}

void ToySoldierDataProvider::ParseFrom(const SFSObject& data) {
    TakeTimesAndWidth(data);
    data.Take("my_score", SelfScore).Take("al_m_c", AllianceMemberNum).Take("al_score", AllianceScore);
    data.Take("march_t", MarchTime).Take("rank", RankModels);
    // Sorted after each message, so RankModels can be shown as it is, whatever order the server
    // used.
    SortByKey(RankModels, [](const Ref<ToySoldierRankModel>& row) { return -row->Socre; });
    for (const SFSObject& line : data.GetSFSArray("b_line").Objects())
        mLines.emplace_back(PlaceOfLine(line, "start"), PlaceOfLine(line, "end"));
    Changed.OnNext();
}

void ToySoldierDataProvider::AddPushCommandHandler() {
    const auto addHandler = [this](const char* push, Callback<SFSObject> handler) {
        Systems().Net()->SFS().AddPushCommandHandler(push, std::move(handler)).AddTo(Disposables());
    };
    // Live servers may send the last two, ours sends all scores with the first.
    for (const char* news : {"push.toy.soldier.hq.rank", "push.toy.soldier.hq.uscore", "push.toy.soldier.hq.almc"})
        addHandler(news, {this, &ToySoldierDataProvider::ParseFrom});
    // Live servers may send these two, ours sends the whole list instead.
    addHandler("push.tshq.occupy.add", {this, &ToySoldierDataProvider::AddOccupant});
    // This and the handler for adding change one entry; the next one reads a whole list.
    addHandler("push.tshq.occupy.del", {this, &ToySoldierDataProvider::RemoveOccupant});
    addHandler("push.tshq.oc.info", {this, &ToySoldierDataProvider::ParseSelfOccupidInfo});
    // OnBeaten needs nothing from the message, so the lambda drops it.
    addHandler("push.tshq.occupy.crash", {this, [this](const SFSObject&) { OnBeaten(); }});
}

void ToySoldierDataProvider::CrossBattlefield(Callback<> onRefused) {
    Systems().WorldMap()->CrossServerController().MoveCityToOtherBattleField(
        0, {}, EnumCrossServerType::ToySoldierHq, /*itemId=*/0, /*itemCount=*/0, std::move(onRefused));
}

// ---- his march ----

Ptr<MarchQueueEntry> ToySoldierDataProvider::GetMarchQueueEntry() const {
    const Ptr<WorldMapSystem> world = Systems().WorldMap();
    const RefList<MarchQueueEntry> marches =
        world->MarchController().GetMyMarchQueneEntryList(EnumMarchMethodType::MethodToySoldierHq);
    return marches.empty() ? nullptr : marches[0].Raw();
}

int64_t ToySoldierDataProvider::GetSelfOccupidLocationId() const {
    const Ptr<MarchQueueEntry> march = GetMarchQueueEntry();
    return march ? march->DstLocationId : -1;
}

// Needs arrival as well as the right target: for a march still on its way to point 500,
// GetSelfOccupidLocationId already gives 500, but this gives false for it.
bool ToySoldierDataProvider::IsSelfOccupidLoaction(int64_t locationId) const {
    const Ptr<MarchQueueEntry> march = GetMarchQueueEntry();
    return march && march->MarchState == EnumMarchState::StateOccupy && march->DstLocationId == locationId;
}

void ToySoldierDataProvider::RegisterObserveAdd() {
    // The flag makes a second call harmless; otherwise each change would update the tiles twice.
    if (std::exchange(mObservesMarches, true)) return;
    const auto& marches = Systems().WorldMap()->MarchController().MyRunningMarches;
    // The three events pass different arguments. None is needed, because UpdateTiles looks up the
    // march itself, so one lambda fits them all.
    const auto update = [this](const auto&...) { UpdateTiles(); };
    marches.ObserveAdd().Subscribe({this, update}).AddTo(Disposables());
    marches.ObserveRemove().Subscribe({this, update}).AddTo(Disposables());
    marches.ObserveReplace().Subscribe({this, update}).AddTo(Disposables());
}

// The next march begins outside, and needs no rest.
void ToySoldierDataProvider::ForgetHeldTile() {
    // The waiting time is cleared on all known tiles, not just on the neighbors of the held one.
    for (const Ref<ToySoliderHqBaseTileModel>& tile : mTileModels.Values()) tile->AttackCdTime = 0;
    SelfOccupidIndex.SetValue(-1);
}

// The index goes before UpdateTiles, which reads it through HeldTile to count the reach.
// OccupantsChanged comes last, so its listeners find the list already empty.
void ToySoldierDataProvider::ForgetOwnPoint() {
    ForgetHeldTile();
    mOwnPointOccupants.Clear();
    ToySoldierHqNodeVisible.SetValue(false);
    UpdateTiles();
    OccupantsChanged.OnNext();
}

void ToySoldierDataProvider::ShowPlace(int64_t locationId) {
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(locationId);
    Systems().WorldMap()->EnterWorldWithCheck(User().CurrentServerId, place.x, place.y);
}

void ToySoldierDataProvider::Fight(const std::string& uid) {
    Command("toy.soldier.hq.fight").PutUtfString("f_uid", uid).Waiting().Send();
}

void ToySoldierDataProvider::Return() {
    const auto showCity = [] { ShowPlace(Systems().WorldMap()->DataRef().SelfLocationId()); };
    // ForgetOwnPoint is handed to Send as the handler of the reply, so the point isn't given up at
    // the moment of the press.
    Command("toy.soldier.hq.occupy.return")
        .Waiting()
        .LeadsTo({this, showCity})
        .Send({this, &ToySoldierDataProvider::ForgetOwnPoint});
}

// Another player has beaten his troops on their point.
void ToySoldierDataProvider::OnBeaten() {
    ToastOf("toy_soldier_hq32");  // "Your troops were beaten, and go home."
    ForgetOwnPoint();
    // Elsewhere he may be in a battle of his own.
    if (Systems().WorldMap()->TargetLayer) ShowPlace(Systems().WorldMap()->DataRef().SelfLocationId());
}

// ---- points ----

// The map creates new tiles each time that he enters it.
void ToySoldierDataProvider::AddTileModelByIndex(const Ref<ToySoliderHqBaseTileModel>& tile) {
    // A tile with a known index replaces the older one, so later updates reach the tile that is
    // now on the map.
    mTileModels.Set(tile->Index, tile);
    UpdateTilesSoon();
}

// Gives nothing for a point that the map hasn't added yet, so callers must check the result.
Ptr<ToySoliderHqBaseTileModel> ToySoldierDataProvider::GetTileModelByIndex(int32_t index) const {
    return mTileModels.Get(index);
}

Ptr<ToySoliderHqBaseTileModel> ToySoldierDataProvider::HeldTile() const {
    // Null has two causes: no point is held, or its tile isn't loaded yet. IsInReach treats both
    // as coming from outside, until the tile is added and the next update corrects it.
    return HasOccupidPoint() ? GetTileModelByIndex(SelfOccupidIndex.Value()) : nullptr;
}

// Reach is counted from the point he holds. Without one, he comes from outside and must start at a commandos' base.
bool ToySoldierDataProvider::IsInReach(Ptr<ToySoliderHqBaseTileModel> heldTile, const ToySoliderHqBaseTileModel& tile) {
    if (!heldTile) return tile.Type == EnumToySoldierHqTransferType::CommandoDef;
    // From point 5 with the neighbors 4 and 9, the points 4, 5 and 9 are in reach, and 7 isn't.
    return heldTile->Index == tile.Index || std::ranges::count(heldTile->NeighborPoints, tile.Index) > 0;
}

// One update for all changes of a reply.
void ToySoldierDataProvider::UpdateTilesSoon() {
    // The first call sets the flag and plans the update; more calls before it runs do nothing, so
    // ten tiles added in one frame cost one update. UpdateTiles clears the flag.
    if (!std::exchange(mWillUpdate, true)) mUpdate = Timer::NextFrame({this, &ToySoldierDataProvider::UpdateTiles});
}

// Works in two passes, because the reach of every tile depends on the held one, which the first
// pass finds. While the march is on its way to its next point, it neither stands nor returns:
// SelfOccupidIndex then keeps the last point, and reach is still counted from there.
void ToySoldierDataProvider::UpdateTiles() {
    mWillUpdate = false;
    const Ptr<MarchQueueEntry> march = GetMarchQueueEntry();
    if (march && march->MarchState == EnumMarchState::StateReturn) ForgetHeldTile();
    const bool stands = march && march->MarchState == EnumMarchState::StateOccupy;
    for (const auto& [index, tile] : mTileModels) {
        // Also clears the mark on the point he has left. The march is read only if stands is true,
        // which implies that there is one.
        tile->SelfOccupid = stands && tile->LocationId == march->DstLocationId;
        if (!tile->SelfOccupid) continue;
        SelfOccupidIndex.SetValue(index);
        if (tile->CdTime != 0) LetNeighborsWait(*tile);  // the map tells it after his arrival
    }
    const Ptr<ToySoliderHqBaseTileModel> heldTile = HeldTile();
    for (const auto& [index, tile] : mTileModels) tile->IsInAttackRange = IsInReach(heldTile, *tile);
}

// His troops rest on a point before they can attack from there.
void ToySoldierDataProvider::LetNeighborsWait(const ToySoliderHqBaseTileModel& heldTile) const {
    // The end of the held point's rest is copied to its neighbors, so a CdTime of 1000 makes 1000
    // the AttackCdTime of each. Neighbors that aren't loaded are skipped; they get it in an update
    // after they are added, if the point is still held.
    for (int32_t neighbor : heldTile.NeighborPoints)
        if (const auto next = GetTileModelByIndex(neighbor)) next->AttackCdTime = heldTile.CdTime;
}

void ToySoldierDataProvider::DoConnection() {
    for (const auto& [start, end] : mLines) DrawLine(start, end);
}

// A line is as long as the server says, but only its part on the map is drawn. It runs along one axis: the loop for the
// other one only draws its start again.
void ToySoldierDataProvider::DrawLine(RapidVector2Int start, RapidVector2Int end) {
    constexpr uint32_t stoneTile = 76;
    WorldMapTileOverrideController& ground = Systems().WorldMap()->TileOverrideController();
    // The largest valid coordinates, included in the map: hence <= in the checks and loops.
    const RapidVector2Int maxTile = TileMapBridge::sWorldMax();
    const auto isOn = [](int32_t coordinate, int32_t max) { return coordinate >= 0 && coordinate <= max; };
    // std::minmax returns references. They stay valid because start and end live until the method
    // returns; temporaries must not be passed here.
    const auto [left, right] = std::minmax(start.x, end.x);
    const auto [low, high] = std::minmax(start.y, end.y);
    // The loop clips x, but y is fixed and has to be checked beforehand. From (-3,7) to (2,7) the
    // tiles 0 to 2 of row 7 are drawn; the second loop is then skipped, as x = -3 is off the map.
    if (isOn(start.y, maxTile.y))
        for (int32_t x = std::max(left, 0); x <= std::min(right, maxTile.x); ++x)
            ground.OverrideTile({x, start.y}, stoneTile);
    if (isOn(start.x, maxTile.x))
        for (int32_t y = std::max(low, 0); y <= std::min(high, maxTile.y); ++y)
            ground.OverrideTile({start.x, y}, stoneTile);
}

// ---- who stands there ----

void ToySoldierDataProvider::RequestOccupants(int64_t locationId, Callback<> onDone) {
    const auto onOccupants = [this, onDone](const SFSObject& reply) {
        // The list is filled before onDone runs, so the caller can read GetDetailInfoModelList in
        // it.
        ParseDetailInfo(reply);
        onDone();
    };
    Command("toy.soldier.hq.occupy.info").PutLong("pid", locationId).Loading().Send({this, onOccupants});
}

void ToySoldierDataProvider::RequestTroop(int64_t locationId, const std::string& uid, Callback<> onDone) {
    // The uid is captured by value, because the caller's string may be gone when the reply
    // arrives.
    const auto onTroop = [this, locationId, uid, onDone](const SFSObject& reply) {
        UpdateDetailInfo(locationId, uid, reply);
        onDone();
    };
    Command("toy.soldier.hq.occupy.army.info")
        .PutLong("pid", locationId)
        .PutUtfString("muid", uid)
        .Loading()
        .Send({this, onTroop});
}

void ToySoldierDataProvider::ParseSelfOccupidInfo(const SFSObject& data) {
    // A message without the list isn't an empty list: the occupants known so far stay, and nobody
    // is notified.
    if (!data.ContainsKey("tshq_oc_info")) return;
    data.ReadMap("tshq_oc_info", mOwnPointOccupants, &UidOfOccupant);
    OccupantsChanged.OnNext();
}

// Fires no event, as OccupantsChanged stands for his own point; RequestOccupants tells its caller
// through onDone instead.
void ToySoldierDataProvider::ParseDetailInfo(const SFSObject& data) {
    if (data.ContainsKey("tshq_oc_info")) data.ReadMap("tshq_oc_info", mOtherPointOccupants, &UidOfOccupant);
}

void ToySoldierDataProvider::UpdateDetailInfo(int64_t locationId, const std::string& uid, const SFSObject& data) {
    // Decided when the reply is here, not when it was asked for, so it goes by where the march
    // stands now. If the player is no longer in the chosen list, the data is dropped.
    const OccupantsByUid& occupants = IsSelfOccupidLoaction(locationId) ? mOwnPointOccupants : mOtherPointOccupants;
    if (const Ref<ToySoldierInfoModel> occupant = occupants.Get(uid)) occupant->ParseFrom(data);
}

void ToySoldierDataProvider::AddOccupant(const SFSObject& occupant) {
    const std::string uid = UidOfOccupant(occupant);
    if (uid.empty()) return;
    // The lookup creates an empty entry for a new uid, which must be filled at once, since the
    // lists read each model unchecked. A known player keeps his model, so whoever holds it sees
    // the new values.
    Ref<ToySoldierInfoModel>& model = mOwnPointOccupants[uid];
    if (!model) model = Make<ToySoldierInfoModel>();
    model->ParseFrom(occupant);
    OccupantsChanged.OnNext();
}

void ToySoldierDataProvider::RemoveOccupant(const SFSObject& occupant) {
    // Listeners are told only if there was such an occupant, so a repeated removal causes no
    // redraw.
    if (mOwnPointOccupants.Remove(UidOfOccupant(occupant))) OccupantsChanged.OnNext();
}

ToySoldierDataProvider::Occupants ToySoldierDataProvider::GetSelfInfoModelList() const {
    return ByPower(mOwnPointOccupants.Values());
}

ToySoldierDataProvider::Occupants ToySoldierDataProvider::GetDetailInfoModelList() const {
    return ByPower(mOtherPointOccupants.Values());
}

ToySoldierDataProvider::Occupants ToySoldierDataProvider::GetSelfInfoModelListNoAllianceMember() const {
    const CurrentPlayerModel& player = Me();
    const auto isHimself = [&](const Ref<ToySoldierInfoModel>& each) { return each->Uid == player.Uid; };
    Occupants list = GetSelfInfoModelList();
    std::erase_if(list, [&](const Ref<ToySoldierInfoModel>& each) {
        // The check for an empty id keeps players without an alliance in the list; two empty ids
        // would otherwise match as allies. He himself shares his own alliance and has to be
        // exempted.
        return !isHimself(each) && !each->AllianceId.empty() && each->AllianceId == player.AllianceId.Value();
    });
    // The key is false for himself alone, and false sorts before true. If he is in alliance A,
    // then X (none, 90), Y (A, 80), himself (70) and Z (B, 60) become himself, X, Z. The others
    // keep their order by power only if the sort is stable.
    SortByKey(list, [&](const Ref<ToySoldierInfoModel>& each) { return !isHimself(each); });
    return list;
}

// The provider belongs to the player system; callers get a reference and don't own it.
ToySoldierDataProvider& ToySoldiers() { return Systems().Player()->ToySoldierDataProvider; }
