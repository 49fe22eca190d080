/*
 * Gathers the active effects of the offices into one table, each office as a title row followed by
 * its effect rows. The list is built once, when the view is set up, and if it stays empty the hint
 * appears. Titles and effects share a base type, so one kind of cell draws both.
 */
#include "heroes/posts/OfficeGainEffectView.h"

#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/posts/OfficeParts.h"
#include "ui/ViewParts.h"

namespace {

struct OfficeTitleCellModel : InfoDetailsInfo, IDetailsIcon, IDetailsDefaultTextureBG {
    explicit OfficeTitleCellModel(HeroOfficer& office) : Office(&office) {}
    std::string GetDetailsStr() const override { return Office->Name(); }
    std::string GetIconStr() const override { return Office->Icon(); }

    Ref<HeroOfficer> Office;
};

}  // namespace

void OfficeGainEffectView::OnBind(Binder& node) {
    node("CCLayer/m_LayerInfoList", mEffects)("CCLayer/m_lblTip2", mEmptyHint);
}

void OfficeGainEffectView::OnInitializeComponent() {
    RefList<InfoDetailsInfo> rows;
    for (EnumOfficer type : EnumValues<EnumOfficer>()) {
        const Ptr<HeroOfficer> office = Offices().GetOfficer(type);
        // An office that isn't found is treated like one without active effects, so the test below
        // skips both and no title stands alone.
        const OfficeEffectValues active = office ? office->GetAllActiviedEffectList() : OfficeEffectValues();
        if (active.empty()) continue;
        rows.push_back(Make<OfficeTitleCellModel>(*office));
        std::ranges::copy(DetailRowsOf(*office, active), std::back_inserter(rows));
    }
    mEmptyHint->SetActive(rows.empty());
    ShowRows<OfficeDetailViewCell>(mEffects, rows, [](OfficeDetailViewCell& cell, const Ref<InfoDetailsInfo>& row) {
        // The cast succeeds only for titles, so the ground depends on the kind of row and not on
        // its place.
        cell.ResetCell(row, Cast<OfficeTitleCellModel>(row) ? 1 : 0);  // odd rows have a ground
    });
}
