#pragma once
// Puts a gem into a slot in place of the one that is there, or takes that off.

#include "player/profession/gems/AgentGemControl.h"
#include "ui/items/ItemPresenter.h"
#include "ui/windows/CommonAttrData.h"
#include "ui/windows/CommonChangeView.h"

class AgentGemChangeView : public CommonChangeViewWrapper2<ItemPresenter, AgentGemInfo> {
public:
    // `current` may be none; `types` are those of gems that fit.
    static void Open(const Ref<AgentGemInfo>& current, int32_t equipId, int32_t slotId, std::vector<int32_t> types);

private:
    void OnInitializeComponent() override;
    void UpdateCandidateTableView();
    void UpdateTargetViewByContext(ItemPresenter& card, const Ref<AgentGemInfo>& gem) override;
    void UpdatePropertyList() override;
    AgentGemEffects LinkEffectsWith(const Ref<AgentGemInfo>& gem) const;
    void AddComparison(AttrDataList& rows, const char* title, const AgentGemEffects& left,
                       const AgentGemEffects& right) const;
    void OnConfirmClicked() override;
    void OnDemountClicked() override;
    void OnClickCandidateNoneLabel() override;

    Ref<TableView> mCandidates;
    int32_t mEquipId = 0, mSlotId = 0;
    std::vector<int32_t> mTypes;
};
