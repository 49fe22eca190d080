/*
 * Fits a two-sided change alert to airplane equipment by overriding how cards, comparison rows and
 * buttons behave.
 */
#pragma once
// The alert that changes the piece in a plane's slot, or takes it off.

#include "airforce/core/equipment/EquipAttributes.h"
#include "ui/items/ItemPresenter.h"
#include "ui/windows/CommonChangeView.h"

class AirforceChangeEquipView : public CommonChangeViewWrapper2<ItemPresenter, AirplaneEquipInfo> {
public:
    static void Open(int32_t pos, int32_t planeId, const Ref<AirplaneEquipInfo>& piece);

private:
    void UpdateCandidateTableView();
    void UpdateTargetViewByContext(ItemPresenter& card, const Ref<AirplaneEquipInfo>& piece) override;
    void UpdatePropertyList() override;
    AttrDataList CompareSeries() const;
    // Also called for the worn piece, so that both sides are counted in the same way.
    std::vector<EquipAttributes::SerieEffect> SeriesEffectsWith(const Ref<AirplaneEquipInfo>& piece) const;
    // Takes a plain function pointer, so a lambda passed here can't capture anything.
    AttrDataList CompareEffects(AfEffects (*effectsOf)(const AirplaneEquipInfo&)) const;
    void OnConfirmClicked() override;
    void OnDemountClicked() override;
    void OnClickCandidateNoneLabel() override;

    // Placeholders until Open sets them.
    int32_t mPos = 0, mPlaneId = -1;
};
