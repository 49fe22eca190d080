#include "city/troops/TroopsSystem.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/queues/QueueSystem.h"
#include "city/troops/CureQueueHandler.h"
#include "config/BuildingTables.h"
#include "config/types/BuildingType.h"
#include "effects/BuffComputationSystem.h"
#include "effects/BuffParams.h"
#include "engine/text/Parse.h"
#include "net/NetSystem.h"

TroopsSystem::TroopsSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    army = AddController<ArmyController>(this);
    wounded = AddController<WoundedController>(this);
}

void TroopsSystem::OnAllSystemsLoaded() {
    if (Ptr<QueueSystem> queues = Manager().Queue())
        queues->Controller().RegisterHandler<CureQueueHandler>(EnumQueueType::HOSPITAL);
}

bool TroopsSystem::OnInitialize(const SFSObject* data) {
    if (!data) return false;
    wounded->ParsePushInit(*data);
    return army->ParsePushInit(*data);
}

void TroopsSystem::OnAddPushCommandHandler() {
    Manager()
        .Net()
        ->SFS()
        .AddPushCommandHandler("army.info", {this, &TroopsSystem::ReceiveArmyInfoUpdate})
        .AddTo(Disposables());
    wounded->AddPushCommandHandlers();
}

void TroopsSystem::ReceiveArmyInfoUpdate(const SFSObject& data) {
    for (const SFSValue& each : data.GetSFSArray("soldiers")) {
        const SFSObject troop = each.As<SFSObject>();
        army->HandleArmyFreeAndMarchCountChanged(troop.EnsureGetUtfString("id"), troop.EnsureGetInt("free"),
                                                 troop.EnsureGetInt("march"));
    }
    army->UpdateArmyCount(data.GetSFSArray("fort"));
}

// ---- the registry ----

void ArmyController::InitArmy() {
    using Type = EnumBuildingType;
    for (Type type : {Type::BARRACK1, Type::BARRACK2, Type::BARRACK3, Type::BARRACK4, Type::FORT})
        if (auto row = BuildingConfig::GetDataById(static_cast<int32_t>(type))) CreateArmyModelFromBuilding(*row);
}

void ArmyController::CreateArmyModelFromBuilding(const BuildingConfigLine& row) {
    auto create = [&](int32_t unlockLevel, int32_t id) {
        auto arms = ArmsConfig::GetDataById(id);
        if (!arms) return;
        Ref<ArmyModel> model = Make<ArmyModel>(arms);
        model->UnlockLevel = unlockLevel;
        model->BelongsToBuild = static_cast<EnumBuildingType>(row.Id);
        mArmyData.Set(model->Id, model);
    };
    for (const IntArray& entry : row.Open_Arms) {
        if (entry.Count() != 2) continue;
        const int32_t level = entry.GetValue(0), id = entry.GetValue(1);
        create(level, id);
        if (auto special = Special_Train_ArmsConfig::GetDataById(id))
            for (int32_t trained : special->Special_Arm_Id) create(level, trained);
    }
}

bool ArmyController::ParsePushInit(const SFSObject& data) {
    mArmyData.Clear();
    InitArmy();
    const SFSArray soldiers = data.GetSFSArray("army");
    Fill(soldiers);
    Fill(data.GetSFSArray("fort"));
    if (const SFSObject weights = data.GetSFSObject("arms_weight"))
        for (const auto& level : weights.GetKeys()) mArmyWeight.Set(level, weights.EnsureGetInt(level));
    return bool(soldiers);
}

void ArmyController::Fill(const SFSArray& troops) {
    for (const SFSValue& each : troops) {
        const SFSObject troop = each.As<SFSObject>();
        if (Ptr<ArmyModel> model = GetArmyModelById(troop.EnsureGetUtfString("id")); model.WasSet())
            model->ParseFrom(troop);
    }
}

Ptr<ArmyModel> ArmyController::EnsureGetArmyModel(const std::string& armyId) {
    if (Ptr<ArmyModel> known = GetArmyModelById(armyId); known.WasSet()) return known;
    const std::optional<int32_t> id = ParseNumber<int32_t>(armyId);
    if (!id) Log::Error("int parse error: {0}", armyId);
    auto row = ArmsConfig::GetDataById(id.value_or(0));
    if (!row) return nullptr;
    Ref<ArmyModel> model = Make<ArmyModel>(row);
    mArmyData.Set(model->Id, model);
    return model;
}

void ArmyController::HandleArmyFreeAndMarchCountChanged(const std::string& armyId, int32_t freeCount,
                                                        int32_t marchCount) {
    Ptr<ArmyModel> model = EnsureGetArmyModel(armyId);
    if (!model.WasSet()) return;
    model->UpdateCount(freeCount);
    model->March = marchCount;
}

void ArmyController::UpdateArmyCount(const std::string& armyId, int32_t count) {
    if (Ptr<ArmyModel> model = EnsureGetArmyModel(armyId); model.WasSet()) model->UpdateCount(count);
}

void ArmyController::UpdateArmyCount(const SFSArray& troops) {
    for (const SFSValue& each : troops) {
        const SFSObject troop = each.As<SFSObject>();
        UpdateArmyCount(troop.EnsureGetUtfString("id"), troop.EnsureGetInt("free"));
    }
}

void ArmyController::AddArmyCount(const std::string& armyId, int32_t addCount) {
    if (Ptr<ArmyModel> model = EnsureGetArmyModel(armyId); model.WasSet())
        model->UpdateCount(model->Free.Value() + addCount);
}

int32_t ArmyController::GetAllHospitalMaxCureCapacity() const {
    HospitalMaxCureCapacity_BuffParam all;
    all.buildingType = EnumBuildingType::HOSPITAL;
    const int32_t beds = Systems().Building()->DataProvider().SumAllParaValueByBuildingType(all.buildingType, 1);
    return Systems().BuffComputation()->GetAttributeValue(AttributeType::HospitalSoldierCapcity, beds, &all);
}

int32_t ArmyController::GetMaxSpeed() const {
    int32_t fastest = 0;
    for (const auto& [id, model] : mArmyData)
        if (model->isArmy) fastest = std::max(fastest, model->Speed);
    return fastest;
}

// The newest kinds first.
ClassifiedArmyDatas ArmyController::GetArmyDataClassified() const {
    ClassifiedArmyDatas classified;
    for (const auto& [id, model] : mArmyData) classified.AddArmyModel(model);
    for (RefList<ArmyModel>& each : classified) std::reverse(each.begin(), each.end());
    return classified;
}
