#include "city/buildings/BuildingModel.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "config/BuildingViewTables.h"
#include "config/PresentationTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "scene/core/SceneSystem.h"

namespace {

using Type = EnumBuildingType;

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

// Buildings whose names aren't those of their rows.
const char* OwnNameKey(Type type) {
    switch (type) {
        case Type::HERO_PRISON: return "102006";
        case Type::HeroPlace: return "160747";
        case Type::GameBox: return "160883";
        case Type::BusinessMen: return "163641";
        case Type::StroyBook: return "comicbook1";
        case Type::HalloweenCollection: return "165862";
        default: return nullptr;
    }
}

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

std::string KeyOfEffect(int32_t effect) {
    auto line = Game_EffectConfig::GetDataById(effect);
    return line.WasSet() ? std::string(line->Name) : "";
}

}  // namespace

bool BuildingTypeGroups::IsInGroup(EnumBuildingType buildingType, TGroup group) {
    return GroupsOf(buildingType) & group;
}

void BuildingModel::ParseData(const SFSObject& data) {
    std::optional<int32_t> id = ParseNumber<int32_t>(data.GetData("itemId").ToUtfString());
    if (!id) return;
    Type = static_cast<EnumBuildingType>(*id);
    Config = BuildingConfig::GetDataById(*id);
    data.Read("uuid", UUID).Read("level", Level).Read("max_lv", MaxLevel);
    if (Level < MaxLevel) MakeBuildParamsInfo(data);
    data.Read("pos", Pos).Read("exp", Exp).Read("opType", OperationType);
    data.Read("pack_time", PackTime).Read("unpack_time", UnPackTime).Read("destroy_time", DestroyTime);
    if (OperationType != EnumServerOpType::PACKED) BuildingKey = GetBuildingKey(Type, Pos);

    data.Read("wood", WoodNeed).Read("stone", StoneNeed).Read("iron", IronNeed).Read("food", FoodNeed);
    data.Read("silver", SilverNeed).Read("toycoin", ToyCoinNeed).Read("snowflake", SnowFlakeNeed);
    data.Read("item", ToolNeed).Read("lord_lv", LordLevelNeed).Read("time", Time);
    data.Read("para1", Para1).Read("para2", Para2).Read("para3", Para3);
    data.Read("para4", Para4).Read("para5", Para5).Read("para6", Para6);
    data.Read("sub_type", SubType).Read("starNum", StarNumber).Read("starRate", StarRate);
    if (SFSValue changed = data.GetData("updateTime"))
        UpdateTime = static_cast<double>(TimeHelper::Utc2LocalTime(changed.ToLong() / 1000));
    if (SFSValue end = data.GetData("effectTime")) EffectEndTimestamp = end.ToLong() / 1000;
    UpgradeConditionBuild = BuildingUtils::GetBuildingConditions(data.GetData("building").ToUtfString());
    RenderPriorityValue = PriorityOf(Type);
}

void BuildingModel::MakeBuildParamsInfo(const SFSObject& data) {
    const auto& lines = Buildeffectparaminfo::GetLineGroupData_Buildid(static_cast<int32_t>(Type));
    if (lines.empty()) return;
    BuildParamsInfo.clear();
    const std::string nextLevel = data.GetData("nextLevelParas").ToUtfString();
    const std::vector<std::string_view> next = Split(nextLevel, ',');
    for (Ptr<const Buildeffectparaminfo_Line> line : lines) {
        BuildUpgradeEffectParams each{.Config = line};
        each.CurrentLevelData = data.GetData(line->Parakey).ToUtfString();
        size_t index = static_cast<size_t>(line->Nextparaindex) - 1;
        if (index < next.size()) each.NextLevelData = next[index];
        switch (line->Buildeffectparaminfo_Otherflag_Mask) {
            case Otherflag_Enum::Nextsplitsemicolon: {
                std::vector<int32_t> now = ParseNumbers(each.CurrentLevelData, ';');
                std::vector<int32_t> then = ParseNumbers(each.NextLevelData, ';');
                if (now.empty() || then.empty()) break;
                each.CurrentLevelValue = now[0];
                each.NextLevelValue = then[0];
                each.LanguageKey = line->Languagekey;
                break;
            }
            case Otherflag_Enum::Effectvalue:
                for (auto [effect, now] : ParsePairs(each.CurrentLevelData))
                    for (auto [nextEffect, then] : ParsePairs(each.NextLevelData)) {
                        if (effect != nextEffect) continue;
                        each.CurrentLevelValue = now;
                        each.NextLevelValue = then;
                        each.LanguageKey = KeyOfEffect(effect);
                    }
                break;
            default:
                each.CurrentLevelValue = ParseNumber<int32_t>(each.CurrentLevelData).value_or(0);
                each.NextLevelValue = ParseNumber<int32_t>(each.NextLevelData).value_or(0);
                each.LanguageKey = line->Languagekey;
        }
        BuildParamsInfo.push_back(std::move(each));
    }
}

std::string BuildingModel::Name() const {
    if (const char* key = OwnNameKey(Type)) return Lang::GetString(key);
    return Config.WasSet() ? Lang::GetString(Config->Name) : "";
}

bool BuildingModel::IsEffectActive() const { return EffectEndTimestamp > TimeHelper::GetWorldTimestampInSec(); }

int32_t BuildingModel::UnlockLevel() const {
    if (Type == Type::BATTLE_FLAG) return Config.WasSet() ? Config->UnlockBaseLevel() : 0;
    return std::max(0, Systems().Building()->DataProvider().UnlockData.Get(Type));
}

bool BuildingModel::IsUnlock() const { return Systems().Building()->BaseLevel() >= UnlockLevel(); }

void BuildingModel::UnPack() {
    OperationType = EnumServerOpType::NORMAL;
    BuildingKey = GetBuildingKey(Type, Pos);
}

Ref<BuildingModel> BuildingModelFactory::CreateSpeBuildingModel(EnumBuildingType type) {
    auto model = Make<BuildingModel>(type);
    model->BuildingKey = static_cast<int32_t>(type);
    return model;
}

PosModel::PosModel(const PositionConfigLine& line) : ItemId(line.Id), Pos(line.Position) {
    if (Need_Buy_TilesConfig::IsPositionNeedBuy(Pos)) {
        state = EnumPosState::UnBuy;
    } else if (line.Unlock > 0) {
        state = EnumPosState::Opened;
    } else if (auto unlock = Position_UnlockConfig::GetDataByPositionItemId(ItemId); unlock.WasSet()) {
        if (unlock->Unlock > 0) state = EnumPosState::Opened;
        requiredBaseLevel = unlock->Lv;
    }
}

EnumPosState PosModel::State() const {
    if (Ptr<SceneSystem> scene = Systems().Scene(); scene.WasSet() && scene->IsInVisitLayer())
        return EnumPosState::Locked;
    if (state == EnumPosState::Opened || state == EnumPosState::UnBuy) return state;
    return Systems().Building()->BaseLevel() >= requiredBaseLevel ? EnumPosState::Unopened : EnumPosState::Locked;
}
