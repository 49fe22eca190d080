#pragma once
// What boosts the player for a while: statuses that items give, and buffs of his alliance, his kingdom and the weather.

#include "config/types/AttributeType.h"
#include "effects/status/AllianceBuffCellDataController.h"
#include "effects/status/BuffSystemDataController.h"

struct AbsBuffParam;

class BuffSystem : public KelBaseSystem {
public:
    explicit BuffSystem(KelSystemManager& manager);

    BuffSystemDataController& DataController() { return *mDataController; }
    ::AllianceBuffCellDataController& AllianceBuffCellDataController() { return *mAllianceBuffs; }

    void ShowBuffEntranceView();
    void ShowUseItemStatusView(Ptr<ItemStatusTypeData> data);
    void ShowUseItemStatusView(EnumItemStatusType statusType);
    void ShowBuffTipsView(int32_t buffID);

    // ---- for developers: what a value is made of ----
    void ShowDebugBuffView();
    void ShowDebugBuffViewDetail(AttributeType attributeType, const AbsBuffParam* buffParam);
    void ShowBuffSource(AttributeType) { ShowDebugBuffView(); }
    static std::string GetBuffSourceString(AttributeType attrType);  // nobody calls it yet

    bool OnInitialize(const SFSObject* data) override;
    void UpadteCriticalData(const SFSObject* data) override;
    void OnAddPushCommandHandler() override { mDataController->AddPushCommandHandler(); }
    void OnAllSystemsInitialized() override;

private:
    Ref<BuffSystemDataController> mDataController;
    Ref<::AllianceBuffCellDataController> mAllianceBuffs;
};
