#include "effects/status/BuffSystem.h"

#include "activities/battles/throne/BuffTipsView.h"
#include "city/items/usetool/UseItemStatusTool.h"
#include "effects/BuffComputationSystem.h"
#include "effects/status/StatusParts.h"
#include "effects/status/views/BuffEntranceView.h"
#include "effects/status/views/DebugBuffView.h"
#include "net/NetSystem.h"
#include "ui/core/UIManager.h"

BuffSystem::BuffSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      mDataController(AddController<BuffSystemDataController>(this)),
      mAllianceBuffs(AddController<::AllianceBuffCellDataController>(this)) {}

// Called again after a short loss of the line: the uses are read anew, as a reply may have been lost with it.
bool BuffSystem::OnInitialize(const SFSObject* data) {
    UpadteCriticalData(data);
    // Without its key the system stays uninitialized, so that it would read the next data.
    return IsInitialized() || (data && data->ContainsKey("scout_protect_time"));
}

void BuffSystem::UpadteCriticalData(const SFSObject* data) {
    if (data) mDataController->ToolUseTimes.Init(data->GetSFSObject("scout_protect_time"));
}

void BuffSystem::OnAllSystemsInitialized() {
    if (Ptr<NetSystem> net = Manager().Net())
        net->GetPendingActionMgr().PendingActionInQueue(
            {this, [this] { mDataController->SendShowStatusItemCommand(); }},
            /*delayTimeAfterLogin=*/1);
}

// ---- screens ----

void BuffSystem::ShowBuffEntranceView() { BuffEntranceView::Open(); }

void BuffSystem::ShowUseItemStatusView(Ptr<ItemStatusTypeData> data) {
    UIManager::CreateActionBarView<UseItemStatusTool>()->SetData(data);
}

void BuffSystem::ShowUseItemStatusView(EnumItemStatusType statusType) {
    ShowUseItemStatusView(mDataController->GenItemStatusTypeData(statusType));
}

void BuffSystem::ShowBuffTipsView(int32_t buffID) { Throne::BuffTipsView::Open(buffID); }

// ---- for developers ----

void BuffSystem::ShowDebugBuffView() { OpenAlert<DebugBuffView>(); }

void BuffSystem::ShowDebugBuffViewDetail(AttributeType attributeType, const AbsBuffParam* buffParam) {
    OpenAlert<DebugBuffView>()->GoDetailView(attributeType, buffParam);
}

std::string Buffs::SourceValueText(const EffectSource& source) {
    if (source.GetSourceDesc().empty() || source.DoubleValue <= EffectValue::SLG_MIN_FLT_VALUE) return "";
    const std::string value = Format("{0:F2}", source.DoubleValue);
    const bool isPercent =
        source.CalculType == CalculationType::Multiply || source.CalculType == CalculationType::Devided;
    return isPercent ? value + "%" : value.substr(0, value.find('.'));
}

// The sum of percentages is a fraction, but its sources are still percentages. They are listed only while
// BuffComputationSystem::IsShowBuffResource is set.
std::string BuffSystem::GetBuffSourceString(AttributeType attrType) {
    const EffectValue sum = Systems().BuffComputation()->SumAllEffect(attrType);
    std::string text = Format("Total value : {0:F2}%\n", sum.DoubleValue * 100);
    for (const EffectSource& source : sum.GetEffectSource())
        if (const std::string value = Buffs::SourceValueText(source); !value.empty())
            text += Format("{0} ======= {1}\n", source.GetSourceDesc(), value);
    return text;
}
