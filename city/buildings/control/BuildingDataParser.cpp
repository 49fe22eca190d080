/*
 * Turns the server's records into the city's building models, open seats and unlock levels, all
 * held by the parent system's BuildingDataProvider. A first login goes through ParsePushInit,
 * which fills the city; a later one goes through ParseAgain, which also removes what the server no
 * longer lists and refreshes the places whose building changed. Between logins the two push
 * handlers bring new values for single buildings. Complete building records pass through
 * ParseBuilding, which also updates production and the highest level of the kind. A model must be
 * parsed before its queue is attached or its level is used.
 */
#include "city/buildings/control/BuildingDataParser.h"

#include <optional>
#include <set>

#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingPara.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/conditions/BuildUpgradeConditionGroupChecker.h"
#include "city/buildings/control/ConstructionProductionController.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "engine/text/Parse.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"

namespace {

// Any one of three signs is enough: a position above the limit, position -1, or the PACKED
// operation. So 1000 still stands in the city and 1001 is packed, while a record with position 12
// is packed only if its opType says so.
bool IsPacked(const SFSObject& building) {
    constexpr int32_t maxPosition = 1000;  // the highest seat of a building that stands in the city
    const int32_t pos = building.EnsureGetInt("pos");
    return pos > maxPosition || pos == -1 ||
           building.EnsureGetInt("opType") == static_cast<int32_t>(EnumServerOpType::PACKED);
}

// Gives no value when "itemId" isn't a number. Both callers then skip that record and go on with
// the next, so one bad entry doesn't stop the rest of the list from loading.
std::optional<EnumBuildingType> KindOf(const SFSObject& building) {
    if (const auto id = ParseNumber<int32_t>(building.EnsureGetUtfString("itemId"))) return EnumBuildingType{*id};
    Log::Error("a building without a kind: {0}", building.EnsureGetUtfString("uuid"));
    return {};
}

}  // namespace

// Reads buildings before seats and unlock levels. The latter are read even when the buildings are
// missing, so a false result doesn't mean that nothing was taken from `data`.
bool BuildingDataParser::ParsePushInit(const SFSObject& data) {
    SFSArray buildings = data.GetSFSArray("building");
    if (buildings) InitBuildingData(buildings);
    ParseSeatsUnlocksAndManual(data);
    return bool(buildings);
}

void BuildingDataParser::ParseAgain(const SFSObject& data) {
    if (SFSArray buildings = data.GetSFSArray("building")) RenewBuildings(buildings);
    ParseSeatsUnlocksAndManual(data);
}

// Shared by the first and later logins. Each block is optional: when its key is missing, what the
// provider already holds stays as it is. Seats are only opened here, never closed.
void BuildingDataParser::ParseSeatsUnlocksAndManual(const SFSObject& data) {
    if (SFSObject user = data.GetSFSObject("user")) {
        OpenUnlockedSeats(user.EnsureGetUtfString("openedPos"));
        OpenBoughtSeats(user.EnsureGetUtfString("openedBuyPos"));
        user.Read("buyPosNeedToolNum", mParentSystem.DataProvider().UnlockSeatNeedItemCount);
    }
    if (SFSObject levels = data.GetSFSObject("init_build")) InitBuildingUnlockData(levels);
    if (SFSArray manual = data.GetSFSArray("mb_unlock_behave")) {
        std::vector<BuildManualModel>& entries = mParentSystem.DataProvider().BuildManualDict;
        // Without this a later login would append the same entries a second time.
        entries.clear();
        for (const SFSObject& entry : manual.Objects())
            entries.push_back({entry.EnsureGetInt("lv"), entry.EnsureGetUtfString("unlock")});
    }
}

void BuildingDataParser::InitBuildingData(const SFSArray& buildings) {
    BuildingDataProvider& data = mParentSystem.DataProvider();
    for (const SFSObject& building : buildings.Objects()) {
        const std::optional<EnumBuildingType> type = KindOf(building);
        if (!type) continue;
        // The key is made from kind and position, so it suits only standing buildings. Two packed
        // ones of the same kind, both at position -1, would share a key; that is why packed models
        // are looked up by uuid.
        const int32_t key = BuildingModel::GetBuildingKey(*type, building.EnsureGetInt("pos"));
        Ref<BuildingModel> model = IsPacked(building)
                                       ? data.EnsureGetPackedBuildingModel(building.EnsureGetUtfString("uuid"), *type)
                                       : data.EnsureGetValidBuildingModel(key, *type);
        ParseBuilding(*model, building);
        AttachJobAndSetBaseLevel(*model);
    }
}

// Call it after parsing, because it publishes the model's level. Only the main building sets
// BaseLevel.
void BuildingDataParser::AttachJobAndSetBaseLevel(BuildingModel& model) {
    mParentSystem.QueueAttacher().InitModelQueueUuidAfterLogin(model);
    if (model.Type == EnumBuildingType::MAIN) mParentSystem.DataProvider().BaseLevel.SetValue(model.Level);
}

void BuildingDataParser::RenewBuildings(const SFSArray& buildings) {
    BuildingDataProvider& city = mParentSystem.DataProvider();
    // The packed list is emptied and filled again from the records below, so a building that has
    // been set up meanwhile doesn't remain in it. Standing models are kept and updated instead,
    // because places in the city hold on to them.
    city.PackedBuildingModels.Clear();
    std::set<int32_t> standingKeys;
    for (const SFSObject& building : buildings.Objects()) {
        const std::optional<EnumBuildingType> type = KindOf(building);
        if (!type) continue;
        if (IsPacked(building)) {
            ParseBuilding(*city.EnsureGetPackedBuildingModel(building.EnsureGetUtfString("uuid"), *type), building);
        } else {
            const int32_t key = BuildingModel::GetBuildingKey(*type, building.EnsureGetInt("pos"));
            standingKeys.insert(key);
            RenewBuilding(building, key);
        }
    }
    // This has to wait until the whole list is read: sweeping earlier would drop buildings whose
    // records come later.
    for (const Ref<BuildingModel>& model : city.ModelCollection())
        if (!standingKeys.contains(model->BuildingKey)) city.HandleCreateQueueCancel(model);  // or it was packed
}

void BuildingDataParser::RenewBuilding(const SFSObject& building, int32_t key) {
    Ref<BuildingModel> model = mParentSystem.DataProvider().TryGetModelWithBuildingKey(key);
    // Must be read before parsing, which overwrites the level. It is compared further down to see
    // whether the place has to change; a building without a model counts as level 0.
    const int32_t levelBefore = model ? model->Level : 0;
    if (model)
        ParseBuilding(*model, building);  // what a new wall adds to the defence has come with "world"
    else
        model = ParseNewBuilding(building);
    if (!model) return;
    // The id may belong to a job that ended while he was away. It is emptied first so that only a
    // job found now is attached.
    model->QueueUUid.clear();
    AttachJobAndSetBaseLevel(*model);
    const BuildingLogicCtrl& logics = mParentSystem.LogicCtrl();
    // A model that was just created isn't attached to any place yet, so this search can fail; the
    // one by position then finds the seat where it belongs.
    Ptr<BuildingLogic> place = logics.GetBuildingLogicByModel(*model);
    // Events' buildings have no seat, and all the same position.
    if (!place && !model->IsSpeBuilding()) place = logics.GetBuildingLogicByPos(model->Pos);
    // Nothing to refresh if the place already holds this model at the same level. If the model
    // went from 4 to 5 while he was away, or the seat held another model, the code goes on.
    if (!place || (place->BModel() == model && model->Level == levelBefore)) return;
    // The model goes in first, so that the condition check and the tick below work with the new
    // building and not with the previous one.
    if (place->BModel() != model) place->AttachModel(model);
    place->UpgradeConditionChecker().Refresh();
    place->StateMgr.Clear();  // it still shows its old level
    place->TriggerTickJobTick();
}

// `openedPos` lists ids of the rows that unlock seats.
void BuildingDataParser::OpenUnlockedSeats(const std::string& openedPos) {
    // Each id takes two lookups: the unlock row gives a position item, and that item's row gives
    // the seat. Ids unknown to either table are skipped. Seats that must be bought are skipped
    // too, as they open only through `openedBuyPos`.
    for (int32_t id : ParseNumbers(openedPos, ',')) {
        auto unlock = Position_UnlockConfig::GetDataById(id);
        auto line = unlock != nullptr ? PositionConfig::GetDataById(unlock->PositionItemId()) : nullptr;
        if (line == nullptr || Need_Buy_TilesConfig::IsPositionNeedBuy(line->Position)) continue;
        if (Ptr<PosModel> seat = mParentSystem.DataProvider().GetPosModel(line->Position)) seat->Open();
    }
}

// `openedBuyPos` lists seats.
void BuildingDataParser::OpenBoughtSeats(const std::string& openedBuyPos) {
    // Unlike the list above, this one is separated by semicolons and holds the positions
    // themselves, so no table is needed. Positions without a seat model are ignored.
    for (int32_t pos : ParseNumbers(openedBuyPos, ';'))
        if (Ptr<PosModel> seat = mParentSystem.DataProvider().GetPosModel(pos)) seat->Open();
}

// The key of each entry is a building kind written as a number, and its value is a list. For
// "0;17" the numbers are 0 and 17, and numbers[1] stores 17 for that kind. Entries with a key that
// isn't a number, or with fewer than two numbers, are left out.
void BuildingDataParser::InitBuildingUnlockData(const SFSObject& levels) {
    auto& unlocks = mParentSystem.DataProvider().UnlockData;
    unlocks.Clear();
    for (const SFSValue& each : levels) {  // "0;17": the main building's level is 17; nothing needs the first number
        std::optional<int32_t> type = ParseNumber<int32_t>(each.Key());
        std::vector<int32_t> numbers = ParseNumbers(each.ToUtfString(), ';');
        if (type && numbers.size() >= 2) unlocks.Set(static_cast<EnumBuildingType>(*type), numbers[1]);
    }
}

void BuildingDataParser::AddPushCommandHandler() {
    auto& server = Systems().Net()->SFS();
    server.AddPushCommandHandler("resource.time.refresh", {this, &BuildingDataParser::HandleResBuildingsPush})
        .AddTo(Disposables());
    // Our game server tells of a boost only in the reply to its order (OutputController).
    server.AddPushCommandHandler("push.building.buff", {this, &BuildingDataParser::HandleBuildingBuffPush})
        .AddTo(Disposables());
}

// Records come in two forms. "level" is tested first, so a record that has both keys is parsed
// whole instead of changing only its refresh time. One with neither key is ignored.
void BuildingDataParser::HandleResBuildingsPush(const SFSObject& data) {
    for (const SFSObject& building : data.GetSFSArray("refreshBuildings").Objects()) {
        const std::string uuid = building.EnsureGetUtfString("uuid");
        if (building.ContainsKey("level")) {  // complete: its values have changed with another building's level
            auto hasUuid = [&](const BuildingModel& each) { return each.UUID == uuid; };  // it may be packed
            if (Ptr<BuildingModel> model = mParentSystem.DataProvider().TryGetModelWithFilter(hasUuid))
                ParseBuilding(*model, building);
        } else if (building.ContainsKey("refreshTime")) {
            mParentSystem.DataProvider().UpdateResBuildingRefreshTime(uuid, building.EnsureGetLong("refreshTime"));
        }
    }
}

void BuildingDataParser::HandleBuildingBuffPush(const SFSObject& data) {
    if (data.ContainsKey("uuid"))
        mParentSystem.DataProvider().UpdateResBuildingBuffActiveTime(data.EnsureGetUtfString("uuid"),
                                                                     data.EnsureGetLong("effectTime"));
}

// Takes over the model that already has this key, if there is one, so that others who hold it see
// the new data. A missing "itemId" is read as 0.
Ref<BuildingModel> BuildingDataParser::ParseNewBuilding(const SFSObject& data) {
    if (!data) return nullptr;
    auto type = static_cast<EnumBuildingType>(data.EnsureGetUtfStringAsInt("itemId", 0));
    if (type == EnumBuildingType::_None) return nullptr;
    BuildingDataProvider& city = mParentSystem.DataProvider();
    Ref<BuildingModel> model =
        city.TryGetModelWithBuildingKey(BuildingModel::GetBuildingKey(type, data.EnsureGetInt("pos")));
    if (!model) model = BuildingModelFactory::Create(type);
    model->ParseData(data);        // sets the key that AddBuildingModel uses
    city.AddBuildingModel(model);  // before listeners are notified of its level
    // The second pass is needed although the data is already in the model: ParseBuilding adds the
    // production and the highest level, which ParseData alone doesn't touch here.
    ParseBuilding(*model, data);
    return model;
}

void BuildingDataParser::ParseBuilding(BuildingModel& model, const SFSObject& data) {
    model.ParseData(data);
    // A packed one keeps its key, but another factory may stand there.
    if (data.ContainsKey("produce_item") && model.OperationType != EnumServerOpType::PACKED)
        mParentSystem.ConstructionProductionController().UpdateProductionInfo(data, model.BuildingKey);
    // Packed buildings count here too, since the test above guards only the production.
    mParentSystem.DataProvider().UpdateBuildMaxLevelDictWhenAddBuild(model);
}

// For a building that has just gained a level. The wall's defence is read before parsing replaces
// it, and only the difference is added: from 1000 to 1200 the city gets 200, so damage already
// taken isn't repaired. At a login use ParseBuilding, or the gain would be counted twice.
void BuildingDataParser::ParseNextLevel(BuildingModel& model, const SFSObject& data) {
    const int64_t defenceBefore = model.Para(BuildingPara::WallDefence);
    ParseBuilding(model, data);
    if (Ptr<PlayerSystem> player = Systems().Player(); player && model.Type == EnumBuildingType::WALL)
        player->WorldInfoDataProvider.WorldInfo.AddCityDefenseVal(
            static_cast<int32_t>(model.Para(BuildingPara::WallDefence) - defenceBefore));
}
