/*
 * Turns the server's records and the config rows into models of buildings and seats, and answers
 * questions about them. The factory picks a model class by the type's groups, and ParseData then
 * fills the model, including the texts on what the next level improves. Questions about jobs
 * combine the model's operation type with its queue, so both must be kept in step. Resource
 * buildings also work out locally how much they have produced since the last collection. A seat's
 * state is partly fixed by config and partly computed from the base level at each call.
 */
#include "city/buildings/BuildingModel.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/queues/QueueSystem.h"
#include "config/general/BuildingViewTables.h"
#include "config/general/PresentationTables.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/ValueModels.h"
#include "scene/core/SceneSystem.h"

namespace {

using Type = EnumBuildingType;

// Groups are bits, so a type can be in several. They also choose the model class: a type put into
// ResGroup here gets a ResBuilding from the factory, and one in TrainGroup a BarracksBuilding.
int32_t GroupsOf(Type type) {
    switch (type) {
        case Type::MAIN:
        case Type::SCIENCE:
        case Type::AIRPORT_TERMINAL:
        case Type::MODEL_TABLE: return ReBuildable;
        case Type::STABLE:
        case Type::SMITHY: return Recyclable | ReBuildable;
        case Type::TAVERN:
        case Type::BARRACK:
        case Type::HOSPITAL:
        case Type::TD_TOWER1:
        case Type::TD_TOWER2:
        case Type::TD_TOWER3:
        case Type::TD_TOWER4: return Recyclable;
        case Type::STONE:
        case Type::WOOD:
        case Type::IRON:
        case Type::FOOD:
        case Type::SPRAY_PAINT_CAN: return ResGroup | Recyclable;
        case Type::FORT: return TrainGroup | Recyclable;
        case Type::BARRACK1:
        case Type::BARRACK2:
        case Type::BARRACK3:
        case Type::BARRACK4:
        case Type::TRAIN_FIELD: return TrainGroup | Recyclable | ReBuildable;
        case Type::ResBoard:
        case Type::HelpAndSupport:
        case Type::HeroPlace:
        case Type::FlyFish:
        case Type::GameBox:
        case Type::BusinessMen:
        case Type::Train:
        case Type::AirPlaneBox:
        case Type::AirPlane:
        case Type::CrazyRobot:
        case Type::LinkCollect:
        case Type::StroyBook:
        case Type::HalloweenCollection: return SpeBuilding;
        default: return NoGroup;
    }
}

// Buildings whose names aren't those in their config rows.
const char* OwnNameKey(Type type) {
    switch (type) {
        case Type::HERO_PRISON: return "102006";          // "Prison"
        case Type::HeroPlace: return "160747";            // "Hall of Heroes"
        case Type::GameBox: return "160883";              // "Game Box"
        case Type::BusinessMen: return "163641";          // "Trader"
        case Type::StroyBook: return "comicbook1";        // "Story Book"
        case Type::HalloweenCollection: return "165862";  // "Halloween Collection"
        // Null makes Name fall back to the config row.
        default: return nullptr;
    }
}

// ParseData stores this as the render priority. Types that aren't listed share 0.
int32_t PriorityOf(Type type) {
    switch (type) {
        case Type::MAIN: return 100;
        case Type::BARRACK1: return 99;
        case Type::BARRACK2: return 98;
        case Type::BARRACK3: return 97;
        case Type::BARRACK4: return 96;
        case Type::SCIENCE: return 95;
        case Type::RTS_CLIMB: return 94;
        default: return 0;
    }
}

// An effect without a config row gives an empty key.
std::string KeyOfEffect(int32_t effect) {
    auto line = Game_EffectConfig::GetDataById(effect);
    return line != nullptr ? std::string(line->Name) : "";
}

// ---- what the next level improves: each reads the texts of both levels in its own way ----

void ReadNumber(BuildUpgradeEffectParams& improvement) {
    // The whole text is one number here. The language key is set whatever the texts hold.
    improvement.CurrentLevelValue = NumberOrZero(improvement.CurrentLevelData);
    improvement.NextLevelValue = NumberOrZero(improvement.NextLevelData);
    improvement.LanguageKey = improvement.Config->Languagekey;
}

// Only the first of the numbers between semicolons counts: "30;5" and "35;5" show 30 and 35. If
// either text has none, values and key stay unset.
void ReadFirstNumber(BuildUpgradeEffectParams& improvement) {
    const std::vector<int32_t> current = ParseNumbers(improvement.CurrentLevelData, ';');
    const std::vector<int32_t> next = ParseNumbers(improvement.NextLevelData, ';');
    if (current.empty() || next.empty()) return;
    improvement.CurrentLevelValue = current[0];
    improvement.NextLevelValue = next[0];
    improvement.LanguageKey = improvement.Config->Languagekey;
}

// Both texts list effects with their values. Of several that are in both, the last one is shown.
void ReadEffect(BuildUpgradeEffectParams& improvement) {
    // If the current level has effect 101 with 5 and 102 with 8, and the next level has 102 with
    // 10, then 102 is shown, going from 8 to 10. An effect that only one level has is skipped.
    for (auto [effect, now] : ParsePairs(improvement.CurrentLevelData))
        for (auto [nextEffect, then] : ParsePairs(improvement.NextLevelData)) {
            if (effect != nextEffect) continue;
            improvement.CurrentLevelValue = now;
            improvement.NextLevelValue = then;
            improvement.LanguageKey = KeyOfEffect(effect);
        }
}

}  // namespace

bool BuildingTypeGroups::IsInGroup(EnumBuildingType buildingType, TGroup group) {
    // One common bit is enough, so a combined group asks whether the type is in at least one of
    // its parts.
    return GroupsOf(buildingType) & group;
}

std::string IBuildDisplayModel::Name() const { return Config ? Lang::GetString(Config->Name) : ""; }

std::vector<std::string_view> IBuildDisplayModel::Unlocks() const {
    return Config ? Config->GetUnlockItemsByLevel(Type, Level) : std::vector<std::string_view>();
}

// Stands for a building that the player doesn't have yet, so costs and time come from the config
// row and not from a server record. Without a row only type and level are set.
DefaultDisplayModel::DefaultDisplayModel(EnumBuildingType type) : IBuildDisplayModel(type) {
    Level = 1;  // panels show the level that it will have
    Config = BuildingConfig::GetDataById(static_cast<int32_t>(type));
    if (!Config) return;
    WoodNeed = Config->Wood;
    StoneNeed = Config->Stone;
    IronNeed = Config->Iron;
    FoodNeed = Config->Food;
    Time = Config->Time;
    // Joins the two numbers into one text, such as "200;3" for 200 and 3. A list of another length
    // leaves ToolNeed as it is.
    if (Config->Item.size() == 2) ToolNeed = Format("{0};{1}", Config->Item[0], Config->Item[1]);
    // Two zeros mean that no other building is required.
    if (Config->Building.v1 || Config->Building.v2) UpgradeConditionBuild.Set(Config->Building.v1, Config->Building.v2);
}

std::vector<std::string_view> DefaultDisplayModel::Unlocks() const {
    // Asks with level 0 although Level says 1, because the building doesn't exist yet.
    return Config ? Config->GetUnlockItemsByLevel(Type, 0) : std::vector<std::string_view>();
}

// The order of reading matters, as several steps use fields that were read before them. A record
// without a numeric itemId leaves the model untouched.
void BuildingModel::ParseData(const SFSObject& data) {
    std::optional<int32_t> id = ParseNumber<int32_t>(data.GetData("itemId").ToUtfString());
    if (!id) return;
    Type = static_cast<EnumBuildingType>(*id);
    Config = BuildingConfig::GetDataById(*id);
    // Both levels must be read before the comparison below, which decides whether there is a next
    // level to describe.
    data.Read("uuid", UUID).Read("level", Level).Read("max_lv", MaxLevel);
    if (Level < MaxLevel) MakeBuildParamsInfo(data);  // at the highest level nobody asks for them
    data.Read("pos", Pos).Read("exp", Exp).Read("opType", OperationType);
    // Needs the type, place and operation type from above. A packed building has no seat, so no
    // key is made for it.
    if (OperationType != EnumServerOpType::PACKED) BuildingKey = GetBuildingKey(Type, Pos);

    data.Read("wood", WoodNeed).Read("stone", StoneNeed).Read("iron", IronNeed).Read("food", FoodNeed);
    data.Read("silver", SilverNeed).Read("toycoin", ToyCoinNeed).Read("snowflake", SnowFlakeNeed);
    data.Read("item", ToolNeed).Read("lord_lv", LordLevelNeed).Read("time", Time);
    data.Read("pack_time", PackTime).Read("unpack_time", UnPackTime).Read("destroy_time", DestroyTime);
    data.Read("sub_type", SubType).Read("starNum", StarNumber).Read("starRate", StarRate);
    data.Read("para1", Para1).Read("para2", Para2).Read("para3", Para3);
    data.Read("para4", Para4).Read("para5", Para5).Read("para6", Para6);
    // The server sends milliseconds, and the division drops the rest: 5999 becomes 5 seconds. The
    // result is local time, so don't compare it with world timestamps such as EffectEndTimestamp.
    if (SFSValue changed = data.GetData("updateTime"))
        UpdateTime = static_cast<double>(TimeHelper::Utc2LocalTime(changed.ToLong() / 1000));
    data.TakeSeconds("effectTime", EffectEndTimestamp);
    UpgradeConditionBuild = BuildingUtils::GetBuildingConditions(data.GetData("building").ToUtfString());
    RenderPriorityValue = PriorityOf(Type);
}

// Makes one entry for each config line of the type. The current value is found by the line's field
// name in the record, the next one by its position in a list separated by commas.
void BuildingModel::MakeBuildParamsInfo(const SFSObject& data) {
    const auto& lines = Buildeffectparaminfo::GetLineGroupData_Buildid(static_cast<int32_t>(Type));
    if (lines.empty()) return;
    // A model can be parsed repeatedly, and without this each record would add its entries to the
    // old ones.
    BuildParamsInfo.clear();
    // Needs a variable of its own, because the views in the split list point into this text.
    const std::string nextLevel = data.GetData("nextLevelParas").ToUtfString();
    const std::vector<std::string_view> next = Split(nextLevel, ',');
    for (Ptr<const Buildeffectparaminfo_Line> line : lines) {
        BuildUpgradeEffectParams improvement{.Config = line};
        improvement.CurrentLevelData = data.GetData(line->Parakey).ToUtfString();
        // Positions in the config start at 1: with "10,20,30" position 2 gives index 1 and so
        // "20". Position 0 wraps round to a huge index, which the check below rejects like one
        // past the end.
        const size_t index = static_cast<size_t>(line->Nextparaindex) - 1;
        if (index < next.size()) improvement.NextLevelData = next[index];
        switch (line->Buildeffectparaminfo_Otherflag_Mask) {
            case Otherflag_Enum::Nextsplitsemicolon: ReadFirstNumber(improvement); break;
            case Otherflag_Enum::Effectvalue: ReadEffect(improvement); break;
            default: ReadNumber(improvement);
        }
        // Added even if the reader found nothing to show, so entries and config lines stay in the
        // same order and number.
        BuildParamsInfo.push_back(std::move(improvement));
    }
}

std::string BuildingModel::Name() const {
    const char* key = OwnNameKey(Type);
    return key ? Lang::GetString(key) : IBuildDisplayModel::Name();
}

std::string BuildingModel::ToString() const { return Format("Building : {0}, Level : {1}", BuildingKey, Level); }

// Parameters are counted from 1 to 6. Any other number gives 0, and the range is checked before
// the array is touched.
int64_t BuildingModel::Para(int32_t number) const {
    const std::string* paras[] = {&Para1, &Para2, &Para3, &Para4, &Para5, &Para6};
    return number >= 1 && number <= 6 ? NumberOrZero<int64_t>(*paras[number - 1]) : 0;
}

bool BuildingModel::IsQueueRunning() const {
    // Without a queue id there is no queue to ask, so an upgrade that has just begun counts as
    // running.
    if (QueueUUid.empty()) return OperationType == EnumServerOpType::UPGRADE;
    Ptr<QueueInfo> queue = ModelQueueAttacher::QueueOf(*this);
    // A queue id whose queue can't be found counts as not running.
    return queue && queue->IsRunning();
}

// Differs from IsQueueRunning once there is a queue: here its type decides, whether or not it is
// still running.
bool BuildingModel::IsUpgrading() const {
    if (QueueUUid.empty()) return OperationType == EnumServerOpType::UPGRADE;
    Ptr<QueueInfo> queue = ModelQueueAttacher::QueueOf(*this);
    return queue && queue->Type == EnumQueueType::BUILDING;
}

// Asks about the work that the building itself does, not about a job done on it. That is why the
// operation type must be NORMAL and the queue must be of the kind that belongs to this building
// type.
bool BuildingModel::IsOwnQueueRunning() const {
    Ptr<QueueInfo> queue = OperationType == EnumServerOpType::NORMAL ? ModelQueueAttacher::QueueOf(*this) : nullptr;
    return queue && queue->Type == QueueHelper::GetQueueTypeByBuildingType(Type) && queue->IsRunning();
}

// In the very second of its end the effect is already over. GetProduceOutputUntilNow relies on
// this to add the boost from then on.
bool BuildingModel::IsEffectActive() const { return EffectEndTimestamp > TimeHelper::GetWorldTimestampInSec(); }

int32_t BuildingModel::UnlockLevel() const { return BuildingUtils::GetBuildingUnlockLevel(*this); }

// Reaching the level exactly is enough.
bool BuildingModel::IsUnlock() const { return BaseLevel() >= UnlockLevel(); }

// The key is made anew because the building may have come back on another seat than the one it was
// packed from.
void BuildingModel::UnPack() {
    OperationType = EnumServerOpType::NORMAL;
    BuildingKey = GetBuildingKey(Type, Pos);
}

// ---- resource buildings ----

void ResBuilding::ParseData(const SFSObject& data) {
    // Must come first: the storage limit below is read from a parameter that this call fills.
    BuildingModel::ParseData(data);
    data.TakeSeconds("refreshTime", LastCollectTimestamp).Take("eid", ActiveEffectItemId);
    MaxResStorage = Para(BuildingPara::OutputStorage);
}

// Takes the building's original output and lets the buff system apply the effects to it. The flag
// lets a caller leave out the boost, which GetProduceOutputUntilNow adds by itself.
int32_t ResBuilding::GetOutputPerHour(bool shouldContainDoubleOutputEffect) const {
    const ResOutput_BuffParam param(BuildingKey, shouldContainDoubleOutputEffect);
    return Systems().BuffComputation()->GetAttributeValue(BuildingUtils::OutputAttrTypeByBuildingType(Type),
                                                          GetOrignalOutputPerHour(), &param);
}

// The extra output of a boost is added only once the boost has ended.
int64_t ResBuilding::GetProduceOutputUntilNow() const {
    constexpr int64_t secondsOfNeverCollected = 5;  // counted from 1970, its storage would be full
    const int32_t perHour = GetOutputPerHour(/*shouldContainDoubleOutputEffect=*/false);
    // The difference is a 64-bit number, so the multiplication by the hourly output below is done
    // in 64 bits as well.
    const int64_t elapsed = LastCollectTimestamp >= 1 ? TimeHelper::GetWorldTimestampInSec() - LastCollectTimestamp
                                                      : secondsOfNeverCollected;
    // 1800 seconds at 1000 an hour give 1,800,000 / 3600 = 500. A float holds whole numbers
    // exactly only up to 16,777,216, so larger products may be slightly rounded.
    float amount = static_cast<float>(elapsed * perHour) / 3600;
    // A boost that ended before the last collection was part of that collection and must not be
    // added again.
    if (!IsEffectActive() && LastCollectTimestamp < EffectEndTimestamp) amount += OutputOfEndedBoost(perHour);
    // Fractions are dropped, not rounded: 499.9 gives 499. Production stops counting once the
    // storage is full.
    return std::min(Truncate64(amount), MaxResStorage);
}

// The kind's own boost item raises the output before effects; any other boost raises the output after them.
float ResBuilding::OutputOfEndedBoost(int32_t perHour) const {
    // The server also counts the time before the boost began.
    const int64_t seconds = EffectEndTimestamp - LastCollectTimestamp;
    // The value is a percentage: 50 becomes 0.5.
    const float boost = static_cast<float>(BuildingUtils::BaseValues().K7) / 100;
    const std::vector<int32_t> items = BuildingUtils::GetBoostItemIdByBuildingType(Type);
    // With 50 percent, one hour and 1200 an hour after effects, another boost adds 0.5 * 1200 =
    // 600.
    if (items.empty() || items[0] != ActiveEffectItemId) return boost * static_cast<float>(seconds * perHour) / 3600;
    // With an original output of 1001 an hour, the kind's own item adds 500 in an hour: 0.5 * 1001
    // = 500.5 is cut to a whole number before it is multiplied by the time.
    return static_cast<float>(seconds * Truncate64(boost * static_cast<float>(GetOrignalOutputPerHour()))) / 3600;
}

// ---- the model for each type ----

Ref<BuildingModel> BuildingModelFactory::Create(EnumBuildingType type) {
    // TRAIN_FIELD is in TrainGroup too, so it must be tested before the group or it would become a
    // BarracksBuilding.
    if (type == Type::TRAIN_FIELD) return Make<TrainFieldBuilding>(type);
    if (BuildingTypeGroups::IsInGroup(type, TrainGroup)) return Make<BarracksBuilding>(type);
    if (BuildingTypeGroups::IsInGroup(type, ResGroup)) return Make<ResBuilding>(type);
    // These four are in the group of special buildings, yet get the plain model.
    const bool isVehicle =
        type == Type::Train || type == Type::AirPlaneBox || type == Type::AirPlane || type == Type::CrazyRobot;
    if (BuildingTypeGroups::IsInGroup(type, SpeBuilding) && !isVehicle) return CreateSpeBuildingModel(type);
    return Make<BuildingModel>(type);
}

Ref<SpeBuildingModel> BuildingModelFactory::CreateSpeBuildingModel(EnumBuildingType type) {
    return Make<SpeBuildingModel>(type);
}

// ---- seats ----

PosModel::PosModel(const PositionConfigLine& line)
    : ItemId(line.Id), Pos(line.Position), ConfigLine(PositionConfig::GetDataById(line.Id)) {
    // Buying goes before everything else: a seat that must be bought stays UnBuy even if its
    // config line says that it is unlocked. A seat that no branch matches keeps the default state
    // and level.
    if (Need_Buy_TilesConfig::IsPositionNeedBuy(Pos)) {
        mState = EnumPosState::UnBuy;
    } else if (line.Unlock > 0) {
        mState = EnumPosState::Opened;
    } else if (auto unlock = Position_UnlockConfig::GetDataByPositionItemId(ItemId); unlock != nullptr) {
        if (unlock->Unlock > 0) mState = EnumPosState::Opened;
        // Matters only while the seat isn't opened, since State returns Opened before it looks at
        // the level.
        mRequiredBaseLevel = unlock->Lv;
    }
}

EnumPosState PosModel::State() const {
    // Without a scene the city is treated as the player's own.
    if (Ptr<SceneSystem> scene = Systems().Scene(); scene != nullptr && scene->IsInVisitLayer())
        return EnumPosState::Locked;  // he can't build there
    // These two are fixed facts about the seat and don't depend on the base level.
    if (mState == EnumPosState::Opened || mState == EnumPosState::UnBuy) return mState;
    // Computed at each call, so a seat changes by itself as the base level rises. If it requires
    // 6, it is Locked at 5 and Unopened from 6 on.
    return BaseLevel() >= mRequiredBaseLevel ? EnumPosState::Unopened : EnumPosState::Locked;
}
