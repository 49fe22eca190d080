/*
 * Estimates what resource buildings have ready, collects it and applies boosts. GetOutput serves a
 * short-lived cache, from which HaveUnCollectResource judges. A collection stamps the tapped
 * building at once and sends one command for its whole type; OnCollected then stamps each building
 * that gave something, lowers its cached output and plays the effects. A boost spends an item, and
 * its reply sets the end of the effect.
 */
#include "city/buildings/control/OutputController.h"

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "app/specs/ResourceSpec.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/control/BuildingCommands.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceSystem.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/ValueModels.h"
#include "scene/core/SceneSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/FlyCell.h"

namespace {

constexpr int64_t secondsBetweenCollections = 2, secondsOfCachedOutput = 10;

struct Harvest {
    const char *sound, *extraKey;
};

// The sound is played when the request goes out; the key names the reply's field with the extra
// amount. Types without a row of their own, spray among them, share the last one.
Harvest HarvestOf(EnumBuildingType type) {
    switch (type) {
        case EnumBuildingType::STONE: return {"metal_get", "stone_extra"};
        case EnumBuildingType::WOOD: return {"paint_get", "wood_extra"};
        case EnumBuildingType::IRON: return {"battery_get", "iron_extra"};
        case EnumBuildingType::FOOD: return {"plastic_get", "food_extra"};
        default: return {"spray_get", "extra_num"};
    }
}

}  // namespace

int64_t OutputController::GetOutput(const ResBuilding& building) {
    // Must be asked before the next line, whose [] adds a missing entry. A new entry gives 0 and
    // is filled at the next call, as its UpdateTime of 0 is long past. Output worked out at second
    // 1000 is returned until 1009 and renewed at 1010.
    const bool isKnown = mOutputs.Has(building.BuildingKey);
    OutputModel& cached = mOutputs[building.BuildingKey];
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    if (isKnown && now - cached.UpdateTime >= secondsOfCachedOutput)
        cached = {now, building.GetProduceOutputUntilNow()};
    return cached.Output;
}

bool OutputController::HaveUnCollectResource(const ResBuilding& building) {
    const int64_t output = GetOutput(building);
    // K1 is a percentage of the storage, compared without dividing: with a K1 of 5 and a storage
    // of 2000, the test holds from an output of 100 on. The first test keeps an empty building out
    // even if K1 is 0.
    return output >= 1 && BuildingUtils::BaseValues().K1 * building.MaxResStorage <= output * 100;
}

int64_t OutputController::GetOutPutAll(EnumWorldResourceType type, bool isOrignal) const {
    int64_t sum = 0;
    for (const Ref<ResBuilding>& building : mParentSystem.DataProvider().GetResBuildingsByWorldResType(type))
        sum += isOrignal ? building->GetOrignalOutputPerHour()
                         : building->GetOutputPerHour(/*shouldContainDoubleOutputEffect=*/true);
    return sum;
}

// ---- collecting ----

void OutputController::TryCollectResource(ResBuilding& building) {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // The limit is per type, not per building: after a request at second 100, one at 101 is
    // dropped and one at 102 goes out.
    if (now - mLastRequests.Get(building.Type) < secondsBetweenCollections) return;
    // The old time is copied when the lambda is made, so this must stay above the assignment
    // below. A refusal restores it for this building only; the type's request time stays, so the
    // wait still holds.
    const auto onRefused = [&building, before = building.LastCollectTimestamp] {
        building.LastCollectTimestamp = before;
    };
    mLastRequests[building.Type] = building.LastCollectTimestamp = now;  // which hides its bubble before the reply
    Systems().Audio()->PlayUIAudio(HarvestOf(building.Type).sound);
    const bool isSpray = building.Type == EnumBuildingType::SPRAY_PAINT_CAN;
    Command command = isSpray ? Command("collect.spray")
                              : Command("build.collect.all").PutInt("itemId", static_cast<int32_t>(building.Type));
    command.OnRefused({&building, onRefused});
    command.Send({this, [this, isSpray](const SFSObject& reply) { OnCollected(reply, isSpray); }});
}

void OutputController::OnCollected(const SFSObject& reply, bool isSpray) {
    EnumWorldResourceType resource = EnumWorldResourceType::Wood;
    int64_t total = 0, extraTotal = 0;
    for (const SFSObject& output : reply.GetSFSArray(isSpray ? "outputs" : "buildings").Objects()) {
        Ptr<ResBuilding> building =
            Cast<ResBuilding>(mParentSystem.DataProvider().TryGetModelWithUuid(output.EnsureGetUtfString("uuid")));
        const int64_t collected = output.EnsureGetLong(isSpray ? "out_put" : "o");
        if (!building || collected == 0) continue;
        building->LastCollectTimestamp = TimeHelper::GetWorldTimestampInSec();
        // Find adds no entry for a building that GetOutput was never asked about. The cache may
        // lag behind the server, hence the floor: 480 cached and 500 collected give 0, not -20.
        if (OutputModel* cached = mOutputs.Find(building->BuildingKey))
            cached->Output = std::max<int64_t>(cached->Output - collected, 0);
        const int32_t extra = output.EnsureGetInt(HarvestOf(building->Type).extraKey);
        // One request covers one type, so the last building's resource fits the whole total.
        resource = ResourceSpec::GetResTypeByBuildingType(building->Type);
        total += collected;
        extraTotal += extra;
        PlayFlyEffect(*building, collected, extra);
        mParentSystem.LogicCtrl().TriggerDetectorDecideImmediately(building->UUID);
    }
    // The bar doesn't show how much spray paint he has.
    if (!isSpray) FlyCell::FlyOutputTextOnBar(resource, total, extraTotal);
    Resources().SyncResourceFromSfsObject(reply);
}

void OutputController::PlayFlyEffect(const ResBuilding& building, int64_t collectValue, int64_t extraCollectValue) {
    if (Scenes().CurrentSceneType() != SceneType::Home) return;
    Ptr<BuildingLogic> logic = mParentSystem.LogicCtrl().GetBuildingLogicByBuildKey(building.BuildingKey);
    if (!logic || !logic->BuildingRenderer() || !logic->BuildingRenderer()->HBInfo ||
        logic->StateMgr.CurState() != EnumBuildingStates::Normal)
        return;
    // One icon per 100 collected, from 2 to 10: 50 gives 2, 750 gives 7, 5000 gives 10.
    const int64_t icons = std::clamp<int64_t>((collectValue + extraCollectValue) / 100, 2, 10);
    for (int32_t i = 0; i < icons; ++i)
        FlyCell::FlyResource(*logic, ResourceSpec::GetResTypeByBuildingType(building.Type), i);
    FlyCell::FlyOutputText(*logic, collectValue, extraCollectValue);
}

// ---- boosting ----

Ptr<ItemInfo> OutputController::GetUsableBoostItem(EnumBuildingType type) {
    // The order of the ids decides: the first item that he still has is taken.
    if (Ptr<ItemSystem> items = Systems().Item())
        for (int32_t id : BuildingUtils::GetBoostItemIdByBuildingType(type))
            if (Ptr<ItemInfo> item = items->BagItemManager().EnsureGetItemById(id); item && item->Count.Value() > 0)
                return item;
    return nullptr;
}

void OutputController::BoostOutputWithItem(const Ref<ResBuilding>& building, const Ref<ItemInfo>& item) {
    // Copies both Refs, so the building and the item stay alive until the reply comes.
    const auto onReply = [=, this](const SFSObject& reply) { OnBoosted(reply, *building, *item); };
    AddOutputCmd(building->UUID, item->UUID).Waiting().Send({this, onReply});
}

void OutputController::OnBoosted(const SFSObject& reply, ResBuilding& building, const ItemInfo& item) {
    building.EffectEndTimestamp = reply.EnsureGetLong("effectTime") / 1000;
    if (const SFSObject goods = reply.GetSFSObject("goods")) {
        goods.Read("itemId", building.ActiveEffectItemId);
        if (goods.EnsureGetUtfString("uuid") == item.UUID)  // always, with our game server
            Bag().UpdateItemCount(building.ActiveEffectItemId, goods.EnsureGetInt("count"));
    }
    ToastOf(Lang::HasUsed, item.Name());
    mParentSystem.LogicCtrl().TriggerDetectorDecideImmediately(building.UUID);
}
